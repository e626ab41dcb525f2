#pragma once

#include "core/Kept.h"

// Debug drawings on the map. With the setting Debug, "@gm debugVolume 1" in the chat switches one on.
struct DebugConfig {
    // Outlines of monsters and things to gather that appear afterwards: the touch area, and the radius for hits.
    bool debugMonBoundingBox = false, debugVolume = false;
    // Only in qkgame/earlier: cells and the server's coarse grid, from the next change of map on; numbers on new tiles.
    bool debugMapGrid = false, debugSynLine = false, debugMapBlock = false;
};

inline DebugConfig& debugConfig() { return kept<DebugConfig>(); }

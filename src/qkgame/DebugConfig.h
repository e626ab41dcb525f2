#pragma once

#include "core/Kept.h"

// Debug drawings on the map. With the setting Debug, "@gm debugVolume 1" in the chat switches one on.
struct DebugConfig {
    // Outlines of each figure: the area that takes taps, and the radius within which hits land.
    bool debugMonBoundingBox = false, debugVolume = false;
    // Only in qkgame/earlier, from the next change of map on: cells, the server's coarse grid, tile numbers.
    bool debugMapGrid = false, debugSynLine = false, debugMapBlock = false;
};

inline DebugConfig& debugConfig() { return kept<DebugConfig>(); }

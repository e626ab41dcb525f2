#pragma once

#include "core/Kept.h"

// Debug drawings on the map. With the setting Debug, "@gm debugVolume 1" in the chat switches one on.
struct DebugConfig {
    bool debugMonBoundingBox = false, debugVolume = false;
    // Of the earlier world's next map: cells, the server's coarse grid, tiles.
    bool debugMapGrid = false, debugSynLine = false, debugMapBlock = false;
};

inline DebugConfig& debugConfig() { return kept<DebugConfig>(); }

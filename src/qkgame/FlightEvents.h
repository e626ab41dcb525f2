#pragma once
// Earlier world only: the server refuses a flight to another map. The mini map tries again with the map's safe point.

#include "platform/base/Geometry.h"

namespace Event {
struct MiniMapChangeSceneFailed {
    int errorCode, mapID;
    Vec2 to;  // always {}, or the mini map wouldn't try again
};
}

#pragma once
// For a world whose flight to another map is refused. A flight to no point in particular is tried once more.

#include "platform/base/Geometry.h"

namespace Event {
struct MiniMapChangeSceneFailed {
    int errorCode, mapID;
    Vec2 to;
};
}

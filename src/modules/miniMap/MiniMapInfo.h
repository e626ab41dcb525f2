#pragma once

#include "core/Kept.h"
#include "core/base/Control.h"

// The player's path and his team, for the map. Updated even while the window is closed.
struct MiniMapInfo {
    std::vector<Vec2> path;  // starts where the player set out; empty: he isn't walking
    std::vector<Vec2> teammatePos;
};

struct UnionMapMaker {
    Call<Ref<Control>()> create;
};
UnionMapMaker& unionMapMaker();

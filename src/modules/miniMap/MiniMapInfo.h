#pragma once

#include "core/Kept.h"
#include "core/base/Control.h"

// The player's path and his team, for the map. Updated even while the window is closed.
struct MiniMapInfo : NewAtLogin {
    std::vector<Vec2> path;  // the latest route, from where he set out; empty after he has arrived
    std::vector<Vec2> teammatePos;
};

struct UnionMapMaker {
    Call<Ref<Control>()> create;
};
UnionMapMaker& unionMapMaker();

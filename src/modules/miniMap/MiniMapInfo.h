#pragma once

#include "core/Kept.h"
#include "core/base/Control.h"

// What the map shows about the player and his team. It is updated even while the window is closed.
struct MiniMapInfo {
    std::vector<Vec2> path;  // starts where he set out; empty: he isn't walking
    std::vector<Vec2> teammatePos;
};

struct UnionMapMaker {
    Call<Ref<Control>()> create;
};
UnionMapMaker& unionMapMaker();

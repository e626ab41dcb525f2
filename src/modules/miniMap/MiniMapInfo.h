#pragma once

#include "core/Kept.h"
#include "core/base/Control.h"

// What the map shows of the player and his team. It is kept up while the screen is closed, too.
struct MiniMapInfo {
    std::vector<Vec2> path;  // from where he stood when he set out; empty: he walks none
    std::vector<Vec2> teammatePos;
};

struct UnionMapMaker {
    Call<Ref<Control>()> create;
};
UnionMapMaker& unionMapMaker();

#pragma once
// What the bag holds for improving the player's own equipment. A piece has three holes, and a stone's subtype is the
// hole that it fits.

#include <array>
#include <cstdint>
#include <optional>

namespace Item {

std::int64_t checkStoneCnt(int hole, int stoneTId);  // in the bag, with those that lower ones would make

struct BestStone {
    std::int64_t itemId = 0;  // the bag's best stone for the hole, if it is better than the given one; else 0
    std::int64_t count = 0;   // checkStoneCnt of the given one
};
BestStone getBestStone(int stoneTId, int hole);

struct StoneChances {
    bool any = false;
    std::array<bool, 3> holes{};
};
StoneChances checkEquipStone(int pos);                     // which holes of that worn piece could have a better stone
std::optional<bool> getRoleEquipStepConsume(int itemTId);  // enough for its next step; nothing: it has no row

}

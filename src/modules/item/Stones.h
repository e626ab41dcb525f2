#pragma once
// The stones and other material in the bag that can improve the player's equipment. A piece has three holes. A stone's
// subtype is the hole that it fits.

#include <array>
#include <cstdint>
#include <optional>

namespace Item {

// stones in the bag, including those that can be made of lower ones
std::int64_t checkStoneCnt(int hole, int stoneTId);

struct BestStone {
    std::int64_t itemId = 0;  // the best stone in the bag for this hole; 0 if none is better than the given one
    std::int64_t count = 0;   // checkStoneCnt of the given stone
};
BestStone getBestStone(int stoneTId, int hole);

struct StoneChances {
    bool any = false;
    std::array<bool, 3> holes{};
};
StoneChances checkEquipStone(int pos);  // the holes of that worn piece that could get a better stone
// Whether the bag has the material for the piece's next step. The highest step: true; no steps: nullopt.
std::optional<bool> getRoleEquipStepConsume(int itemTId);

}

#pragma once
// What every feature may ask of the player's things.

#include "protocol/BagProtocol.h"

namespace Event {
// The main bag has changed.
struct BagRefresh {
    BagType bagType;
};
struct EquipRefresh {};  // what the player wears has
}

namespace Bag {

const std::map<int, BagUnit>& getBagByType(BagType type);   // by position
std::int64_t getCntByItemTId(int itemTId);                  // in the main bag
std::vector<std::int64_t> getItemIdByItemTId(int itemTId);  // the piles that make it up
const BagUnit* getBagUnitByItemId(std::int64_t itemId);     // nullptr: not in the main bag
bool checkIsBattleFiag(std::int64_t itemId);                // a battle flag in the main bag
void useItemById(std::int64_t itemId);                      // as a tap on it in the bag does

}

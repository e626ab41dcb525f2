#pragma once
// A player can use only a limited number of some items: one for a title or an illusion, and for a costume also the
// copies that its stars cost. Shops don't sell him more.

#include "config/DressTipRow.h"
#include "platform/base/Call.h"

#include <optional>

namespace Item {

constexpr int textHasIt = 50137006;

// How many more of the item the player can use, besides those in the bag. nullopt: no limit.
std::optional<std::int64_t> stillNeeded(int itemTId);

// The player has the look that the item gives, and all its stars: the item is of no use.
bool ownsLookFrom(int itemTId);

// In tables and shops, a man's costume also stands for the woman's. Returns the one that the player gets.
int itemForOwnSex(int itemTId);

// How many the player would need with an empty bag. nullopt: no limit.
using NeededCount = std::optional<std::int64_t>;

// Each feature registers a check for its own kind of look.
void addNeed(DressTipRow::Kind kind, Call<NeededCount(const DressTipRow& look)> countNeeded);

// A check for other items with a limit. nullopt: the feature doesn't know the item, or there is no limit.
void addNeed(Call<NeededCount(int itemTId)> countNeeded);

constexpr int largestBag = 300;  // cells
// How many of this item, which adds cells, a bag can still use. nullopt: the item adds no cells.
NeededCount neededExpansions(int itemTId, int capacity);

}

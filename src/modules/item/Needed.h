#pragma once
// Of a thing that changes his looks a player needs only so many, ever: one for a title or an illusion, and of a costume
// as many copies as it has stars to win. What he needs no more isn't sold to him.

#include "config/DressTipRow.h"
#include "platform/base/Call.h"

#include <optional>

namespace Item {

constexpr int textHasIt = 50137006;

// How many more of the item can ever serve him, beside those in his bag; nothing: there is no end to it.
std::optional<std::int64_t> stillNeeded(int itemTId);

// What the thing would make his is his, so that using it brings him nothing.
bool isHis(int itemTId);

// Tables and shops name a costume that both sexes can wear by the man's; this is the one that the player gets.
int ownCut(int itemTId);

// How many the player lacks whose bag is empty; nothing: a look that runs out can be had again and again.
using Lacking = std::optional<std::int64_t>;

// The feature that knows what he has of a kind says so in its list of what it adds.
void addNeed(DressTipRow::Kind kind, Call<Lacking(const DressTipRow& look)> lacking);

// Other things, too, may serve him no more one day: the pills of a line that has had all, a card at its last level.
// Nothing: the feature doesn't know the item, or there is no end to it.
void addNeed(Call<Lacking(int itemTId)> lacking);

// So many cells a bag can have, and so many of the things that enlarge it can still do so.
constexpr int largestBag = 300;
Lacking lackingExpansions(int itemTId, int capacity);

}

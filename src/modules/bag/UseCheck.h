#pragma once

#include "config/ItemRow.h"
#include "protocol/BagProtocol.h"

#include <string>

namespace Bag {

struct Usable {
    bool canUse = false;
    std::int64_t count = 0;
    std::string whyNot = {};  // may be empty, even if it can't be used
    explicit operator bool() const { return canUse; }
};
Usable checkItemCanUse(const BagUnit& unit, std::int64_t count);
Usable checkItemCanUseOrSay(const BagUnit& unit, std::int64_t count);
inline bool asksHowMany(const ItemRow& item, std::int64_t usableCount) { return item.useall == 1 && usableCount > 1; }
// Using such an item loses nothing: equipment is exchanged, and a gift's contents go into the bag.
bool isUsedWithoutLoss(const ItemRow& item);
int useCodeOf(const ItemRow& item);  // the page that opens when it is used (UseCodes); 0: none
// May a pop-up offer the item? The player's own equipment must be of a finer quality than the worn piece. For other
// items, the column `fastuse` has the minimum level; 0: never.
bool checkItemCanFastUse(int itemTId);

}

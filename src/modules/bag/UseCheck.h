#pragma once
// Whether a thing can be used now, and how many of it at once.

#include "config/ItemRow.h"
#include "modules/mount/MountDefine.h"
#include "protocol/BagProtocol.h"

#include <optional>

namespace Bag {

struct Usable {
    bool canUse = false;
    std::int64_t count = 0;                           // how many at once
    std::optional<MOUNT_EQUIP_STATE> wearState = {};  // of a growth line's piece that can be used
    explicit operator bool() const { return canUse; }
};
// Unless it is silent, a refusal tells the player why.
Usable checkItemCanUse(const BagUnit& unit, std::int64_t count, bool silent = false);
inline bool asksHowMany(const ItemRow& item, std::int64_t usableCount) { return item.useall == 1 && usableCount > 1; }
bool isKept(const ItemRow& item);       // he keeps what he wore so far, and what is in a gift
int useCodeOf(const ItemRow& item);     // of the page to which its use leads (UseCodes); 0: it is used here
bool checkItemCanFastUse(int itemTId);  // the pop-up takes it at the player's level, or a piece that is finer than his

}

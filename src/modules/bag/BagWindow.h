#pragma once
// The bag's window, and what the player can do with an item in it. For the bag's content see modules/master/Bag.h.

#include "core/managers/UIManager.h"
#include "protocol/BagProtocol.h"

namespace Event {
struct BagDelSuccess {
    std::int64_t itemId;
};
}

SCREEN(BagUI, std::string pageName);  // "ALL", "EQUIP", "MATERIAL", "OTHER"
SCREEN(BagUI1);                       // an older bag window, unused
SCREEN(BagDiscardUI, std::vector<std::int64_t> itemIds);
SCREEN(BagUseUI, std::int64_t itemId, std::int64_t maxCount);
SCREEN(BattleFlagUI, std::int64_t itemId);

namespace Bag {

// ---- the player's actions
void openBagUI();  // also shows the reminders of expired and usable items
// Uses or wears the item, or opens its own page. May first ask how many, or for confirmation.
void useItemById(std::int64_t itemId);
void useItem(const BagUnit& unit, std::int64_t usableCount);  // the same for an item without a page
bool checkCanSkip(const BagUnit& unit);                       // may it open the item's own page? If not, says why
void discardItemById(std::int64_t itemId, Call<void()> onSent = {});  // asks first
void showChangeCampTip(std::int64_t itemId);                          // asks before the player changes his faction

// ---- reminders
void setDiscardRemind(bool offForToday);  // no more questions about expired items
bool checkDiscardRemind();                // true: the questions are off for today
void checkLimitTimeItemFastUse();         // warns of expiring items
void checkHasFastUseItem();               // offers items that can be used now
void checkMapItem();  // presents the better piece that a blueprint makes of a worn one, and then uses the blueprint
void checkLvUpDan();  // offers the pill that gives a level

}

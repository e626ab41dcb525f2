#pragma once
// The bag's window, and what the player does with a thing that lies in it. What he has tells modules/master/Bag.h.

#include "core/managers/UIManager.h"
#include "protocol/BagProtocol.h"

namespace Event {
// The server has agreed to throw it away.
struct BagDelSuccess {
    std::int64_t itemId;
};
}

SCREEN(BagUI, std::string pageName);  // "ALL", "EQUIP", "MATERIAL", "OTHER"
SCREEN(BagUI1);                       // the same things in a single panel
SCREEN(BagDiscardUI, std::vector<std::int64_t> itemIds);
SCREEN(BagUseUI, std::int64_t itemId, std::int64_t maxCount);
SCREEN(BattleFlagUI, std::int64_t itemId);

namespace Bag {

// ---- what the player does
void openBagUI();                       // as the main screen's button does, with the reminders
void useItemById(std::int64_t itemId);  // leads to its page, wears it, asks how many or whether, or just uses it
void useItem(const BagUnit& unit, std::int64_t usableCount);          // the last three, after the checks
bool checkCanSkip(const BagUnit& unit);                               // may it lead to its page? If not, it says why
void discardItemById(std::int64_t itemId, Call<void()> onSent = {});  // asks first
void showChangeCampTip(std::int64_t itemId);  // asks before the item that changes his faction is used

// ---- reminders
void setDiscardRemind(bool offForToday);  // the question about expired things
bool checkDiscardRemind();                // true: it is off
void checkLimitTimeItemFastUse();         // warns of what expires
void checkHasFastUseItem();               // offers what is worth using
void checkMapItem();                      // offers a drawing for a worn piece
void checkLvUpDan();                      // offers the pill that gives a level

}

#pragma once
// What every feature may ask of the player's things. Only the server changes them: pointers and references into the
// containers hold until its next packet. LineEquip.h compares the bag's pieces with those that the growth lines wear.

#include "core/managers/UIManager.h"
#include "modules/bag/BagDefine.h"
#include "protocol/BagProtocol.h"

struct ChangedUnit : BagUnit {
    std::int64_t deltaCnt = 0;  // how many more there are now; may be 0, or less
};

// An update raises them in this order, as far as they concern its container.
namespace Event {
// A container has come whole. None of the others follows.
struct BagDataIni {
    BagType bagType;
};
// A piece of a growth line has come of a step up, and then: its result is to be shown.
struct MountEquipStepRefresh {
    int stype;
    BagUnit data;
};
struct ShowMountEquipStepLvUpUI {
    int stype;
    BagUnit data;
};
// The main bag has changed.
struct BagRefresh {
    BagType bagType = BagType::BAG;
    std::vector<ChangedUnit> unitList = {};
    std::vector<BagUnit> deleteUnitList = {};
    bool concerns(int itemTId) const {
        return std::ranges::count(unitList, itemTId, &BagUnit::itemTId) > 0 ||
               std::ranges::count(deleteUnitList, itemTId, &BagUnit::itemTId) > 0;
    }
};
struct RoleEquipUpdate {};  // what the player wears has
struct EquipUpdate {};      // what a growth line wears has
// What the main bag has gained, each with the count that is new; also when that is nothing.
struct BagAddUnit {
    BagSource source;
    std::vector<std::int64_t> paramList;
    std::vector<BagUnit> unitList;
};
// After a change of the main bag, or of what the player wears.
struct EquipRefresh {
    BagSource source{};
    std::vector<std::int64_t> paramList = {};
    std::vector<BagUnit> unitList = {};
    BagType bagType = BagType::EQUIP;
};
// Piles of the main bag that have gone, that have come to empty places, and that have changed.
struct BagDel {
    std::vector<std::int64_t> delIds;
};
struct BagAdd {
    std::vector<std::int64_t> addIds;
};
struct BagUpdate {
    std::vector<std::int64_t> refreshIds;
};

// The server has agreed to throw it away.
struct BagDelSuccess {
    std::int64_t itemId;
};
struct EquipFlyBagFinishDelayShow {};  // the piece that BagInfo::delayShowParam holds back may be shown now
}

SCREEN(BagUI, std::string pageName);  // "ALL", "EQUIP", "MATERIAL", "OTHER"
SCREEN(BagUI1);                       // the same things in a single panel
SCREEN(BagDiscardUI, std::vector<std::int64_t> itemIds);
SCREEN(BagUseUI, std::int64_t itemId, std::int64_t maxCount);

namespace Bag {

using Units = std::vector<const BagUnit*>;

// ---- any container
const std::map<int, BagUnit>& getBagByType(BagType type);  // by position
const BagUnit* getItemByPos(BagType type, int pos);
const BagUnit* getUnitByItemId(BagType type, std::int64_t itemId);
const BagUnit* getItemByItemTId(int itemTId, BagType type = BagType::BAG);               // one of its piles
std::vector<std::int64_t> getItemIdByItemTId(int itemTId, BagType type = BagType::BAG);  // all, expired ones too
std::int64_t getCntByItemTId(int itemTId, BagType type = BagType::BAG);                  // without what has expired
int getCapacity(BagType type = BagType::BAG);
int getRemainCapacity(BagType type = BagType::BAG);

// ---- the main bag
const BagUnit* getBagUnitByItemId(std::int64_t itemId);
const BagUnit* getEquip(int itemTId, int step, int strength);
Units getItemsByTabId(BagTab tab);  // by the rows' sort, then the higher step first
Units getItemByTypeAndSubType(int type, int subtype);
Units getItemByFunId(int funcid);
Units getRuneItems();
Units getMarketCanBeSoldList();  // sorted as a tab
std::vector<std::int64_t> getExpireItemId();
bool isItemCanBeSoldInMarket(std::int64_t itemId);
bool checkIsBattleFiag(std::int64_t itemId);
bool isNew(std::int64_t itemId);             // it came to an empty place, and the player hasn't looked at it
void readItemByItemId(std::int64_t itemId);  // now he has

bool isExpired(const BagUnit& unit);   // its time is over, and it can't be used any more
BagUnit getRuneUnitByPos(int pos);     // what a rune slot holds; template 0 for nothing
bool checkMapItemCanUse(int itemTId);  // it is the drawing of a piece that the player wears

// ---- what the player does
void openBagUI();                       // as the main screen's button does, with the reminders
void useItemById(std::int64_t itemId);  // leads to its page, wears it, asks how many or whether, or just uses it
void useItem(const BagUnit& unit, std::int64_t usableCount);          // the last three, after the checks
bool checkCanSkip(const BagUnit& unit);                               // may it lead to its page? If not, it says why
void discardItemById(std::int64_t itemId, Call<void()> onSent = {});  // asks first
void closeDiscardQuestion();

// ---- reminders
void setDiscardRemind(bool offForToday);  // the question about expired things
bool checkDiscardRemind();                // true: it is off
void checkLimitTimeItemFastUse();         // warns of what expires; the main screen calls it each second
void checkHasFastUseItem();               // offers what is worth using
void checkMapItem();                      // offers a drawing for a worn piece
void checkLvUpDan();                      // offers the pill that gives a level

}

#pragma once
// What every feature may ask of the player's things: his bag, and what he and his growth lines wear. Only the server
// changes them: pointers and references into the containers hold until its next packet. What he does with them in the
// bag's window is in modules/bag/BagWindow.h.

#include "config/ItemDefine.h"
#include "core/base/EventDispatcher.h"
#include "protocol/BagProtocol.h"

struct ItemRow;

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

// The player puts on a piece where he wore none, or one of another kind. oldItemTId 0: there was none.
struct NewlyWorn {
    int pos, itemTId, oldItemTId;
};
// He wants to use this thing of his bag, as if he had tapped it there.
struct UseThing {
    std::int64_t itemId;
};
struct FireworkLit {};  // he has used one, and sees it
// These may be worth using: he is offered those that he can use now. One thing that is never to be offered drops all.
struct ItemFastUse {
    std::vector<BagUnit> fastUseItems;
    bool force = false;  // also what item_data doesn't mark for it
};
}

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
bool isTooFullFor(int itemTId);  // more of it finds no place in the main bag, and comes by mail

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

bool isExpired(const BagUnit& unit);  // its time is over, and it can't be used any more

// ---- what is worn
const BagUnit* getWornInPlaceOf(const ItemRow& item);  // by a line or by the player; nullptr: nothing

}

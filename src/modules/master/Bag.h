#pragma once
// The player's items, for all features: his bag, and what he and his growth lines wear. Only packets change them:
// pointers and references into the containers are valid until the next one. modules/bag/BagWindow.h has what the player
// can do with items in the bag's window.

#include "config/ItemDefine.h"
#include "core/base/EventDispatcher.h"
#include "platform/base/Find.h"
#include "protocol/BagProtocol.h"

struct ItemRow;

struct ChangedUnit : BagUnit {
    std::int64_t deltaCnt = 0;  // the change of the count; may be 0 or negative
};

// An update of a container sends those that concern it, in this order. BagDataIni is sent alone.
namespace Event {
// A whole container has arrived.
struct BagDataIni {
    BagType bagType;
};
// A growth line's equipment has risen by a step.
struct MountEquipStepRefresh {
    int stype;  // not used
    BagUnit data;
};
struct ShowMountEquipStepLvUpUI {  // asks to show the new piece
    int stype;
    BagUnit data;
};
// The main bag has changed.
struct BagRefresh {
    BagType bagType = BagType::BAG;
    std::vector<ChangedUnit> unitList = {};
    std::vector<BagUnit> deleteUnitList = {};
    bool concerns(int itemTId) const {
        return contains(unitList, itemTId, &BagUnit::itemTId) || contains(deleteUnitList, itemTId, &BagUnit::itemTId);
    }
};
struct RoleEquipUpdate {};  // the player's worn items
struct EquipUpdate {};      // a growth line's worn items
// New items in the main bag, with the added counts. Sent even if the list is empty.
struct BagAddUnit {
    BagSource source;
    std::vector<std::int64_t> paramList;
    std::vector<BagUnit> unitList;
};
struct BagDel {  // piles that were removed from the main bag
    std::vector<std::int64_t> delIds;
};
struct BagAdd {  // piles in cells that were empty
    std::vector<std::int64_t> addIds;
};
struct BagUpdate {  // piles that have changed
    std::vector<std::int64_t> refreshIds;
};

// The player has put on a piece. Not sent for a red piece that replaces another.
struct NewlyWorn {
    int pos, itemTId, oldItemTId;
};
// Asks to use this item from the bag, as if the player had tapped it there.
struct UseBagItem {
    std::int64_t itemId;
};
struct FireworkLit {};
// Asks to offer the player the items that he can use now. One item that must never be offered stops the whole offer.
struct ItemFastUse {
    std::vector<BagUnit> fastUseItems;
    bool force = false;  // even if item_data doesn't mark them for such offers
};
}

namespace Bag {

using Units = std::vector<const BagUnit*>;

// ---- all containers
const std::map<int, BagUnit>& getBagByType(BagType type);  // by position
const BagUnit* getItemByPos(BagType type, int pos);
const BagUnit* getUnitByItemId(BagType type, std::int64_t itemId);
const BagUnit* getItemByItemTId(int itemTId, BagType type = BagType::BAG);  // the pile that is used first
// ids of all the item's piles, including expired ones
std::vector<std::int64_t> getItemIdByItemTId(int itemTId, BagType type = BagType::BAG);
std::int64_t getCntByItemTId(int itemTId, BagType type = BagType::BAG);  // without expired ones
int getCapacity(BagType type = BagType::BAG);
int getRemainCapacity(BagType type = BagType::BAG);
// Whether an award of this item must have come by mail: the bag has no room for it, and hasn't just been filled.
bool isTooFullFor(int itemTId);

// ---- the main bag
const BagUnit* getBagUnitByItemId(std::int64_t itemId);
const BagUnit* getEquip(int itemTId, int step, int strength);
Units getItemsByTabId(BagTab tab);  // in the order of the rows' `sort`, higher steps first
Units getItemByTypeAndSubType(int type, int subtype);
Units getItemByFunId(int funcid);
Units getRuneItems();
Units getMarketCanBeSoldList();  // ordered like getItemsByTabId
std::vector<std::int64_t> getExpireItemId();
bool isItemCanBeSoldInMarket(std::int64_t itemId);
bool checkIsBattleFiag(std::int64_t itemId);
bool isNew(std::int64_t itemId);             // it came into an empty cell, and the player hasn't looked at it yet
void readItemByItemId(std::int64_t itemId);  // marks it as seen

bool isExpired(const BagUnit& unit);

// ---- worn items
// the item that the player or a growth line wears in this item's place, or nullptr
const BagUnit* getWornInPlaceOf(const ItemRow& item);

}

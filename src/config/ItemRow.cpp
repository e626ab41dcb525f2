/*
 * Provides the item tables and answers questions about their rows: a lookup by id, lists of ids by
 * type and subtype, and tests of what kind an item is.
 */
#include "config/ItemRow.h"

#include "config/ItemDefine.h"
#include "core/Kept.h"
#include "core/utils/TableLoader.h"

TABLE(item_data, ItemRow)
TABLE(gift_data, GiftRow)
TABLE(drop_limit_cfg, DropLimitRow)

const ItemRow& Item::getItemConfig(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    // fail() must not return, since the next line dereferences the pointer.
    if (!item) fail("error:config 'item_data' [" + std::to_string(itemTId) + "] is nil!");
    return *item;
}

const std::map<int, std::vector<int>>& Item::getItemsByType(int type) {
    struct ByType : std::map<int, std::map<int, std::vector<int>>> {};
    // The index covers all rows, and ids keep the order of the table. Its operator [] adds an
    // empty map for a type without items, so the returned reference is valid then too.
    return kept<ByType>([] {
        ByType index;
        for (const ItemRow& item : conf::item_data().rows()) index[item.type][item.subtype].push_back(item.id);
        return index;
    })[type];
}

std::vector<int> Item::getItemsByType(int type, int subtype) { return valueIn(getItemsByType(type), subtype); }

// Decided by how the item is shown, not by its type as in isRune().
bool Item::isGrowthLineEquip(const ItemRow& item) { return BagUICode(item.uiid) == BagUICode::EQUIP; }
bool Item::isRoleEquip(const ItemRow& item) { return BagUICode(item.uiid) == BagUICode::ROLE_EQUIP; }
bool Item::isRune(const ItemRow& item) { return item.type == ITEM_RUNE; }
bool Item::isBlueprint(const ItemRow& item) { return item.type == MATERIA && item.subtype == ITEM_SUBTYPE_DRAWING; }

#pragma once

#include "core/utils/Conf.h"
#include "protocol/Award.h"

#include <map>

struct ItemRow {
    int id = 0;
    std::string name;
    std::string icon;           // ui/icon/item/<icon>.jpg
    int type = 0, subtype = 0;  // ItemType
    int uiid = 4;               // BagUICode
    int uicode = 0;             // the page that opens on use: a number in useCodes(); 0: none
    int defaultcolor = 0;       // quality: 0 white, green, blue, purple, orange, 5 red
    int step = 0, strength_lv = 0;
    int minlv = 0, funcid = 0;  // needed for its use: the player's level; an open function, 0: none
    int effect = 0, effect_param1 = 0, effect_param2 = 0;  // what using it does: ItemEffect; 0: nothing
    int is_autouse = 0;                                    // 1: used as soon as it is gained
    int is_direct_use = 0;                                 // 1: can be used from the bag
    int needqurey = 0, useall = 0;                         // 1: asks before use; 1: several can be used at once
    // the level from which a pop-up offers its use, 0: never; ignored if isRoleEquip()
    int fastuse = 0;
    int destroyable = 1;
    int sort = 0, sortdiff = 0;             // sort: position in the bag; sortdiff: see APPEARANCE_SORTDIFF
    int tabid = 0;                          // a BagTab
    int maxnum = 999;                       // maximum in one pile
    std::string itemdes, itemkind, usecon;  // texts of its tip
    std::string getdes, connect;            // ways to get it: names, and numbers that gainWays().add() registers
    // market categories, 0: not traded; market_ftype: see MARKET_FTYPE_NO_FAST_USE
    int l_tab = 0, s_tab = 0, market_ftype = 0;
    std::int64_t market_price = 0, market_price_max = 0;  // limits for one; growth-line equipment: maximum x step
    int diff = 0;                                         // the equipment's rank, which limits refining
    RECORD(id, name, icon, type, subtype, uiid, uicode, defaultcolor, step, strength_lv, minlv, funcid, effect,
           effect_param1, effect_param2, is_autouse, is_direct_use, needqurey, useall, fastuse, destroyable, sort,
           sortdiff, tabid, maxnum, itemdes, itemkind, usecon, getdes, connect, l_tab, s_tab, market_ftype,
           market_price, market_price_max, diff)
};

// The content of an item.
struct GiftRow {
    int id = 0;
    Awards fix_award;
    Awards random_award;  // one of these is added
    RECORD(id, fix_award, random_award)
};

// How many of an item a player can get from monsters in a day.
struct DropLimitRow {
    int id = 0;
    std::int64_t limit = 0;
    RECORD(id, limit)
};

namespace conf {
const Table<ItemRow>& item_data();
const Table<GiftRow>& gift_data();
const Table<DropLimitRow>& drop_limit_cfg();
}

namespace Item {

const ItemRow& getItemConfig(int itemTId);                        // fails without a row
const std::map<int, std::vector<int>>& getItemsByType(int type);  // template ids, by subtype
std::vector<int> getItemsByType(int type, int subtype);
bool isGrowthLineEquip(const ItemRow& item);
bool isRoleEquip(const ItemRow& item);  // the player's own equipment
bool isRune(const ItemRow& item);
bool isBlueprint(const ItemRow& item);

}

#pragma once
// How costumes are drawn is in the figure table "dress", under the same ids.

#include "config/EquipRow.h"

struct DressWay {
    int lang_id = 0;  // the text that tells how to get the costume
    int link = 0;     // the gain way to its source; 0: none
    int id = 0;       // a shorter text that names only the source
    RECORD(lang_id, link, id)
};

struct DressRow {
    int id = 0;  // the costume, and also the item whose copies raise its stars
    std::string name;
    std::string time_limit;    // empty: it never runs out
    std::vector<int> item_id;  // the first is the item that gives the costume
    DressWay get_path;
    int language_id = 0;   // the text shown when the player gets it; 0: none
    std::string name_res;  // its name as a picture
    RECORD(id, name, time_limit, item_id, get_path, language_id, name_res)

    int item() const { return item_id.empty() ? 0 : item_id.front(); }
};

struct DressSuitRow {
    int id = 0;
    int sex = 0, order = 0;
    std::string suit_name;
    std::vector<int> dress_id_list;
    RECORD(id, sex, order, suit_name, dress_id_list)
};

struct DressMaterial {
    int item_id = 0, num = 0;
    RECORD(item_id, num)
};
struct DressStarRow {
    std::int64_t key = 0;                      // costume * 100 + star
    std::vector<DressMaterial> material_list;  // only the first counts: the cost of this star
    int effect = 0;                            // shown around the figure; 0: none
    EquipAttribs attrib;                       // all that the costume gives with that star
    RECORD(key, material_list, effect, attrib)

    int cost() const { return material_list.empty() ? 0 : material_list.front().num; }
};

// The attributes for a number of permanently owned costumes.
struct DressCollectRow {
    int count = 0;
    EquipAttribs attrib;
    RECORD(count, attrib)
};

namespace conf {
const Table<DressRow>& dress_info();
const Table<DressSuitRow>& dress_suit();
const Table<DressStarRow>& dress_illusion_cfg();
const Table<DressCollectRow>& dress_collect_cfg();
const DressStarRow* dressStar(int dressId, int star);  // nullptr: it has no such star
int copiesForStarsAfter(int dressId, int star);
const DressCollectRow& dressCollection(int count);  // 0: the first row; more than the table has: the last
}

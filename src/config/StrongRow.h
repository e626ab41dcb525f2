#pragma once

#include "core/utils/Conf.h"

// A row or a card on a tab of the advice on growing stronger.
struct StrongEntry {
    int id = 0;           // the gain way that a tap opens; also the key of the fight power shown
    int lv = 0;           // the player's level from which the entry shows
    int function_id = 0;  // on the last tab: the function that must be open; 0: none
    std::string name, des;
    int star = 0;  // the rating, up to 5; not for models
    // the picture, or the model's effect and another effect in front of it
    int icon = 0, icon_add = 0;
    float scale = 1, offset_x = 0, offset_y = 0;
    RECORD(id, lv, function_id, name, des, star, icon, icon_add, scale, offset_x, offset_y)
};
struct StrongTabRow {
    int type = 0;
    std::string name;
    std::vector<StrongEntry> sublist;
    RECORD(type, name, sublist)
};

// The recommended power at a level: in total, for seven growth lines, and for other ways to grow.
struct StrongFightRow {
    int level = 0;
    std::int64_t fight = 0;
    std::int64_t fight_fq = 0, fight_zq = 0, fight_xy = 0, fight_sb = 0, fight_lw = 0, fight_lc = 0, fight_lq = 0;
    std::int64_t equip_attrib = 0, equip = 0, guild_skill_up = 0, skill_attr = 0;
    RECORD(level, fight, fight_fq, fight_zq, fight_xy, fight_sb, fight_lw, fight_lc, fight_lq, equip_attrib, equip,
           guild_skill_up, skill_attr)
};

// The model on a growth line's card.
struct StrongModelRow {
    std::int64_t key = 0;  // the digits of the growth line's function, followed by those of its big step
    int show_id = 0, show_add_id = 0;
    float suofang = 1, pianyi_x = 0, pianyi_y = 0;  // scale and position
    RECORD(key, show_id, show_add_id, suofang, pianyi_x, pianyi_y)
};

// A category of fight power.
struct FightCompareRow {
    int itemType = 0;
    std::string name;
    int order = 0;
    std::vector<std::string> subType;  // the names of its parts
    RECORD(itemType, name, order, subType)
};

namespace conf {
const Table<StrongTabRow>& stronger();
const Table<StrongFightRow>& stronger_fight();
const Table<StrongModelRow>& stronger_zl();
const Table<FightCompareRow>& fight_compare();
}

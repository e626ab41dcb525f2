#pragma once

#include "config/EquipRow.h"

struct TitleWay {
    int link = 0;  // the number in gainWays() of a page where the title can be earned; 0: none
    RECORD(link)
};

struct TitleRow {
    int id = 0;
    std::string name;
    std::string res;  // its picture: ui/icon/title/<res>.png
    EquipAttribs attribute;
    std::vector<int> item;           // the first is the item that gives it
    std::int64_t activate_time = 0;  // seconds until it expires; 0: never
    std::string title_des;           // how to get it, as markup
    TitleWay getlist;
    RECORD(id, name, res, attribute, item, activate_time, title_des, getlist)

    int firstItem() const { return item.empty() ? 0 : item.front(); }
};

// A title in a group of the character window.
struct TitleEntry {
    int id = 0, sort = 0;
    std::string name;
    std::vector<std::string> plat;  // the title is hidden unless this contains "all"
    int show = 1;
    float scale = 1;
    RECORD(id, sort, name, plat, show, scale)
};
struct TitleTypeRow {
    int id = 0;  // from 1, in the order of the list
    std::string name;
    std::vector<TitleEntry> sublist;
    RECORD(id, name, sublist)
};

namespace conf {
const Table<TitleRow>& title();
const Table<TitleTypeRow>& title_type();
}

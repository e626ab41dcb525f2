#pragma once

#include "core/utils/Conf.h"

// A group of achievements of one kind. In a cell: subtype,name,show.
struct AchieveType {
    int subtype = 0;
    std::string name;
    int show = 1;  // 0: the window leaves this kind out
    RECORD(subtype, name, show)
};

struct AchieveCatalogRow {
    int type = 0;
    std::vector<AchieveType> sublist;
    RECORD(type, sublist)
};

struct AchieveRow {
    int id = 0;
    int type = 0, subtype = 0, order = 0;  // its catalogue, its group there, and its position in the group
    std::string name, condition;
    std::string icon;  // ui/icon/achievement/<icon>.png
    int award_id = 0;
    int achieve = 0;  // its points

    // Only the stand-in reads these: the counter (modules/achieve/server.cpp), what it counts, and the number to reach.
    std::string measure;
    int target = 0;
    std::int64_t goal = 1;
    RECORD(id, type, subtype, order, name, condition, icon, award_id, achieve, measure, target, goal)
};

namespace conf {
const Table<AchieveCatalogRow>& achievement();
const Table<AchieveRow>& achievement_con();
}

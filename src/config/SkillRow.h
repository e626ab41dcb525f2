#pragma once

#include "core/utils/Conf.h"

struct SkillRow {
    int id = 0;
    std::string name;
    std::string icon;
    int carrer = 0;                         // whose it is; 0: everybody's
    int pos = 0;                            // its button; 0: none
    int cd = 0;                             // milliseconds until it is ready again
    int gcd = 0;                            // the group that cools down with it; 0: none
    RECORD(id, name, icon, carrer, pos, cd, gcd)
};
struct SkillGroupRow {                      // skills that cool down together
    int id = 0;
    int cd = 0;                             // milliseconds
    RECORD(id, cd)
};
namespace conf {
const Table<SkillRow>& skill();
const Table<SkillGroupRow>& commoncd();
}

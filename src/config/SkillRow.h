#pragma once

#include "core/utils/Conf.h"

#include <optional>

struct SkillRow {
    int id = 0;
    std::string name;
    std::string icon;
    int carrer = 0;  // whose it is; 0: everybody's
    int pos = 0;     // its button; 0: none
    int cd = 0;      // milliseconds until it is ready again
    int gcd = 0;     // the group that cools down with it; 0: none
    std::optional<std::vector<int>> effect_list;
    std::optional<std::string> audio_attack, audio_hit;   // ids of the table audio; "0": none
    std::optional<std::vector<std::string>> audio_spell;  // for men or all, for women
    std::optional<int> genre;                             // 9 and 11 come with a growth line, and have no level
    RECORD(id, name, icon, carrer, pos, cd, gcd, effect_list, audio_attack, audio_hit, audio_spell, genre)
};
struct SkillGroupRow {  // skills that cool down together
    int id = 0;
    int cd = 0;  // milliseconds
    RECORD(id, cd)
};
namespace conf {
const Table<SkillRow>& skill();
const Table<SkillGroupRow>& commoncd();
}

#pragma once

#include "core/utils/Conf.h"

#include <optional>

// Whose a skill is, as far as the client asks: SkillRow::genre. A pet's and an artifact's rise with their growth line.
enum SkillGenre : int { GENRE_PET = 9, GENRE_ARTIFACT = 11, GENRE_GUILD = 13 };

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
    std::optional<int> genre;                             // SkillGenre
    int max_lv = 0;
    int sub_level = 0;  // of a pet's or an artifact's, each of whose levels has a row of its own

    // Whom it reaches. Lengths are in cells of the map.
    int dis = 0;                // how near the caster goes to his target: nearer than `radius`, or he strikes in vain
    int range = 0;              // the area's shape, one of SKILL_RANGE_...; 0: it hits nobody
    int radius = 0, width = 0;  // the area's reach; a rectangle's width
    int angle = 0;              // of a sector, in degrees
    int count = 1, num = 1;     // hits, and targets of each
    int pose_time = 0;          // milliseconds in which the hit can't be broken off
    int sing_time = 0;          // milliseconds that it takes to cast
    std::string sing_describe;  // what the bar says meanwhile

    // What it shows: the class that plays its effect_list (0: none), and an effect on each target, or else under him.
    int effect_type = 0, target_effect_mid = 0, target_effect_foot = 0;

    // Of those that a battlefield lends: what it does, what it costs, and whom it needs, as WARSKILL_... number them.
    std::string des;
    int cost_type = 0, cost_value = 0, need_target = 0, target = 0;
    RECORD(id, name, icon, carrer, pos, cd, gcd, effect_list, audio_attack, audio_hit, audio_spell, genre, max_lv,
           sub_level, dis, range, radius, width, angle, count, num, pose_time, sing_time, sing_describe, effect_type,
           target_effect_mid, target_effect_foot, des, cost_type, cost_value, need_target, target)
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

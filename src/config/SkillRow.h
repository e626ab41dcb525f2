#pragma once

#include "core/utils/Conf.h"

#include <optional>

// The owner of a skill, as far as the client needs it. A pet's or a magic weapon's skill rises with its growth line.
enum SkillGenre : int { GENRE_PET = 9, GENRE_ARTIFACT = 11, GENRE_GUILD = 13 };

struct SkillRow {
    int id = 0;
    std::string name;
    std::string icon;
    int carrer = 0;  // owner: 0 anybody, 1 women, 2 men (unlike Profession)
    int pos = 0;     // its button; 0: none
    int cd = 0;      // milliseconds until it is ready again
    int gcd = 0;     // its SkillGroupRow; 0: none
    std::optional<std::vector<int>> effect_list;
    std::optional<std::string> audio_attack, audio_hit;  // ids of the table audio; "0": none
    // sounds: the first for men or for everybody, the second for women
    std::optional<std::vector<std::string>> audio_spell;
    std::optional<int> genre;  // SkillGenre
    int max_lv = 0;
    int sub_level = 0;  // the level of a pet's or a magic weapon's skill, which has a row for each

    // The area that the skill hits. Lengths are in cells of the map.
    int dis = 0;    // a target farther away is approached first; must be below `radius`, or the skill misses
    int range = 0;  // the area's shape, one of SKILL_RANGE_...; 0: it hits nobody
    int radius = 0, width = 0;  // the area's reach; a rectangle's width
    int angle = 0;              // angle of a sector, in degrees
    int count = 1, num = 1;     // it hits up to count * num targets
    int pose_time = 0;          // milliseconds in which the attack can't be interrupted
    int sing_time = 0;          // milliseconds that it takes to cast
    std::string sing_describe;  // the text on the cast bar

    // effect_type: the class that plays effect_list; 0: none. target_...: an effect at each target's middle or feet.
    int effect_type = 0, target_effect_mid = 0, target_effect_foot = 0;

    // For skills that a battlefield lends. cost_type, need_target and target are constants WARSKILL_...
    std::string des;
    int cost_type = 0, cost_value = 0, need_target = 0, target = 0;
    RECORD(id, name, icon, carrer, pos, cd, gcd, effect_list, audio_attack, audio_hit, audio_spell, genre, max_lv,
           sub_level, dis, range, radius, width, angle, count, num, pose_time, sing_time, sing_describe, effect_type,
           target_effect_mid, target_effect_foot, des, cost_type, cost_value, need_target, target)
};
struct SkillGroupRow {  // skills with a common cooldown
    int id = 0;
    int cd = 0;  // milliseconds
    RECORD(id, cd)
};
namespace conf {
const Table<SkillRow>& skill();
const Table<SkillGroupRow>& commoncd();
}

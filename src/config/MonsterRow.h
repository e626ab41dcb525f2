#pragma once

#include "core/utils/Conf.h"

// A monster, an NPC or a thing to gather.
struct MonsterRow {
    static constexpr int bothSexes = 2;
    int id = 0;
    std::string name;
    int cid = 0;   // its model; of things to gather, the effect
    int type = 0;  // a MonsterType: 0 normal, 1 boss, 2 elite, 3 to be gathered ...
    int lv = 1;
    int headid = 0;        // its portrait, ui/avatar/<headid>.png
    int volume = 30;       // its radius
    int body_scale = 100;  // percent
    int name_y = 100;      // height of its name over the feet
    int is_name = 1, is_hp = 1, is_shadow = 1, is_fadein = 1;
    int attack_radius = 0;   // the earlier world's red disc around it, in pixels; 0: none
    int is_target_hp = 1;    // the main screen shows its hit points while it is the target
    int is_beat_fly = 0;     // 1: the hit that kills it throws it into the air
    int is_fly_monster = 0;  // 1: the monster never swims
    int hp_bar_count = 1;
    int death_effects = 0, die_effect_id = 0;  // the chance (out of 10000) of an effect at its death; the effect
    int sex = bothSexes;                       // sex of the players who may attack it
    int hangup_collect = 0;                    // auto-fight gathers it

    // Only the stand-in reads the rest. `blows` and `bite` are for an average player of the monster's level.
    int blows = 4;           // normal hits that kill it
    float bite = 2;          // damage of one of its hits, in percent of the player's life; 0: it never attacks
    int sight = 0;           // pixels within which it attacks first; 0: 500 in dungeons and battles, elsewhere none
    int speed = 110;         // pixels a second; 0: it stays where it is
    std::vector<int> skill;  // skill ids: every fifth hit uses one; players gather a thing with its first
    int respawn = 0;         // seconds until it respawns on open maps; 0: the default
    int exp_rate = 100;      // percent of level x (level + 1)
    int drop = 0;            // an id in the table award
    RECORD(id, name, cid, type, lv, headid, volume, body_scale, name_y, is_name, is_hp, is_shadow, is_fadein,
           attack_radius, is_target_hp, is_beat_fly, is_fly_monster, hp_bar_count, death_effects, die_effect_id, sex,
           hangup_collect, blows, bite, sight, speed, skill, respawn, exp_rate, drop)

    bool isFor(int playersSex) const { return sex == bothSexes || sex == playersSex; }
};

namespace conf {
const Table<MonsterRow>& monster();
}

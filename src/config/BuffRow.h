#pragma once

#include "core/utils/Conf.h"

// Values of `show`. NEVER: nowhere. ICON: an icon at the main player's portrait, and a word over him. Any other number:
// a word over the actor who has it.
constexpr int BUFF_SHOW_NEVER = 0, BUFF_SHOW_ICON = 1;
// `overlying`: the effect of getting a buff again while it lasts.
enum BUFF_OVERLYING_TYPE : int { NO_OVERLYING, TIME_OVERLYING, VALUE_OVERLYING };

constexpr int immunityBuff = 10000;  // blocks buffs from skills

// A temporary effect on an actor. If it has levels, each has a row: 1101, 1102.
struct BuffRow {
    int id = 0;
    std::string name;
    std::string des;  // {0} to {9} stand for the buff's values
    int icon = 0;     // ui/icon/buff/<icon>.jpg
    int show = BUFF_SHOW_NEVER;
    int is_fly = 0;              // 1: the icon flies from the player to its place
    int is_fly_effect = 0;       // 1: its name floats up in the earlier world
    int kind = 0;                // 1: it is harmful
    int eff_first = 0, eff = 0;  // effects: once at its start; then for as long as it lasts
    int eff_align = 0;           // position of the lasting effect: 0 at the feet, 1 on the body, 2 over the head
    int fid = 0;                 // its family: 1 slowed, 2 bleeding, 3 dizzy
    int time = 0;                // milliseconds that it usually lasts
    int exist = 0;               // 4, 5: the time left is shown (BUFF_EXIST_TYPE_...)
    int overlying = NO_OVERLYING;
    std::vector<int> valuetypelist;  // the attribute keys of its values, in the order of `des`
    RECORD(id, name, des, icon, show, is_fly, is_fly_effect, kind, eff_first, eff, eff_align, fid, time, exist,
           overlying, valuetypelist)
};

namespace conf {
const Table<BuffRow>& buff_data();
}

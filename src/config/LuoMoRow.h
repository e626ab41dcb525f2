#pragma once

#include "core/utils/Conf.h"
#include "platform/base/Call.h"

#include <optional>

// An inner art, numbered from 1 without gaps. Any one of its conditions makes it available.
struct LuoMoRow {
    int id = 0;
    int con = 0;          // days on which the player has played
    int vipcon = 0;       // the player's VIP level
    int item_cond = 0;    // an item that the player must own
    std::string dec;      // the text shown until the art is available; {0}: the missing days
    int figure = 0;       // effect in the window (for a woman: + 10; for the lights around the player: + 50)
    int skill = 0;        // its halo: a skill that is added to each of the player's hits
    std::string jn_name;  // its effect on an enemy, in one word
    std::optional<float> uishow_offset_x, uishow_offset_y;
    int attack = 0;  // attack that it adds; the other attributes are in proportion
    RECORD(id, con, vipcon, item_cond, dec, figure, skill, jn_name, uishow_offset_x, uishow_offset_y, attack)
};

// A level of practice. Six levels are a stage, which is a chart on the screen.
struct PracticeRow {
    static constexpr int levelsOfStage = 6;
    int id = 0;  // art * 100 + level; levels start at 1
    int is_break = 0;
    int item_tid = 0, item_num = 0;  // the cost of a breakthrough; every level shows the item
    int max_vlaue = 0;               // the spirit that a normal level costs
    int layout = 1, color = 1;       // appearance of the chart; the values of the stage's first level count
    std::string point;               // the acupuncture point that it opens
    int att = 0;                     // the art's attribute that it raises
    std::string name;
    int prob = 0;  // the increase, in hundredths of a percent
    RECORD(id, is_break, item_tid, item_num, max_vlaue, layout, color, point, att, name, prob)

    static constexpr int stageOf(int level) { return (level + levelsOfStage - 1) / levelsOfStage; }
};

namespace conf {
const Table<LuoMoRow>& neigong();
const Table<PracticeRow>& neikung_pratice_cfg();
const PracticeRow* practice(int art, int level);  // nullptr: no such level

// How many of this item the remaining breakthroughs of all arts need; nullopt: no breakthrough takes it.
std::optional<std::int64_t> neededForBreaks(int itemTId, const Call<int(int art)>& levelOf);
}

#pragma once

#include "core/utils/Conf.h"

struct AdvanceFigureRow {
    int id = 0;
    std::string show1;  // a table of figures
    // the figure's row in that table, and the row that replaces it until its pack is installed
    int show2 = 0, fb_show2 = 0;
    float suofang = 1, pianyi_x = 0, pianyi_y = 0;  // scale and shift of show2; below: of fb_show2
    float fb_suofang = 1, fb_pianyi_x = 0, fb_pianyi_y = 0;
    RECORD(id, show1, show2, fb_show2, suofang, pianyi_x, pianyi_y, fb_suofang, fb_pianyi_x, fb_pianyi_y)
};

struct GuildWaveLimitRow {
    int id = 0;
    int min_lv = 1;
    RECORD(id, min_lv)
};

namespace conf {
const Table<AdvanceFigureRow>& dup_jinjie();
const Table<GuildWaveLimitRow>& guild_exp_monster_limit();
}

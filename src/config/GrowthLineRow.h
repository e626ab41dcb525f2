#pragma once
// What the growth lines read besides their steps and figures, which are in FigureRow.h.

#include "core/utils/Conf.h"

struct AptitudeRow {  // what one aptitude pill gives a line
    int id = 0;       // a MountType
    int key = 0;      // AttDefine
    std::int64_t value = 0;
    RECORD(id, key, value)
};

struct RecommendedLinesRow {  // by the server's day
    int id = 0;
    std::vector<int> type;   // notices prefer these; the rows repeat
    std::vector<int> type2;  // lines whose tabs are marked; only on that very day
    int language_id = 0;     // the line that the advance dungeons' page names
    RECORD(id, type, type2, language_id)
};

struct StepLimitRow {  // the step that a line needs to wear equipment of step `id`
    int id = 0, step = 0;
    RECORD(id, step)
};

// What a line's page points out while it shows the next figure.
struct LineAdvertisementRow {
    int id = 0;
    int day = 0;                                // since the server opened
    std::string mount_type;                     // "TYPE_ZQ"
    int lv_min = 0, lv_max = 0;                 // steps: from lv_min to below lv_max
    int complete_type = 0, complete_value = 0;  // until when it makes sense, as in AdvertisementRow
    int icon = 0;                               // an item
    std::string bmfont;                         // the picture of its slogan
    int text_1 = 0;
    RECORD(id, day, mount_type, lv_min, lv_max, complete_type, complete_value, icon, bmfont, text_1)
};

struct EquipModelRow {  // the effect that shows a piece of equipment, by its item
    int id = 0, res_id = 0;
    RECORD(id, res_id)
};

namespace conf {
const Table<AptitudeRow>& apti_attr();
const Table<RecommendedLinesRow>& jinjie_tj();
const Table<StepLimitRow>& advanced_step_limit();
const Table<LineAdvertisementRow>& advertisement_mount();
const Table<EquipModelRow>& equip_model();
}

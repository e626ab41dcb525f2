#pragma once
// Steps and figures of the growth lines are in FigureRow.h.

#include "core/utils/Conf.h"

struct AptitudeRow {  // the attributes that one aptitude pill adds to a growth line
    int id = 0;       // a MountType
    int key = 0;      // AttDefine
    std::int64_t value = 0;
    RECORD(id, key, value)
};

// id: the day since the server opened. On later days, `type` and `language_id` repeat from the first row.
struct RecommendedLinesRow {
    int id = 0;
    std::vector<int> type;   // the notice prefers these if several growth lines can step up
    std::vector<int> type2;  // growth lines whose tabs are marked
    int language_id = 0;     // the line's name on the advance dungeons' page
    RECORD(id, type, type2, language_id)
};

struct StepLimitRow {  // the step that a growth line needs to wear equipment of step `id`
    int id = 0, step = 0;
    RECORD(id, step)
};

// An advertisement on a growth line's page, while the page shows the next figure.
struct LineAdvertisementRow {
    int id = 0;
    int day = 0;                                // only on this day since the server opened
    std::string mount_type;                     // "TYPE_ZQ"
    int lv_min = 0, lv_max = 0;                 // steps: from lv_min to below lv_max
    int complete_type = 0, complete_value = 0;  // when it stops being shown, as in AdvertisementRow
    int icon = 0;                               // an item
    std::string bmfont;                         // its slogan as a picture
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

#pragma once

#include "core/utils/Conf.h"

constexpr int NOTICE_PICTURE = 1, NOTICE_MODEL = 2;  // any other `res_type` is an effect

// How a function is previewed before it opens. The key is a SYSFUNCDEFINE; rows stand in the order of their opening.
struct FunctionNoticeRow {
    int id = 0;
    std::string function_name, module_name;  // its name on the main screen, and in the tip
    int end_level = 0;                       // the level that the preview names
    int res_type = NOTICE_PICTURE;
    int function_icon = 0;  // ui/icon/feature/<function_icon>.png, or an effect
    std::string show1;      // for models: the figure's table
    int show2 = 0;          // for models: the row in that table
    RECORD(id, function_name, module_name, end_level, res_type, function_icon, show1, show2)
};

struct NoticeAttribute {
    int acer = 0;            // the attribute
    std::int64_t award = 0;  // its value
    RECORD(acer, award)
};

// The benefits of a function that hasn't opened yet.
struct FunctionNoticeTipRow {
    int module_id = 0;
    std::vector<NoticeAttribute> attlist;
    int step = 1;
    std::int64_t fight = 0;
    int des = 0;  // the number of a text
    RECORD(module_id, attlist, step, fight, des)
};

namespace conf {
const Table<FunctionNoticeRow>& function_notice();
const Table<FunctionNoticeTipRow>& function_notice_tip();
}

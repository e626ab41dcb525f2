#pragma once

#include "core/utils/Conf.h"

constexpr int NOTICE_PICTURE = 1, NOTICE_MODEL = 2;  // any other `res_type` is an effect

// How a function is previewed before it opens. The key is a SYSFUNCDEFINE.
struct FunctionNoticeRow {
    int id = 0;
    std::string function_name;
    int end_level = 0;  // at which it opens
    int res_type = NOTICE_PICTURE;
    int function_icon = 0;  // ui/icon/feature/<function_icon>.png, or an effect
    RECORD(id, function_name, end_level, res_type, function_icon)
};

namespace conf {
const Table<FunctionNoticeRow>& function_notice();
}

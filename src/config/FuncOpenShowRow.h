#pragma once

#include "core/utils/Conf.h"

// How something new is presented: a function, or a piece of the player's equipment under its template id.
struct FuncOpenShowRow {
    int id = 0;
    std::string module_name;
    std::string module_name_path;  // its name as a picture
    int step = 0;                  // 0: it has none
    std::string intro;             // markup
    int res_type = 0;              // 1: function_icon is the number of a picture; else the effect that is its model
    int function_icon = 0;
    int targetBtn = 0;  // where on the main screen the model flies; 0: nowhere
    RECORD(id, module_name, module_name_path, step, intro, res_type, function_icon, targetBtn)
};

namespace conf {
const Table<FuncOpenShowRow>& funcopen_show();
}

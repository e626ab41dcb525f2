#pragma once

#include "core/utils/Conf.h"

// How a new function or piece of equipment is presented. The id of equipment is its template id.
struct FuncOpenShowRow {
    int id = 0;
    std::string module_name;
    std::string module_name_path;  // its name as a picture
    int step = 0;                  // step of the equipment; 0: none
    std::string intro;             // markup
    // 1: function_icon is a picture's number; else function_icon is the effect that serves as its model
    int res_type = 0;
    int function_icon = 0;
    int targetBtn = 0;  // the flying model's goal. 1 to 8: a button, 9: the player, 0: none
    RECORD(id, module_name, module_name_path, step, intro, res_type, function_icon, targetBtn)
};

namespace conf {
const Table<FuncOpenShowRow>& funcopen_show();
}

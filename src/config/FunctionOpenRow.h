#pragma once

#include "core/utils/Conf.h"

// show: the function has a screen of its own (show_id)
enum class Announcement : int { guide, popUp, none, show };

// How PlayHallUI shows a function's cards.
enum OpenDisplay : int { SHIELDING_STATE_0, SHIELDING_STATE_1, SHIELDING_STATE_2 };  // as usual, grey, hidden

// The key is a SYSFUNCDEFINE.
struct FunctionOpenRow {
    int id = 0;
    std::string name;
    int open_level = 0;  // players who start at this level or above have the function
    int open_task = 0;   // the main quest that opens the function when it begins; 0: none
    Announcement type{};
    int guide_id = 0;  // the guide that follows the announcement
    int btn_id = 0;    // its button on the main screen, a FUNCBTNDEFINE
    int show_id = 0;   // the row of funcopen_show that presents it
    OpenDisplay open_display{};
    std::string open_condition;  // the message when the player tries it too early
    std::string use;             // its benefit; the pop-up shows it
    RECORD(id, name, open_level, open_task, type, guide_id, btn_id, show_id, open_display, open_condition, use)
};

namespace conf {
const Table<FunctionOpenRow>& function_open();
}

#pragma once

#include "core/utils/Conf.h"

// A ready-made command of the game master's panel.
struct GmCommandRow {
    int id = 0;
    std::vector<std::string> types;  // the tabs that list it
    int row = 0;                     // commands of one number stand side by side
    int label = 0;                   // a text
    std::int64_t value = 0;          // takes the place of %d
    std::string format;              // empty: its tab's
    int action = 0;                  // a FrontAction; 0: the server does it
    RECORD(id, types, row, label, value, format, action)
};

namespace conf {
const Table<GmCommandRow>& gm_command();
}

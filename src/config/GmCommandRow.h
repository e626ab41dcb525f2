#pragma once

#include "core/utils/Conf.h"

// A ready-made command of the game master's panel.
struct GmCommandRow {
    int id = 0;
    std::vector<std::string> types;  // the tabs that list it
    int row = 0;                     // commands with the same number stand side by side
    int label = 0;                   // the id of its text
    std::int64_t value = 0;          // replaces %d in `format`
    std::string format;              // empty: the tab's format is used
    int action = 0;                  // a FrontAction; 0: the server runs the command
    RECORD(id, types, row, label, value, format, action)
};

namespace conf {
const Table<GmCommandRow>& gm_command();
}

#pragma once

#include "core/utils/Conf.h"

// A sound's files; one of them is picked each time it plays.
struct AudioRow {
    std::string id;
    std::vector<std::string> res;           // without folder and ending
    int loop = 0;                           // 1: until it is stopped
    RECORD(id, res, loop)
};
namespace conf { const Table<AudioRow>& audio(); }

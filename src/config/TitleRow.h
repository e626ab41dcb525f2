#pragma once

#include "core/utils/Conf.h"

// A title that a player can wear over his head.
struct TitleRow {
    int id = 0;
    std::string name;
    std::string res;  // its picture: ui/icon/title/<res>.png
    RECORD(id, name, res)
};

namespace conf {
const Table<TitleRow>& title();
}

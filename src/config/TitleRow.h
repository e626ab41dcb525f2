#pragma once

#include "config/EquipRow.h"

#include <optional>

// A title that a player can wear over his head.
struct TitleRow {
    int id = 0;
    std::string name;
    std::string res;                       // its picture: ui/icon/title/<res>.png
    std::optional<std::vector<int>> item;  // those that give it
    float scale = 1;                       // at which windows show it
    EquipAttribs attribute;
    RECORD(id, name, res, item, scale, attribute)
};

namespace conf {
const Table<TitleRow>& title();
}

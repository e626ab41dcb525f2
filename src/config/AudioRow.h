#pragma once

#include "core/utils/Conf.h"

#include <optional>

constexpr int IS_NOT_LOOP = 0, IS_LOOP = 1;

// A sound's files; one of them is picked each time it plays.
struct AudioRow {
    std::string id;
    std::vector<std::string> res;     // without folder and ending
    int loop = IS_NOT_LOOP;           // IS_LOOP: until it is stopped; all else plays once
    std::optional<std::string> name;  // the extension pack with its files
    RECORD(id, res, loop, name)
};
namespace conf {
const Table<AudioRow>& audio();
}

#pragma once

#include "core/utils/Conf.h"

// An extension pack. The rows are in the order of download.
struct ExtRow {
    std::string name;                  // "ext" and a number
    int automatic = 1;                 // 0: downloaded when the player asks for it, or on Wi-Fi
    int level = 1;                     // the player's level from which it is downloaded
    std::int64_t size = 0, isize = 0;  // bytes; isize: on iOS
    std::string title;
    RECORD(name, automatic, level, size, isize, title)

    bool isAuto() const { return automatic == 1; }
};
struct UiFolderRow {  // a folder below ui/ that comes with a pack
    std::string id;
    std::string name;  // the pack's
    RECORD(id, name)
};

namespace conf {
const Table<ExtRow>& ext_cfg();
const Table<UiFolderRow>& ui();
}

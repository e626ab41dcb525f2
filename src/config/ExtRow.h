#pragma once

#include "core/utils/Conf.h"

struct ExtRow {        // an extension pack; in the order in which they are fetched
    std::string name;  // "ext" and a number
    RECORD(name)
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

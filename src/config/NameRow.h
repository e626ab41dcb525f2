#pragma once

#include "core/utils/Conf.h"

// Parts of names: "name1" comes first, "manName2" and "womanName2" behind it.
struct NameRow {
    std::string part;
    std::vector<std::string> names;
    RECORD(part, names)
};

struct SensitiveRow {
    std::string word;
    RECORD(word)
};

namespace conf {
const Table<NameRow>& RandomName();
const Table<SensitiveRow>& SensitiveWord();
}

#pragma once

#include "core/utils/Conf.h"

// A text that the player reads, by its number; code asks for it with lang(id).
struct LanguageRow {
    int id = 0;
    std::string language;
    RECORD(id, language)
};

namespace conf {
const Table<LanguageRow>& language();
}

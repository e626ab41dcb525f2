#pragma once

#include "core/utils/Conf.h"

// A text for the player: lang(id).
struct LanguageRow {
    int id = 0;
    std::string language;
    RECORD(id, language)
};

namespace conf {
const Table<LanguageRow>& language();
}

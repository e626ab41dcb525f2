#pragma once

#include "core/utils/Conf.h"

// A way to get stronger. The key is a StrongerCheck.
struct PromoteRow {
    int id = 0;
    int sort = 0;
    int language_id = 0;  // the text on its button
    int type = 0;         // the number in gainWays() of the page that it opens
    RECORD(id, sort, language_id, type)
};

namespace conf {
const Table<PromoteRow>& promote();
}

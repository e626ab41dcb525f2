#pragma once

#include "modules/dup/Dup.h"

struct ResultAward : Award {
    DupAwardType awardType = DupAwardType::ordinary;
    bool isBetterGear = false;  // equipment of a growth line, better than what it wears
};

// The awards in the order in which they are shown: those of the first win, extra ones, then the rest.
std::vector<ResultAward> listResultAwards(const DupResult& result);

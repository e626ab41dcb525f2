#pragma once

#include "modules/dup/Dup.h"

struct ResultAward : Award {
    DupAwardType awardType = DupAwardType::ordinary;
    bool isBetterGear = false;  // for a growth line, than what it wears
};

// A result's awards in the order in which they are shown: those of the first time, extra ones, then the rest.
std::vector<ResultAward> listResultAwards(const DupResult& result);

#pragma once

#include "modules/dup/Dup.h"

struct ResultAward : Award {
    DupAwardType awardType = DupAwardType::ordinary;
    // the award is equipment for a mount, a pet or the like, and better than the piece worn now
    bool isBetterGear = false;
};

// The awards in the order in which they are shown: those of the first win, extra ones, then the rest.
std::vector<ResultAward> listResultAwards(const DupResult& result);

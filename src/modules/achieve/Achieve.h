#pragma once
// The player's achievements, as the server tells of them: moduleInfo<AchieveInfo>().overview

#include "core/managers/UIDefine.h"
#include "protocol/AchieveProtocol.h"

#include <map>

namespace Event {
struct AchieveData {};      // a new overview
struct AchieveTypeData {};  // the progress of a type
struct AchieveAward {
    int achieveId, rc;
};
struct AddAchieve {
    int achieveId;
    std::int64_t value;
};
struct AchieveDataChange {};  // awards may wait now, or no longer
}

struct AchieveInfo {
    SC_ACHIEVE_DATA overview;
    std::map<int, AchieveProgress> progress;  // of those whose type was asked for
};

SCREEN(AchieveGetUI, int achieveId);  // the main screen opens it for each new one

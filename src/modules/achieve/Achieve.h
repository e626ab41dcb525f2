#pragma once
// Long-term goals. Each gives an award, and experience for the achievement level, which adds attributes.

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"
#include "protocol/Answers.h"

namespace Event {
struct AchieveData {};      // a new overview
struct AchieveTypeData {};  // the progress in one type of goals
struct AchieveAward {       // the answer to a claim
    int achieveId;
    Granted rc;
};
struct AddAchieve {  // the player has reached an achievement
    int achieveId;
    std::int64_t value;
};
struct AchieveDataChange {};  // whether an award can be claimed may have changed
}

namespace AchieveInterface {

bool checkRedDot();  // an award can be claimed

}

// A task award of the faction war, which AchieveGetUI can offer instead of an achievement. It is claimed once, at the
// latest when that pop-up closes.
struct FactionAward {
    Call<void()> claim = {};  // none: there is no such award
    std::string text = {};
    Awards awards = {};
    WeakRef<DisplayObject> target = {};  // where the pop-up shrinks to; none: the player's portrait
};

SCREEN(AchieveWindowUI);
SCREEN(AchieveGetUI, int achieveId, FactionAward);

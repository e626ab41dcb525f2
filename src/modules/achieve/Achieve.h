#pragma once
// Long-term goals. Each pays an award, and points that raise a level of attributes.

#include "core/managers/UIManager.h"
#include "modules/item/AwardList.h"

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
struct AchieveDataChange {};  // whether an award can be claimed may have changed
}

namespace AchieveInterface {

bool checkRedDot();  // an award can be claimed

}

// A task award of the faction war, which the pop-up can offer instead of an achievement. It is claimed once, at the
// latest when the pop-up closes.
struct FactionAward {
    Call<void()> claim = {};  // none: the pop-up is about an achievement
    std::string text = {};
    Awards awards = {};
    WeakRef<DisplayObject> target = {};  // where the pop-up shrinks to; none: the player's portrait
};

SCREEN(AchieveWindowUI);
SCREEN(AchieveGetUI, int achieveId, FactionAward);  // presents a new achievement

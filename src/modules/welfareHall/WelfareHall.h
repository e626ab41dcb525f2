#pragma once
// What is given away: by the day, by the hour, and for the time offline.

#include "core/managers/UIManager.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

#include <optional>

namespace Event {
struct WelfarePowerGiveOutUpdate {};  // a hand-out of stamina has begun, ended or been taken
}

struct PowerGiveOutSlot {
    bool isCanGet = false;
    int leftCanGetTime = 0;  // seconds
};

namespace WelfareHall {

constexpr int OFFLINE_ITEMTID = 1120100;  // the card that buys time to fight offline

// Least answer: there is no hall yet.
inline void openWelfareHallUI(const std::string& /*pageName*/ = {}) { say(LANG_FUNC_NOT_OPEN); }

// Least answer: the server tells of neither yet.
inline PowerGiveOutSlot getCurShowData() { return {}; }
inline std::optional<int> getRestGJTime() { return {}; }  // seconds that he may still fight offline

}

SCREEN(OfflineItemFastUseUI);

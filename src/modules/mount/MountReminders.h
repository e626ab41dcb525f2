#pragma once
// What the growth lines bring up by themselves: a notice that the bag holds enough for a try at the next step, and a
// warning that gathered blessing is about to expire.

#include "core/managers/UIManager.h"
#include "modules/mount/MountDefine.h"

namespace Event {
struct BagRefresh;
}

// Its other button, and its close button, call `onLeave`.
struct LuckWarning {
    MountType funStr = TYPE_ZQ;
    Call<void()> onLeave = {};
};

SCREEN(MountNoticeUI, MountType);
SCREEN(MountLuckTipsUI, LuckWarning);

namespace MountLogic {

const MountKind* checkMountTypeByItemTid(int itemTId);  // the line that steps up with it; nullptr: none
// The line to tell of, among all or among those whose material has just changed.
std::optional<MountType> checkMountStepState(const Event::BagRefresh* change = nullptr);

// Warns of the first line whose newly gathered blessing will expire; false: there is none.
bool showLuckClearTips(Call<void()> onLeave = {});

}

#pragma once
// Notices about growth lines with enough material for an attempt, and warnings before a blessing expires.

#include "core/managers/UIManager.h"
#include "modules/mount/MountDefine.h"

namespace Event {
struct BagRefresh;
}

// For MountLuckTipsUI: its second button and its close button call `onLeave`.
struct LuckWarning {
    MountType funStr = TYPE_ZQ;  // the growth line
    Call<void()> onLeave = {};
};

SCREEN(MountNoticeUI, MountType);
SCREEN(MountLuckTipsUI, LuckWarning);

namespace MountLogic {

const MountKind* checkMountTypeByItemTid(int itemTId);  // the line that uses this item for its steps; nullptr: none
// A growth line with enough material for an attempt. With `change`, only lines whose material has just changed.
std::optional<MountType> checkMountStepState(const Event::BagRefresh* change = nullptr);

// Warns about the first expiring blessing that has grown since the last warning; false: there is none.
bool showLuckClearTips(Call<void()> onLeave = {});

}

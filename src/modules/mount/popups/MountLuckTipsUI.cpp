/*
 * Shows how much blessing a growth line has and counts down to its loss. onShow fills the panel
 * and refreshes the time each second; the player then either goes to the line's window or leaves,
 * which also runs the action passed in with the warning.
 */
#include "modules/mount/popups/MountLuckTipsUI.h"

#include "core/ui/Effects.h"
#include "core/ui/Rt.h"
#include "core/ui/SharedEffects.h"
#include "core/utils/SharedTexts.h"
#include "core/utils/Time.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"

void MountLuckTipsUI::build() {
    marker->setAnchorPointInplace(0.5f, 0.5f);
    createEffect(*marker, effects::marker, "light", Loop::yes)->setScale(0.5f);
}

void MountLuckTipsUI::onShow(const LuckWarning& warning) {
    const MountInfo& info = mountInfo();
    const StepRow* row = info.currentRow(warning.funStr);
    title->setString(MountLogic::getStrByType(warning.funStr) + lang(texts::notice));
    // Without a current row the full amount counts as 0, and showBlessing then draws an empty bar
    // instead of dividing by zero.
    showBlessing(info[warning.funStr].lucky, row ? row->prob_lucky : 0);
    expiresAt_ = info[warning.funStr].expiresAt;
    showTimeLeft();
    every(1, [this] { showTimeLeft(); });

    // The line is copied, since the handler runs long after onShow and its reference have ended.
    yes->onClick = [this, line = warning.funStr] {
        closeUI();
        MountLogic::openMountUI(line);
    };
    onLeave_ = warning.onLeave;
    no->onClick = close->onClick = [this] { leave(); };
}

void MountLuckTipsUI::leave() {
    // Moved into a local first, so that it runs once and needs nothing from the panel after
    // closeUI.
    Call<void()> onLeave = std::exchange(onLeave_, {});
    closeUI();
    onLeave();
}

void MountLuckTipsUI::showTimeLeft() {
    constexpr int textClearedIn = 515, textCleared = 69810;
    std::int64_t left = expiresAt_ - gameClock().getServerTime().seconds;
    if (left <= 0) return luckNotice->setString(lang(textCleared));
    luckNotice->setString(lang(textClearedIn) + rt::color({255, 0, 0}, Time::getHMSByTime(double(left))));
}

// The bar exaggerates: 30 percent of the blessing fill half of the bar, the whole blessing fills 80 percent.
void MountLuckTipsUI::showBlessing(int lucky, int full) {
    float share = full > 0 ? float(lucky) / float(full) : 0;
    // 15 of 100 gives 0.25, and 65 of 100 gives 0.65. The clamp matters when lucky exceeds full by
    // far.
    float part = std::clamp(share < 0.3f ? share * 5 / 3 : 0.5f + (share - 0.3f) * 3 / 7, 0.0f, 1.0f);
    Rect bar = progressbar->getBoundingBox();
    exptxt->setString(lucky);
    progressbar->setPercent(100 * part);
    marker->setPositionX(bar.x + part * bar.width);
}

/*
 * Opens the tip for a growth line's pill, showing how many were taken beside the number in the row
 * of its step.
 */
#include "modules/mount/Mount.h"

#include "core/dialogs/InfoTipsUI.h"
#include "core/utils/Lang.h"
#include "modules/mount/MountInfo.h"

void Mount::showPillTips(MountType type, Pill pill, int step, int taken, DisplayObject& anchor) {
    const StepRow* row = MountInfo::getMountConfig(type, step);
    // Without a row for the step there is no number to show, so no tip opens.
    if (!row) return;
    bool isAptitude = pill == USE_PILL_TYPE_ZZ;
    uiManager().openUI(Screen::InfoTipsUI,
                       {.title = lang(isAptitude ? 4110010 : 4110011, lang(MountDefine::kindOf(type).name)),
                        .text = lang(4110012, taken, isAptitude ? row->apti_num : row->inner_alchemy_num),
                        .anchor = &anchor});
}

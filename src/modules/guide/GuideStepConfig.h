#pragma once

#include "modules/guide/GuideDefine.h"
#include "platform/base/Call.h"

struct GuideStep {
    int guideStr = 0;  // the text beside the arrow; 0: none
    GUIDE_ARROW_DIR arrowDir = GUIDE_ARROW_DIR::LEFT;
    Call<void()> callBack = {};
    bool blackGuide = false;  // darkens everything but the widget
    int countdown = 0;        // in the first chapters: seconds until the arrow presses the widget
};

namespace GuideStepConfig {

const GuideStep* getGuideStepCfg(int guideId, int stepIdx);  // stepIdx starts at 1; null: there is no such step
int storedStepBefore(int guideId, int stepIdx);              // the value of getCurGuideStep() when this step is due

}

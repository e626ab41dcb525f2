#pragma once
// What each step of each guide shows, and what a touch on it does.

#include "modules/guide/GuideDefine.h"
#include "platform/base/Call.h"

struct GuideStep {
    int guideStr = 0;  // the text beside the arrow; 0: none
    GUIDE_ARROW_DIR arrowDir = GUIDE_ARROW_DIR::LEFT;
    Call<void()> callBack = {};
    bool blackGuide = false;  // all but the widget is shaded
    int countdown = 0;        // during the first chapters the arrow presses the widget after so many seconds
};

namespace GuideStepConfig {

const GuideStep* getGuideStepCfg(int guideId, int stepIdx);  // from 1; null: there is no such step
int recordedWhileDue(int guideId, int stepIdx);              // the present step, while this one is the next to show

}

#pragma once

#include "config/ItemRow.h"
#include "config/SystemParamRow.h"
#include "core/Kept.h"
#include "core/utils/Clock.h"
#include "modules/hundredFeedback/HundredFeedback.h"
#include "modules/item/AwardList.h"
#include "protocol/HundredFeedbackProtocol.h"

struct HundredFeedbackInfo : NewAtLogin {
    std::int64_t startTime = 0;
    int buyStatic = -1;  // as in SC_HUNDRED_FEEDBACK_INFO; -1: unknown
    bool isOver = false;

    ServerTime end() const { return {startTime + HundredFeedback::secondsOpen}; }
    static std::int64_t price() { return conf::systemParam(HundredFeedback::paramPrice); }
    static Awards pack();  // the first award is the item that gives the title
    static int titleId();
};
inline HundredFeedbackInfo& rebate() { return kept<HundredFeedbackInfo>(); }

struct HundredFeedbackAnnounced {  // after the first time, SC_HUNDRED_FEEDBACK_INFO doesn't announce the offer again
    bool done = false;
};

#pragma once

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace HundredFeedback {

// State of the rebate's pack: -1 before the server has told, 2 once its award was taken.
inline int getBuyStatic() { return -1; }  // no server sells it yet

// Least answer: the offer has not begun, and there is no "HundredFeedbackUI".
inline bool getIsOver() { return false; }
inline void openHundredFeedbackUI() { say(LANG_FUNC_NOT_OPEN); }

}

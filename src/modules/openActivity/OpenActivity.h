#pragma once

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace OpenActivity {

// Whether the award of a task of the seven-day carnival was taken.
inline bool checkHappy7DayTaskIsFinished(int) { return false; }  // there are no tasks yet

inline void showOpenActivity(const std::string& /*page*/) { say(LANG_FUNC_NOT_OPEN); }  // Least answer: no window yet.

}

#pragma once
// The hunt for mice in the town.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace CatchMiceInterface {

inline void gotoCatchMiceMap() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: there are none yet.

}

#pragma once
// The ranking arena.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Arena {

inline void openArenaUI() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: there is none yet.

}

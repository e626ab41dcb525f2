#pragma once
// Duels between servers.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace CrossServerArena {

inline void openWindow() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: there is no "CrossServerArenaWindowUI" yet.

}

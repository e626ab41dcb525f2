#pragma once
// The gifts of a player's first seven days.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace SevendayLoginInterface {

// Least answer: they aren't offered yet.
inline void onOpenPanelHandler() { say(LANG_FUNC_NOT_OPEN); }

}

#pragma once
// The maze.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace MazeInterface {

inline void openMazeUI() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: there is none yet.

}

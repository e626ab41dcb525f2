#pragma once
// Digging for treasure.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Treasure {

// Least answer: nobody digs yet.
inline void openTreasureUI() { say(LANG_FUNC_NOT_OPEN); }
inline void treasureToMonster(int /*mapId*/, int /*x*/, int /*y*/, int /*monsterId*/) { say(LANG_FUNC_NOT_OPEN); }

}

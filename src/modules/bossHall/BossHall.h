#pragma once
// The window of all bosses.

#include "modules/funcOpen/FuncOpenDefine.h"

namespace BossHallInterface {

inline void openBossHallUI(SYSFUNCDEFINE /*page*/) {}  // Least answer: there is no such window yet.

}

#pragma once
// Which functions are open to the player already.

#include "modules/funcOpen/FuncOpenDefine.h"

namespace FuncOpen {

bool checkSysFuncOpen(SYSFUNCDEFINE function);

}

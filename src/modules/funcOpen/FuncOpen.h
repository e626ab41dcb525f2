#pragma once
// Which functions are open to the player already.

#include "modules/funcOpen/FuncOpenDefine.h"

namespace Event {
struct FuncOpenListInited {};  // the server has told which
}

namespace FuncOpen {

bool checkSysFuncOpen(SYSFUNCDEFINE function);
void onFuncOpenNotify(SYSFUNCDEFINE function);                // it opens now, without a word of the server
void notifyFuncStateChange(SYSFUNCDEFINE function, bool on);  // the client itself closes one, or opens it again

}

#pragma once
// The escort of a cart.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Convoy {

// Least answer: there are no carts yet.
inline bool inConvoying() { return false; }  // the player escorts his own
inline bool inGuarding() { return false; }   // or guards another's
inline bool inConvoyOrGuard() { return inConvoying() || inGuarding(); }
inline int getAwardMultiple() { return 1; }
inline void openConvoy() { say(LANG_FUNC_NOT_OPEN); }

}

#pragma once
// What other features may ask of the player's costumes.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Dress {

// Least answer: there is no wardrobe yet.
inline bool owns(int /*dressId*/) { return false; }
inline void openDressPage() { say(LANG_FUNC_NOT_OPEN); }

}

#pragma once

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Event {
struct HeavenBoxUpdate {};  // what a box held has come into the bag
}

namespace HeavenBoxInterface {

inline void gotoHeavenBox() { say(LANG_FUNC_NOT_OPEN); }  // Least answer: no boxes fall yet.

}

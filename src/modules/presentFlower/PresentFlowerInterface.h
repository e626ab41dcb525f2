#pragma once
// Flowers for other players.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "protocol/Ids.h"

namespace PresentFlowerInterface {

// Least answer: none can be given yet.
inline void openPresentFlowerUI(PlayerId) { say(LANG_FUNC_NOT_OPEN); }
inline void createUIByChatLink() { say(LANG_FUNC_NOT_OPEN); }

}

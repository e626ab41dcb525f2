#pragma once

#include "modules/settings/Settings.h"
#include "qkgame/model/util/MapTypeUtil.h"

// Whether the player wants to see no others. His rival in a duel stands before him all the same.
inline bool areOthersHidden() {
    return Settings::isOn(SETTINGS_ID_MASK_FIGURE) && !MapTypeUtil::isInSyn1v1() && !MapTypeUtil::isInArena();
}

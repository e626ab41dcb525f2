#pragma once

#include "modules/settings/Settings.h"
#include "qkgame/model/util/MapTypeUtil.h"

// Does the player hide all others? His rival in a duel is shown all the same.
inline bool areOthersHidden() {
    return Settings::isOn(SETTINGS_ID_MASK_FIGURE) && !MapTypeUtil::isInSyn1v1() && !MapTypeUtil::isInArena();
}

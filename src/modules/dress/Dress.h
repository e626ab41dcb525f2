#pragma once
// What other features may ask of the player's costumes.

#include "config/FigureRow.h"
#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"

namespace Dress {

inline EquipAttribs getAttributes(int dressId) {
    const FigureRow* dress = conf::figure("dress").find(dressId);
    return dress ? dress->dress_attr.value_or(EquipAttribs()) : EquipAttribs();
}

// Least answer: there is no wardrobe yet.
inline bool owns(int /*dressId*/) { return false; }
inline void openDressPage() { say(LANG_FUNC_NOT_OPEN); }

}

#pragma once
// Other looks for the growth lines than those of their steps.

#include "modules/mount/MountDefine.h"

namespace Illusion {

// Least answer: there are none yet.
inline bool isOpen() { return false; }
inline bool hasIllusions(MountType) { return false; }
inline bool checkHasIllusionCanBeActivatedByType(MountType) { return false; }
inline bool checkHasIllusionCanBeUpStarByType(MountType) { return false; }
inline void openIllusion(MountType) {}

// One of the line's can be activated, or raised by a star.
inline bool hasSomethingToDo(MountType type) {
    return hasIllusions(type) &&
           (checkHasIllusionCanBeActivatedByType(type) || checkHasIllusionCanBeUpStarByType(type));
}

inline void requestIllusionInfo(MountType) {}  // Least answer: the server has nothing to tell of them.

}

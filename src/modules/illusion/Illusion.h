#pragma once
// Other looks for the growth lines than those of their steps.

#include "core/managers/UIManager.h"
#include "modules/mount/MountDefine.h"
#include "modules/mount/MountLogic.h"

namespace Event {
struct IllusionInfoListRefresh {};
struct IllusionDetailInfoUpdate {};
// By materials, or by a step of the line; a star more.
struct IllusionActiveRefresh {
    int sType, id;
};
struct IllusionUpStarRefresh {
    int sType, id;
};
}

namespace Illusion {

bool isOpen(bool showMsg = false);
void openIllusion(MountType type);  // or tells why not; nothing happens where the line has none
bool hasIllusions(MountType type);

// One of the line's can be activated, or raised by a star.
bool checkHasIllusionCanBeActivatedByType(MountType type);
bool checkHasIllusionCanBeUpStarByType(MountType type);
bool hasSomethingToDo(MountType type);

void requestIllusionInfo(MountType type);

}

#pragma once
// Illusions: further figures for the growth lines.

#include "core/managers/UIManager.h"
#include "modules/mount/MountDefine.h"
#include "modules/mount/MountLogic.h"

namespace Event {
struct IllusionInfoListRefresh {};
struct IllusionDetailInfoUpdate {};
struct IllusionActiveRefresh {  // the player has got an illusion
    int sType, id;
};
struct IllusionUpStarRefresh {
    int sType, id;
};
}

namespace Illusion {

bool isOpen();
void openIllusion(MountType type);  // or says why not; does nothing if the line has no illusions
bool hasIllusions(MountType type);

bool checkHasIllusionCanBeActivatedByType(MountType type);
bool checkHasIllusionCanBeUpStarByType(MountType type);
bool hasSomethingToDo(MountType type);

void requestIllusionInfo(MountType type);

}

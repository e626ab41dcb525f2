#pragma once
// What the rest of the client asks of the growth lines.

#include "modules/mount/Mount.h"
#include "protocol/BagProtocol.h"

enum class MOUNT_EQUIP_STATE : int { NONE, NORMAL, CAN_WEAR, CAN_STEP, CAN_REFINE };

// Least answer: the lines have no screens yet, and only the steps that the login has told.
namespace MountLogic {

bool openMountUI(MountType kind, int sub = 0);
struct RefineWish {
    MountType funStr;
    int index = 0;
    bool isGuide = false;
};
void openEquipRefineUI(const RefineWish& wish);

std::optional<MountType> getFunTypeToEquipType(int itemType);
int getStepToEquipType(int itemType);
int getMaxStepToEquipType(int itemType);
bool checkCanWear(const BagUnit& unit);

enum PillReason { PILL_STEP_TOO_LOW = 2, PILL_LIMIT_REACHED };
struct PillCheck {
    bool usable = false;
    int reason = 0;
    std::int64_t count = 0;
    std::string lineName;
};
PillCheck checkItemDanCanUse(int itemTId, std::int64_t count, Mount::Pill pill);

}

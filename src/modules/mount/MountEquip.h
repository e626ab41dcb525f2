#pragma once
// The pieces that the growth lines wear, with what could be made of each. All of it is worked out when it is asked for,
// and its pointers hold until the next packet.

#include "config/EquipRow.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountDefine.h"
#include "protocol/ItemProtocol.h"

#include <array>

namespace Event {
// How the server has answered about a worn piece. Event::MountEquipStepRefresh is the bag's.
struct MountEquipRefineRefresh {
    BagUnit data;
};
struct MountEquipStepRefused {};
struct MountEquipRefineRefused {};
struct MountEquipStrengthRefresh {
    int result;
};
}

enum class EquipStepState { NO_MATERIAL, STAND_BY, NEXT_UP, MAX };  // NEXT_UP: its line has to rise first
enum class EquipStrengthState { STAND_BY, NO_MATERIAL, CAN_UP, MAX };

// A piece as it is, or as it would be.
struct LinePieceView {
    BagUnit unit;
    const ItemRow* cfg = nullptr;
    const ItemUpgradeExpRow* attr = nullptr;  // of its strength
    const ItemRefinementRow* refinementAttrConfig = nullptr;
    int attrId = 0;  // what strength raises
    std::string attrName;
    std::optional<BagUnit> material;     // the piece of the bag to step it up with
    const EquipDetail* cache = nullptr;  // only combinationData looks for it, and asks the server
    EquipStrengthState refineState{};
    EquipStepState stepState{};
};

enum { MOUNT_EQUIP_CUR_ID, MOUNT_EQUIP_NEXT_ID, MOUNT_EQUIP_NEXT_STRENGTH_ID, MOUNT_EQUIP_NEXT_REFINE_ID };
using LinePieceViews = std::array<LinePieceView, 4>;  // by these

namespace MountEquip {

// All pieces of the main bag, as feed; and those that are better than the worn ones.
Mount::MountEquipItems getMountEquipMaterial();
std::int64_t getMaterialAllExp();  // what all that feed would give

LinePieceView getTargetEquipData(const BagUnit& worn, BagType bagType);
LinePieceViews combinationData(const LinePieceView& piece, BagType bagType);
std::map<int, LinePieceViews> getEquipDataByBagType(BagType bagType);  // by place

}

#pragma once
// The pieces that the growth lines wear, and what they could become. Each call computes its result anew. Pointers are
// valid until the next packet.

#include "config/EquipRow.h"
#include "modules/mount/LineEquip.h"
#include "modules/mount/MountDefine.h"
#include "protocol/ItemProtocol.h"

#include <array>

namespace Event {
// The server's answers about worn pieces.
struct MountEquipRefineRefresh {
    BagUnit data;
};
struct MountEquipStepRefused {};
struct MountEquipRefineRefused {};
struct MountEquipStrengthRefresh {
    Granted result;
};
}

enum class EquipStepState { NO_MATERIAL, CAN_UP, NEXT_UP, MAX };         // NEXT_UP: its line needs a higher step first
enum class EquipStrengthState { TOO_LITTLE, NO_MATERIAL, CAN_UP, MAX };  // TOO_LITTLE material for a whole level

// A worn piece as it is now, or as it would be after an improvement.
struct LinePieceView {
    BagUnit unit;
    const ItemRow* cfg = nullptr;
    const ItemUpgradeExpRow* attr = nullptr;  // the row for its strength
    const ItemRefinementRow* refinementAttrConfig = nullptr;
    int attrId = 0;  // the attribute that strength raises
    std::string attrName;
    std::optional<BagUnit> material;     // a piece in the bag that can raise its step
    const EquipDetail* cache = nullptr;  // set only by combinationData(), which requests the details
    EquipStrengthState refineState{};    // of its strength, not of its refining
    EquipStepState stepState{};
};

enum { MOUNT_EQUIP_CUR_ID, MOUNT_EQUIP_NEXT_ID, MOUNT_EQUIP_NEXT_STRENGTH_ID, MOUNT_EQUIP_NEXT_REFINE_ID };
using LinePieceViews = std::array<LinePieceView, 4>;  // indexed by the enum above

namespace MountEquip {

// Returns all line pieces in the main bag (`list`), and those better than the worn ones (`candidates`).
Mount::MountEquipItems getMountEquipMaterial();
std::int64_t expOfMaterial(const BagUnit& piece);  // the experience that it gives for strength
std::int64_t getMaterialAllExp();                  // of all line pieces in the main bag

LinePieceView getTargetEquipData(const BagUnit& worn, BagType bagType);       // as it is now
LinePieceViews combinationData(const LinePieceView& piece, BagType bagType);  // also after each improvement
std::map<int, LinePieceViews> getEquipDataByBagType(BagType bagType);         // by equipment slot

}

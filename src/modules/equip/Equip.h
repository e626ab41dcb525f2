#pragma once
// What other features may ask of the forge.

#include "config/EquipRow.h"
#include "core/base/EventDispatcher.h"
#include "modules/bag/Bag.h"

namespace Event {
// A page of the forge has something to do, or no longer.
struct EquipUIRedEvent {
    std::string pageName;
    bool bRed;
};
// What all worn pieces are worth together.
struct UpdateEquipTotalFight {
    std::int64_t power;
};
}

namespace EquipInterface {

inline std::int64_t getMeltingExp(int itemTId) {  // 0: it can't be smelted
    const MeltingItemRow* row = conf::melting_item().find(itemTId);
    return row ? row->value : 0;
}

struct StrengthConsume {
    bool sufficient = false;  // the bag holds enough
};
// Least answer: there is no forge yet, so nothing can be strengthened or refined.
inline StrengthConsume getRoleEquipStrengthConsume(int /*strength*/) { return {}; }
inline bool checkEquipRefineRed() { return false; }
inline void openEquipUI(const std::string& /*pageName*/) {}
inline bool getIsRefineOpen() { return false; }

// Least answer: by what the pieces say of themselves.
inline std::int64_t getAllEquipPower() {
    std::int64_t power = 0;
    for (const auto& [pos, piece] : Bag::getBagByType(BagType::EQUIP)) power += piece.power;
    eventBus().dispatch(Event::UpdateEquipTotalFight{power});
    return power;
}

}

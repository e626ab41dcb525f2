#pragma once
// What other features may ask of runes, which the growth lines wear in fourteen slots.

#include "core/ui/Helpers.h"
#include "modules/funcOpen/FuncOpenDefine.h"
#include "protocol/BagProtocol.h"

namespace Event {
struct RefreshAllAworr {};  // the bag may hold a better rune for a slot, or no longer
}

struct RuneSlot {
    int id = 0;  // the rune's template; 0: it is empty
    int pos = 0, bind = 0;
    std::vector<RuneAttribute> att;
};

enum class RUNE_EQUIP_STATE { NONE, NORMAL, CAN_WEAR, CAN_SWAP };

namespace RuneInterface {

// Least answer: there are no slots yet.
inline const RuneSlot* getSlotByPos(int /*pos*/) { return nullptr; }
inline bool isHoleFunctionOpen(int /*pos*/) { return false; }  // the function that opens that slot
inline RUNE_EQUIP_STATE getRuneEquipStateByUnit(const BagUnit&) { return RUNE_EQUIP_STATE::NONE; }
inline void refreshRedState() {}
inline void openRuneUI(int /*pos*/ = 0) { say(LANG_FUNC_NOT_OPEN); }

// Least answer: without a line to weigh them by, each attribute counts by how near it comes to its highest.
inline std::int64_t getRuneSorce(const BagUnit& unit) {
    double score = 0;
    for (const RuneAttribute& line : unit.rune) score += line.maxvalue > 0 ? 100.0 * line.value / line.maxvalue : 0;
    return std::int64_t(std::clamp(score, 0.0, 1e9));
}

inline bool isWorthWearing(const BagUnit& unit) {
    RUNE_EQUIP_STATE state = getRuneEquipStateByUnit(unit);
    return state == RUNE_EQUIP_STATE::CAN_WEAR || state == RUNE_EQUIP_STATE::CAN_SWAP;
}

}

#pragma once

#include "modules/equip/EquipDefine.h"
#include "protocol/EquipProtocol.h"
#include "protocol/ItemProtocol.h"

#include <set>

struct EquipRefineRow;

namespace Event {
// The server's answers. Those for strengthening and refining are in modules/item/EquipDetails.h.
struct RefreshStone {};
struct EquipStepCallbackEvent {
    int equipTid;
};
struct GemSyn {};       // a stone was composed, or an item of conf::item_compose_cfg
struct ItemCompose {};  // a fragment was composed
struct ComposeRefused {};
struct EquipMeltingRefreshDataEvent {};
}

// One of a piece's three holes, and what a tap on it does.
struct StoneHole {
    EquipDefine::StoneState state = EquipDefine::StoneState::NORMAL;
    int stoneTId = 0;         // the inlaid one; 0: none
    std::int64_t itemId = 0;  // the stone that would be inlaid
    bool canBuy = false;

    bool hasWork() const;
};

struct RefineSlot {
    const EquipRefineRow* row = nullptr;
    bool isOpen = false;
    int count = 0;
    int gradeCap = 0;           // how often a piece of this grade can be refined
    std::int64_t material = 0;  // in the bag

    bool canRefine() const { return isOpen && material > 0 && (count == 0 || count < gradeCap); }
    bool isBeforeBreakthrough() const;
    int shownCap() const;  // the next limit, which may need a better grade
};

// The client's data about the forge: kept<EquipInfo>()
class EquipInfo {
public:
    SC_MELTING_INFO meltingInfo;

    bool getRefineSlotState(int slot);  // a slot that was open once stays open
    RefineSlot getRefineSlot(const BagUnit& piece, int slot);
    static std::array<StoneHole, 3> getEquipInlayDataByEquipIndex(int pos);

    // The piece that each page selects at first.
    static int getFirstCanStrengthIndex();
    static int getFirstCanInlayIndex();
    static int getFirstCanStepIndex();

    // The piece's main attribute, including strength, stones and refining.
    static EquipAttribute getAttrByDetail(const EquipDetail& detail);

private:
    std::set<int> openRefineSlots_;
};

#pragma once

#include "modules/equip/EquipDefine.h"
#include "protocol/EquipProtocol.h"
#include "protocol/ItemProtocol.h"

#include <set>

struct EquipRefineRow;

namespace Event {
// How the server has answered. Those of strengthening and refining are in modules/item/EquipDetails.h.
struct RefreshStone {};
struct EquipStepCallbackEvent {
    int equipTid;
};
struct GemSyn {};       // a stone or another thing was composed
struct ItemCompose {};  // a fragment was
struct ComposeRefused {};
struct EquipMeltingRefreshDataEvent {};
}

// What a tap on one of a piece's three holes would do.
struct StoneHole {
    EquipDefine::StoneState state = EquipDefine::StoneState::NORMAL;
    int stoneTId = 0;         // the inlaid one; 0: none
    std::int64_t itemId = 0;  // the bag's stone that would go in
    bool canBuy = false;

    bool hasWork() const;
};

// One of the six slots of a piece, as far as it is refined.
struct RefineSlot {
    const EquipRefineRow* row = nullptr;
    bool isOpen = false;
    int count = 0;
    int gradeCap = 0;           // for a piece of this rank
    std::int64_t material = 0;  // in the bag

    bool canRefine() const { return isOpen && material > 0 && (count == 0 || count < gradeCap); }
    bool isBeforeBreakthrough() const;
    int shownCap() const;  // the next cap of any rank
};

// What the client knows of the forge beyond the bag: kept<EquipInfo>()
class EquipInfo {
public:
    SC_MELTING_INFO meltingInfo;
    int usedMaterial = 0;    // what leads to the page of composing, to be used there or made; 0: nothing
    int wantedPosition = 0;  // of the piece that a quest asks to strengthen, until the page shows it; 0: none

    bool getRefineSlotState(int slot);  // one that has opened stays open
    RefineSlot getRefineSlot(const BagUnit& piece, int slot);
    static std::array<StoneHole, 3> getEquipInlayDataByEquipIndex(int pos);

    // The position with which each page begins.
    static int getFirstCanStrengthIndex();
    static int getFirstCanInlayIndex();
    static int getFirstCanStepIndex();

    // The piece's main attribute, with all that strength, stones and refining add to it.
    static EquipAttribute getAttrByDetail(const EquipDetail& detail);

private:
    std::set<int> openRefineSlots_;
};

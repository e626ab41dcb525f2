#pragma once
// The pop-ups that describe an item. Their code is in modules/itemTips, because it depends on everything that can be
// worn.
//     Item::showItemTipUI(itemTId);
//     Item::showEquipTip({.unit = unit, .bagType = BagType::EQUIP, .isWear = true});

#include "core/managers/UIManager.h"
#include "protocol/ItemProtocol.h"

#include <optional>

namespace Event {
// The compared piece flies to the worn one: as material for it (1), or to replace it (2).
struct MountRefineFlyItem {
    int itype;
};
}

// In the first two market modes the tip has a price and a button. In the last one it is a part of the market's screen.
enum class EquipTipType { NORMAL = 1, MARKET_BUY, MARKET_CANCEL_SALE, MARKET_SELL_OPERATE };
struct TipOffer {
    std::string btnLabel;
    std::int64_t price = 0, saleId = 0;
};

struct ItemTip {
    int itemTId = 0;
    std::int64_t validTime = 0;  // the time when it expires, or the seconds that it is valid; 0: for ever
    std::int64_t showCnt = 0;    // for experience: the amount
    EquipTipType tipType = EquipTipType::NORMAL;
    TipOffer paramTable = {};
};
struct EquipTip {
    BagUnit unit;  // for a template, itemTId, step and strength are enough
    BagType bagType = BagType::BAG;
    bool isWear = false;
    int level = 0;  // the wearer's level; 0: the player's own
    EquipTipType tipType = EquipTipType::NORMAL;
    TipOffer paramTable = {};
    Call<void(bool open)> showRefineTag = {};  // called when the list of gain ways slides in or out
    EquipAttributes strengthAttr = {};         // replaces the server's values
};
// A piece beside the one that the player wears in that place.
struct EquipCompare {
    BagUnit unit;
    // The piece is in the bag: it can be worn, or become material for the worn one.
    bool withActions = false;
    std::int64_t saleId = 0, price = 0;         // for an offer on the market
    std::optional<EquipDetail> equipAtts = {};  // its details in the market's offer
};

SCREEN(ItemTipUI, ItemTip);
SCREEN(OverViewTipUI, int itemTId);
SCREEN(EquipTipUI, EquipTip);
SCREEN(EquipCompareUI, EquipCompare);

enum class TipColumns { single, compare };                              // compare: with the worn piece at the left
SCREEN(OtherEquipTipUI, BagUnit unit, TipColumns mode, bool wornOnly);  // for growth lines; wornOnly: hides `unit`
// With only an itemTId in `unit`, it shows the item's description.
SCREEN(RoleEquipTipUI, BagUnit unit, TipColumns mode, bool armed);  // armed: the player wears `unit`

SCREEN(RoleEquipUpgradeUI, BagUnit unit, std::optional<BagUnit> before);
SCREEN(MeltingAttrUI, int level);  // the attributes of a furnace level

namespace Item {

void showItemTipUI(ItemTip tip);  // with a preview if the item changes the player's look
inline void showItemTipUI(int itemTId) { showItemTipUI(ItemTip{itemTId}); }
void showOverViewTip(int itemTId);
void showEquipTip(EquipTip tip);
void showTipOf(const BagUnit& unit, BagType bagType = BagType::BAG);  // the kind of tip that suits the item
void compareEquip(const BagUnit& unit);  // if nothing is worn in its place: only its own tip
void closeTips();                        // for screens that close: a tip of their cells may be open

}

#pragma once
// The pop-ups that tell of an item. They are in modules/itemTips, as they know all that can be worn.
//     Item::showItemTipUI(itemTId);
//     Item::showEquipTip({.unit = unit, .bagType = BagType::EQUIP, .isWear = true});

#include "core/managers/UIManager.h"
#include "protocol/ItemProtocol.h"

#include <optional>

namespace Event {
// The compared piece has gone off to be fed to the worn one (1), or to be worn (2).
struct MountRefineFlyItem {
    int itype;
};
}

// In the first two market modes a tip has a price and a button; in the last it is a part of the market's own screen.
enum class EquipTipType { NORMAL = 1, MARKET_BUY, MARKET_CANCEL_SALE, MARKET_SELL_OPERATE };
struct TipOffer {
    std::string btnLabel;
    std::int64_t price = 0, saleId = 0;
};

struct ItemTip {
    int itemTId = 0;
    std::int64_t validTime = 0;  // when it expires, or for how many seconds it is good; 0: for ever
    std::int64_t showCnt = 0;    // how much experience it stands for
    EquipTipType tipType = EquipTipType::NORMAL;
    TipOffer paramTable = {};
};
struct EquipTip {
    BagUnit unit;  // a tip about a template needs only itemTId, step and strength
    BagType bagType = BagType::BAG;
    bool isWear = false;
    int level = 0;  // of the wearer; 0: the player's own
    EquipTipType tipType = EquipTipType::NORMAL;
    TipOffer paramTable = {};
    Call<void(bool open)> showRefineTag = {};  // the list of gain ways slides in, or out
    EquipAttributes strengthAttr = {};         // in place of those that the server tells
};
// A piece beside the one that the player wears in its place.
struct EquipCompare {
    BagUnit unit;
    bool withActions = false;                   // it lies in the bag, and can be worn or fed to the worn one
    std::int64_t saleId = 0, price = 0;         // it is for sale on the market
    std::optional<EquipDetail> equipAtts = {};  // what the market's offer tells of its worth
};

SCREEN(ItemTipUI, ItemTip);
SCREEN(OverViewTipUI, int itemTId);
SCREEN(EquipTipUI, EquipTip);
SCREEN(EquipCompareUI, EquipCompare);

// Tips in two columns, with the worn piece at the left. A unit that has only its template shows the description.
enum class TipColumns { single, compare };
SCREEN(OtherEquipTipUI, BagUnit unit, TipColumns mode, bool wornOnly);
SCREEN(RoleEquipTipUI, BagUnit unit, TipColumns mode, bool armed);

SCREEN(RoleEquipUpgradeUI, BagUnit unit, std::optional<BagUnit> before);  // a piece has become better
SCREEN(MeltingAttrUI, int level);                                         // what a level of the furnace gives

namespace Item {

void showItemTipUI(ItemTip tip);  // with a preview, for what changes the player's looks
inline void showItemTipUI(int itemTId) { showItemTipUI(ItemTip{itemTId}); }
void showOverViewTip(int itemTId);
void showEquipTip(EquipTip tip);
void showTipOf(const BagUnit& unit, BagType bagType = BagType::BAG);  // whichever fits
void compareEquip(const BagUnit& unit);                               // where the player wears nothing, its own tip
void closeTips();  // for a screen that goes while one of its cells may have opened one

}

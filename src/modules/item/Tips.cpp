/*
 * Chooses the pop-up that describes an item and opens it through uiManager(). showTipOf sends
 * plain items to showItemTipUI and the rest to showEquipTip; showItemTipUI in turn passes items
 * with a look to showOverViewTip. In both choices, a template without a row in item_data opens
 * nothing.
 */
#include "modules/item/Tips.h"

#include "config/ItemDefine.h"
#include "config/ItemRow.h"

void Item::showItemTipUI(ItemTip tip) {
    const ItemRow* item = conf::item_data().find(tip.itemTId);
    if (!item) return;
    if (item->sortdiff == APPEARANCE_SORTDIFF) showOverViewTip(item->id);
    else uiManager().openUI(Screen::ItemTipUI, std::move(tip));
}

void Item::showOverViewTip(int itemTId) { uiManager().openUI(Screen::OverViewTipUI, itemTId); }
void Item::showEquipTip(EquipTip tip) { uiManager().openUI(Screen::EquipTipUI, std::move(tip)); }

void Item::showTipOf(const BagUnit& unit, BagType bagType) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item) return;
    if (BagUICode(item->uiid) == BagUICode::ITEM) return showItemTipUI({item->id, unit.expTime, unit.cnt});
    // Each bag type other than BAG counts as worn. The tip has its own copy of the unit, so the
    // step filled in below doesn't change the caller's.
    EquipTip tip{.unit = unit, .bagType = bagType, .isWear = bagType != BagType::BAG};
    if (unit.step == 0) tip.unit.step = item->step;  // awards and shop goods often have only the template
    showEquipTip(std::move(tip));
}

void Item::compareEquip(const BagUnit& unit) { uiManager().openUI(Screen::EquipCompareUI, {unit}); }

void Item::closeTips() {
    for (const char* tip : {Screen::ItemTipUI.name, Screen::EquipTipUI.name, Screen::OverViewTipUI.name}) {
        uiManager().closeUI(tip);
    }
}

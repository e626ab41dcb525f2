#include "modules/item/Tips.h"

#include "config/ItemRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "modules/bag/Bag.h"
#include "modules/item/FastUse.h"
#include "modules/item/Item.h"

// Least answer: until the tips have their screens, they tell only the description.
static void tellOf(int itemTId) {
    if (const ItemRow* item = conf::item_data().find(itemTId)) showHelp(item->name, escapeMarkup(item->itemdes));
}

void Item::showItemTipUI(ItemTip tip) { tellOf(tip.itemTId); }
void Item::showOverViewTip(int itemTId) { tellOf(itemTId); }
void Item::showEquipTip(EquipTip tip) { tellOf(tip.unit.itemTId); }
void Item::showTipOf(const BagUnit& unit, BagType) { tellOf(unit.itemTId); }
void Item::compareEquip(const BagUnit& unit) { tellOf(unit.itemTId); }
void Item::openBattleFlag(std::int64_t itemId) {
    if (const BagUnit* unit = Bag::getBagUnitByItemId(itemId)) tellOf(unit->itemTId);
}
void openFastUseUI(const std::vector<BagUnit>&, bool) {}

/*
 * Groups item ids by subtype and opens tips about pieces of equipment. Both tips go through
 * tellOf, which puts one extra line below the item's description: a fixed text for a worn piece,
 * and for another piece the name of what is worn in its place.
 */
#include "config/ItemRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/utils/ColorText.h"
#include "core/utils/Lang.h"
#include "modules/bag/Bag.h"
#include "modules/item/Item.h"

static constexpr int bestQuality = 5;

std::map<int, std::vector<int>> Item::getItemsByType(int type) {
    std::map<int, std::vector<int>> items;
    for (const ItemRow& item : conf::item_data().rows())
        if (item.type == type) items[item.subtype].push_back(item.id);
    return items;
}

// Strength counts as far as the step goes.
int Item::getEquipColor(int step, int strength) { return std::clamp(std::min(step, strength), 1, bestQuality); }

static std::string nameOf(const BagUnit& unit) {
    // Strength 3 adds " +3" to the name, strength 0 adds nothing.
    std::string strength = unit.strength > 0 ? " +" + std::to_string(unit.strength) : "";
    return Item::colorName(unit.itemTId, Item::getItemName(unit.itemTId) + strength);
}

static void tellOf(const BagUnit& unit, const std::string& more, DisplayObject& anchor) {
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    if (!item) return;
    // Only the description is escaped. `more` comes from the callers as finished markup, and
    // escaping it would show its tags as text.
    std::string text = escapeMarkup(item->itemdes) + "<br/>" + more;
    uiManager().openUI(Screen::InfoTipsUI, {.title = nameOf(unit), .text = text, .anchor = &anchor});
}

void Item::showEquipTip(const BagUnit& worn, DisplayObject& anchor) {
    tellOf(worn, getGreenTxt(lang(4109020)), anchor);
}

void Item::compareEquip(const BagUnit& other, DisplayObject& anchor) {
    const std::map<int, BagUnit>& worn = Bag::getBagByType(BagType::EQUIP);
    auto own = worn.find(other.pos);
    tellOf(other, own == worn.end() ? getGrayTxt(lang(4109022)) : lang(4109021, nameOf(own->second)), anchor);
}

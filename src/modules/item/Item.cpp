#include "modules/item/Item.h"

#include "config/ItemRow.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/ui/Label.h"
#include "core/utils/ColorText.h"
#include "modules/bag/Bag.h"
#include "modules/item/ItemDefine.h"

const Quality& qualityOf(int color) {
    static constexpr Quality qualities[] = {
        {{233, 228, 218}, {58, 36, 24}, ""},
        {{99, 212, 113}, {30, 110, 48}, "qk.img.qualitygreen"},
        {{79, 176, 255}, {20, 88, 160}, "qk.img.qualityblue02"},
        {{197, 131, 255}, {122, 58, 160}, "qk.img.qualitypurple02"},
        {{255, 171, 61}, {176, 84, 8}, "qk.img.qualityyellow02"},
        {{255, 99, 84}, {176, 32, 24}, "qk.img.qualityred02"},
    };
    return qualities[color >= 0 && color < int(std::size(qualities)) ? color : 0];
}

int equipBgColor(int grade) { return grade <= 3 ? std::max(grade, 0) : grade <= 6 ? 4 : 5; }

int Item::getItemColor(int itemTId, int, int) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? item->defaultcolor : 0;
}

const Quality& Item::getItemQuality(int itemTId) { return qualityOf(getItemColor(itemTId)); }

std::string Item::getItemName(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? item->name : std::string();
}

std::string Item::getItemIcon(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? "ui/icon/item/" + item->icon + ".jpg" : "icon.bundle";
}

Markup Item::colorName(int itemTId, const std::string& name) {
    return getColorTxt(getItemQuality(itemTId).color, name);
}

void Item::showName(Label& label, int itemTId, const std::string& name) {
    label.setString(name.empty() ? getItemName(itemTId) : name);
    label.setFontColor(getItemQuality(itemTId).color);
}

// Flags have no screen of their own so far: the player is told what this one is.
void Item::openBattleFlag(std::int64_t itemId) {
    const BagUnit* unit = Bag::getBagUnitByItemId(itemId);
    const ItemRow* item = unit ? conf::item_data().find(unit->itemTId) : nullptr;
    if (item) showHelp(item->name, escapeMarkup(item->itemdes));
}

void Item::showItemTipUI(int itemTId, DisplayObject& anchor) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item) return;
    std::string text = escapeMarkup(item->itemdes);
    for (const std::string& more : {item->itemkind, item->usecon}) {
        if (!more.empty()) text += "<br/>" + getGrayTxt(more);
    }
    uiManager().openUI(Screen::InfoTipsUI, {.title = item->name, .text = text, .anchor = &anchor});
}

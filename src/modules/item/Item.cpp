/*
 * Gives names, pictures and colours for item template ids, with a default for ids that have no
 * row. The colour functions build on getItemColor, which takes the grade by step and strength for
 * growth lines' equipment and the row's own colour for the rest.
 */
#include "modules/item/Item.h"

#include "config/EquipTables.h"
#include "config/ItemDefine.h"
#include "config/ItemRow.h"
#include "core/ui/Label.h"

int Item::getEquipColor(int step, int strength) {
    const EquipColorRow* row = getEquipColorRow(step, strength);
    return row ? row->color : 0;
}

std::string Item::getEquipQualityName(int step, int strength) {
    const EquipColorRow* row = getEquipColorRow(step, strength);
    return row ? row->name : "";
}

int Item::getItemColor(int itemTId, int step, int strength) {
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item) return 0;
    const EquipColorRow* grade = isGrowthLineEquip(*item) ? getEquipColorRow(step, strength) : nullptr;
    // Growth lines' equipment also falls back to defaultcolor if the table has no row for its step
    // and strength.
    return grade ? grade->color : item->defaultcolor;
}

int Item::getShownColor(int itemTId, int step, int strength) {
    const ItemRow* item = conf::item_data().find(itemTId);
    int color = getItemColor(itemTId, step, strength);
    return item && isGrowthLineEquip(*item) ? equipBgColor(color) : color;
}

// Step and strength stay 0 here, so colorName and showName don't follow how far a piece has grown.
const Quality& Item::getQualityStyle(int itemTId) { return qualityOf(getItemColor(itemTId)); }

std::string Item::getItemName(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? item->name : std::string();
}

std::string Item::getItemIcon(int itemTId) {
    const ItemRow* item = conf::item_data().find(itemTId);
    return item ? "ui/icon/item/" + item->icon + ".jpg" : "icon.bundle";
}

Markup Item::colorName(int itemTId, const std::string& name) {
    return getColorTxt(getQualityStyle(itemTId).color, name);
}

void Item::showName(Label& label, int itemTId, const std::string& name) {
    label.setString(name.empty() ? getItemName(itemTId) : name);
    // The colour comes from the item even if the caller gave another name.
    label.setFontColor(getQualityStyle(itemTId).color);
}

/*
 * Two small windows: one announces a better piece with its power and closes itself after a
 * countdown, the other lists the bonuses of a smelting level.
 */
#include "modules/itemTips/SmallPrompts.h"

#include "config/EquipRow.h"
#include "core/ui/Helpers.h"
#include "modules/item/Item.h"
#include "modules/item/tips/TipRows.h"

static constexpr int textRenewed = 69818, textClosesIn = 50106, secondsShown = 10;
static constexpr float powerScale = 1.3f;  // the digits are made for the corner of a cell

void RoleEquipUpgradeUI::build() {
    confirm->onClick = [this] { closeUI(); };
    rtname->setHorizontalAlignment(engine::HAlign::centre);
    // The layout's labels are exchanged for ones with painted digits. The scale is set afterwards,
    // so that it applies to the new label.
    power = LabelBMFont::createWithLabel(*power, "step");
    power->setScale(powerScale);
    deltapower = LabelBMFont::createWithLabel(*deltapower, "fightup");
}

void RoleEquipUpgradeUI::onShow(const BagUnit& unit, const std::optional<BagUnit>& before) {
    rtname->setString(richLang(textRenewed, Item::colorName(unit.itemTId, Item::getItemName(unit.itemTId))));
    icon->setIcon(unit.itemTId);
    icon->setStep(unit.strength > 0 ? "+" + std::to_string(unit.strength) : "", "step");
    power->setString(unit.power);
    // Without an earlier piece there is nothing to compare, so the rise is hidden and its text
    // emptied. Otherwise 5200 after 5000 shows 200.
    rise->setVisible(before.has_value());
    deltapower->setString(before ? std::to_string(unit.power - before->power) : "");
    setCountdown(*txtcountdown, secondsShown, [this](int left) {
        txtcountdown->setString(lang(textClosesIn, left));
        // Closes the window just as the button does, if the player doesn't tap it in time.
        if (left == 0) closeUI();
    });
}

void MeltingAttrUI::onShow(int level) {
    struct Property : Bound {
        Child<Label> propertytxt{this, "propertytxt"};
    };
    const SmeltRow* row = conf::smelt().find(level);
    // A level without a row gives an empty list instead of an error.
    fill(*properties, row ? row->attrib : EquipAttribs(), [](Property& line, const EquipAttrib& bonus, int) {
        line.propertytxt->setString(Tip::attributeName(bonus.type) + " +" + std::to_string(bonus.value));
    });
}

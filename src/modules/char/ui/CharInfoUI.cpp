/*
 * Fills the character window's page with the player's own figure, power, attributes and worn
 * equipment. build() wires the buttons and wraps the power label once, and onShow() draws
 * everything and then subscribes, so that each later event redraws just the part it concerns.
 * Attributes pass through seenByOthers(), because the shared views take the same data as for
 * another player. The figure belongs to the window, not to this page, and is reached through
 * CharUI::previewBeside().
 */
#include "modules/char/ui/CharInfoUI.h"

#include "core/dialogs/InfoTipsUI.h"
#include "modules/achieve/Achieve.h"
#include "modules/char/ui/CharUI.h"
#include "modules/equipSuite/EquipSuite.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/Tips.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/strong/Strong.h"

void CharInfoUI::build() {
    constexpr int textHelpTitle = 81001, textHelp = 81002;
    fight_ = createFightEffect(*fight, {.center = true, .fire = false});
    worn_.build(*bottom, [](const BagUnit& piece) {
        // Pieces shown here come from the EQUIP bag, see showEquip(), so the tip is opened for
        // that bag and as worn.
        Item::showEquipTip({.unit = piece, .bagType = BagType::EQUIP, .isWear = true});
    });
    detail->onClick = [this] { showHelp(lang(textHelpTitle), lang(textHelp), detail.get()); };
    suitadd->onClick = [] { EquipSuiteInterface::openEquipSuiteUI(EquipSuiteType::color); };
    achieve->onClick = [] { uiManager().openUI(Screen::AchieveWindowUI); };
    stronger->onClick = [] { Strong::openStrongUI(); };
}

void CharInfoUI::onShow() {
    constexpr int afterTheCells = 8;
    showPlayer();
    showEquip();
    showButtons();
    runLoadEffect(*right, afterTheCells);
    listen<Event::PlayerDataUpdate>(&CharInfoUI::showPlayer);
    listen<Event::RoleEquipUpdate>(&CharInfoUI::showEquip);
    listen<Event::AchieveDataChange, Event::NotifyNewFuncOpen>(&CharInfoUI::showButtons);
}

void CharInfoUI::showPlayer() {
    OtherPlayerData self = seenByOthers(master().attributes());
    CharUI::previewBeside(*this).refreshFigure();
    worn_.showName(self);
    // An unchanged power isn't written again when some other attribute changes. 0 is written each
    // time, even if the current value is 0 already.
    if (fight_.getCurValue() != self.fight || self.fight == 0) fight_.setString(self.fight);
    showBaseAtt(*baseatt, self);
    showSpecialAtt(*specialatt, self);
    showOtherAtt(*otheratt, self);
}

void CharInfoUI::showEquip() {
    std::vector<BagUnit> worn;
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::EQUIP)) worn.push_back(unit);
    worn_.showEquip(worn, true);
}

void CharInfoUI::showButtons() {
    commonUI().setRedDot(*achieve, AchieveInterface::checkRedDot());
    stronger->setVisible(FuncOpen::checkSysFuncOpen(STRONGER));
}

/*
 * Shows the player's own character: figure, attributes, equipment, colour suite and ring. The
 * sheet does the drawing that isn't special to the player, and this panel feeds it from the
 * player's data and the bag. onShow() draws everything once, starts the animations and then
 * listens, so that later changes to data or equipment redraw just their own part.
 */
#include "modules/unused/charWindows/ui/CharInfoUI.h"

#include "core/Kept.h"
#include "core/base/Shader.h"
#include "core/dialogs/InfoTipsUI.h"
#include "modules/equipSuite/EquipSuite.h"
#include "modules/item/Tips.h"
#include "modules/marry/Marry.h"
#include "modules/marry/yinyuan/YinyuanInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"

namespace Summary {

static constexpr int colorOfNoSuite = 2;

void CharInfoUI::build() {
    constexpr int textHelpTitle = 81001, textHelp = 81002;
    sheet_.build(*this, [](const BagUnit& unit, ItemGrid&) {
        Item::showEquipTip({.unit = unit, .bagType = BagType::EQUIP, .isWear = true});
    });
    marry->onClick = [] { Marry::openMarryMainUI(); };
    showsuite->onClick = [] { EquipSuiteInterface::openEquipSuiteUI(EquipSuiteType::color); };
    help->onClick = [this] {
        uiManager().openUI(Screen::InfoTipsUI,
                           {.title = lang(textHelpTitle), .text = lang(textHelp), .anchor = help.get()});
    };
    // The ring's state is read at the tap and not in build(), so a ring gained later opens the
    // screen.
    ring->onTap = [] {
        if (kept<YinyuanInfo>().getRingIsOpen()) uiManager().openUI(Screen::YinyuanRingUI);
        else refuse("拥有戒指后开启功能");
    };
}

void CharInfoUI::onShow() {
    onPlayerDataUpdate();
    showEquip();
    showRing();
    sheet_.showFigureAction();
    sheet_.showEquipAction();
    listen<Event::PlayerDataUpdate>(&CharInfoUI::onPlayerDataUpdate);
    listen<Event::BagDataIni, Event::RoleEquipUpdate>(&CharInfoUI::showEquip);
}

// The player's attributes are turned into the form used for other players, the only one that
// CharSheet::showInfo() takes.
void CharInfoUI::onPlayerDataUpdate() { sheet_.showInfo(seenByOthers(master().attributes())); }

void CharInfoUI::showEquip() {
    std::vector<BagUnit> worn;
    for (const auto& [pos, unit] : Bag::getBagByType(BagType::EQUIP)) worn.push_back(unit);
    sheet_.showEquip(worn, true);
    const SuiteColorRow* suite = EquipSuiteInterface::getEquipColorCfg(EquipSuiteInterface::countWornColors());
    // Without a matching suite the fallback picture is used. A suite needs at least one condition,
    // as its first one names the colour.
    int color = suite ? suite->cond_list[0].needcolor : colorOfNoSuite;
    suiteImage->setTexture("ui/icon/equipSuite/" + std::to_string(color) + ".png");
}

void CharInfoUI::showRing() {
    const YinyuanInfo& bond = kept<YinyuanInfo>();
    int itemTId = bond.getRingData()._ring_tid, level = bond.getRingLv();
    // There are three cases: a closed ring leaves the cell empty, an open one at level 0 is grey
    // with the buy mark, and one at level 3 is in colour with "+3".
    bool isForSale = bond.getRingIsOpen() && level == 0;
    // Cleared first, because the icon and the step below are set only in some cases and old ones
    // would stay.
    ring->clearGrid();
    if (bond.getRingIsOpen()) ring->setIcon(itemTId);
    if (level > 0) ring->setStep("+" + std::to_string(level), "step");
    if (isForSale) ring->shader(Shader::SHADER_TYPE_GRAY);
    else ring->shader();
    ring->setBuy(isForSale);
}

}

/*
 * Fills the bubble once from row 1 of the first-payment table, then runs each showing on two
 * timers: one places the bubble at the icon after half a second, the other closes the window. The
 * placing relies on the anchor that build sets.
 */
#include "modules/firstCharge/ui/GuideFirstRechargeUI.h"

#include "core/ui/EffectManager.h"
#include "core/ui/FightNumber.h"
#include "core/ui/FitModel.h"
#include "core/ui/Helpers.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/firstCharge/FirstCharge.h"
#include "qkgame/WorldNeeds.h"

static constexpr int GUIDE_RECHARGE_TIME = 10;
static constexpr double secondsUntilIconsAreOut = 0.5;

void GuideFirstRechargeUI::build() {
    isClickThrough = true;
    // placeAtIcon moves this corner of the panel, so its offsets hold only for this anchor.
    panel->setAnchorPointInplace(1, 1);
    showcase->touchEnabled = false;
    for (const ChargeAward& award : conf::first_pay_data().at(1).award) {
        if (award.best == ChargeAward::swordsPlace) showSword(award);
    }
    closeBtn->onClick = [this] { closeUI(); };
    onTap(*contentCon, [this] {
        closeUI();
        FirstCharge::openFirstChargeUI();
    });
}

void GuideFirstRechargeUI::showSword(const ChargeAward& sword) {
    EffectCallbacks callbacks{.onLoaded = [this](EffectAnimation& model) { fitInto(*showcase, model); }};
    showcase->add(EffectManager::createEffectById("model", sword.item_resId, ResourceLoader::PRIORITY_UI, callbacks))
        ->playAnimation(Loop::yes);
    createFightEffect(*fightTxt, {.scale = 0.7f}).setString(sword.fight);
}

void GuideFirstRechargeUI::onShow() {
    panel->setVisible(false);
    BattleUIInterface::showRightBtns();
    after(secondsUntilIconsAreOut, [this] { placeAtIcon(); });
    after(GUIDE_RECHARGE_TIME, [this] { closeUI(); });  // dialogs don't stop this time, as the story goes on meanwhile
}

// In the second chapter there are more icons, so the bubble is further left.
void GuideFirstRechargeUI::placeAtIcon() {
    // Comes before the search for the icon, so without an icon the bubble still appears, where it
    // already stands.
    panel->setVisible(true);
    Control* icon = BattleUIInterface::getFirstRechargeIcon();
    if (!icon) return;
    bool hangsLeft = worldNeeds().taskChapter() == 2;
    Vec2 corner = convertToNodeSpace(icon->convertToWorldSpace({0, 0})) + Vec2{hangsLeft ? 40.0f : 270.0f, 0};
    // Keeps the corner within the window: an icon at x 300 gives 570, which becomes 500 in a
    // window 500 wide.
    corner.x = std::min(corner.x, getContentSize().width);
    panel->setPosition(corner);
    float belowIcon = contentCon->convertToNodeSpace(icon->convertToWorldSpace(icon->centerInner())).x;
    // Keeps the arrow 24 away from both ends: with a content 200 wide, it stays between 24 and
    // 176.
    arrow->setPositionX(std::clamp(belowIcon, 24.0f, contentCon->getContentSize().width - 24));
}

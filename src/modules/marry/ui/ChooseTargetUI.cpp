/*
 * Runs the page where the player picks a partner and both of them get a ring before the wedding
 * step. build() sets the fixed texts and click handlers; onShow() refreshes the rings and ties its
 * listeners and timer to shown. MarryTargetListUI hands the chosen partner to updateTargetInfo(),
 * which fills target_ and targetHasRing_. goOn() reads both before it switches the window to the
 * wedding page.
 */
#include "modules/marry/ui/ChooseTargetUI.h"

#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/marry/Marry.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/marry/yinyuan/YinyuanInfo.h"
#include "modules/master/Bag.h"
#include "modules/shop/Shop.h"
#include "platform/base/Change.h"

static constexpr int textMe = 100332, textNobodyYet = 100333, textConditions = 100334, textNext = 100335;
static constexpr int textGiveRing = 50140001, textAskToGive = 50140008;
static constexpr int textBuyRing = 120318, textNoOwnRing = 100336, textTargetHasNoRing = 100338;

static bool ownsRing() { return yinyuanInfo().getRingLv() > 0; }

// The player wears his own ring. A ring in his bag is for somebody else.
static bool hasSpareRing() { return Bag::getCntByItemTId(MarryDefine::MARRY_NO_WEDDING_RING_ID) > 0; }

// The grid and the buy button exclude each other. The grid is cleared first because without a ring
// nothing else is drawn into it.
static void showRingSlot(ItemGrid& cell, Button& buy, bool isOwned) {
    cell.clearGrid();
    if (isOwned) cell.show(Award{MarryDefine::MARRY_NO_WEDDING_RING_ID, 1});
    buy.setVisible(!isOwned);
}

void ChooseTargetUI::build() {
    using namespace MarryDefine;
    ownName->setString(lang(textMe));
    targetName->setString(lang(textNobodyYet));
    targetHead->setVisible(false);
    condition->setString(lang(textConditions, MARRY_LEVEL_CONDITION(), MARRY_FOVAR_CONDITION()));
    next->setString(lang(textNext));
    buyOwn->setString(lang(textBuyRing));
    for (Button* button : {add.get(), buyOwn.get(), buyForTarget.get()}) button->adjustTouchBox(20);

    add->onClick = [] { uiManager().openUI(Screen::MarryTargetListUI); };
    buyOwn->onClick = [] { Shop::quickBuy(MARRY_NO_WEDDING_RING_ID, 1); };
    buyForTarget->onClick = [this] {
        if (hasSpareRing()) askToGiveRing();
        else Shop::quickBuy({.itemTId = MARRY_NO_WEDDING_RING_ID, .isRing = true});
    };
    next->onClick = [this] { goOn(); };
}

void ChooseTargetUI::onShow() {
    showOwnHead(*ownHead);
    updateSelfRing();
    buyForTarget->setVisible(false);
    eventBus().listen<Event::BuyMarryRingSucc>(shown, [this](const auto&) { updateSelfRing(); });
    // A ring bought for the partner is given at once, without the question that askToGiveRing()
    // puts for one from the bag.
    eventBus().listen<Event::BuyMarryRingForOther>(shown, [this](const auto&) { giveRingToTarget(); });
    refreshRingButton();
    eventBus().listen<Event::BagRefresh>(shown, [this](const auto&) { refreshRingButton(); });
    constexpr double secondsBetweenRequests = 5;
    // Repeats the request only while the partner's ring is missing. Before a partner is chosen,
    // askForTarget() sends nothing.
    timers().every(shown, secondsBetweenRequests, [this] {
        if (!targetHasRing_) askForTarget();
    });
}

void ChooseTargetUI::refreshRingButton() { buyForTarget->setString(lang(hasSpareRing() ? textGiveRing : textBuyRing)); }

void ChooseTargetUI::updateSelfRing() { showRingSlot(*ownRing, *buyOwn, ownsRing()); }

void ChooseTargetUI::updateTargetInfo(const MarryPartner& target, bool hasRing) {
    target_ = target;
    showPartnerHead(*targetHead, target.avatar);
    targetHead->setVisible(true);
    plus->setVisible(false);
    targetName->setString(Common::stripServerName(target.name));
    udpateTargetRing(hasRing);
}

// Asks whether the partner has a ring. One may have been bought since the last answer.
void ChooseTargetUI::askForTarget() const {
    if (target_.id != PlayerId::None) network().sendMsg(CS_MARRY_ENGAGE{target_.id});
}

void ChooseTargetUI::udpateTargetRing(bool hasRing) {
    if (changeTo(targetHasRing_, hasRing) && hasRing) uiManager().closeUI(Screen::ShopQuickBuyUI);
    // Drawn even if the flag didn't change, as onShow() hides the button and a new partner may
    // have the same ring state as the last one.
    showRingSlot(*targetRing, *buyForTarget, hasRing);
}

void ChooseTargetUI::askToGiveRing() {
    if (sayIfOffline()) return;
    // The offer makes sense only while the ring is still in the bag, so hasSpareRing is what
    // validWhileSame watches.
    showTips(shown, {.text = richLang(textAskToGive, Common::stripServerName(target_.name)),
                     .validWhileSame = hasSpareRing,
                     .confirm = [this] { giveRingToTarget(); }});
}

void ChooseTargetUI::giveRingToTarget() const {
    if (target_.id != PlayerId::None) network().sendMsg(CS_BUY_RING{target_.id, 1});
}

void ChooseTargetUI::goOn() {
    if (!ownsRing()) return refuse(textNoOwnRing);
    // Must come before the partner's ring check: targetHasRing_ starts as false, so a player
    // without a partner would otherwise be told that the partner has no ring.
    if (target_.id == PlayerId::None) return refuse(textNoTarget);
    if (!targetHasRing_) return refuse(textTargetHasNoRing);
    window.updateSelect("wedding");
}

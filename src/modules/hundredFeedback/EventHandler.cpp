/*
 * Runs the client's side of the rebate: it keeps what the server reports in rebate(), announces
 * the offer, and opens its screens. Packets update rebate() first, and then an open
 * HundredFeedbackUI is told to show the change. HundredFeedbackAnnounced is shared by the two
 * packets that can announce the offer, so that the second doesn't repeat the first. The Feature at
 * the end registers the handlers, the screens, the button and the ways that lead to the offer.
 */
#include "config/AwardRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/hundredFeedback/ui/HundredFeedbackUI.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/shop/Advertisement.h"
#include "protocol/HundredFeedbackProtocol.h"
#include "protocol/PlayerProtocol.h"

Awards HundredFeedbackInfo::pack() { return conf::awardsOf(conf::systemParam(HundredFeedback::paramPack)); }

// The title's id is a parameter of the item that comes first in the pack, so the order of the
// awards in the config matters. 0 if the pack is empty or the item is unknown.
int HundredFeedbackInfo::titleId() {
    Awards all = pack();
    const ItemRow* item = all.empty() ? nullptr : conf::item_data().find(all.front().itemTId);
    return item ? item->effect_param1 : 0;
}

// Also false before the first packet, while buyStatic is still -1.
bool HundredFeedback::isBought() { return rebate().buyStatic == SC_HUNDRED_FEEDBACK_INFO::bought; }
bool HundredFeedback::getIsOver() { return rebate().isOver; }
void HundredFeedback::openHundredFeedbackUI() { uiManager().openUI(Screen::HundredFeedbackUI); }

bool HundredFeedback::showHundredFeedbackUI() {
    constexpr int textOver = 71409;
    // A closed function alone doesn't mean that the offer is over, as it may not have begun. Only
    // with a start time has there been an offer that ended.
    auto isOver = [] { return !FuncOpen::checkSysFuncOpen(HUNDREDFEEDBACK) && rebate().startTime > 0; };
    Gate gate = Gate().when(std::not_fn(isOver), textOver).func(HUNDREDFEEDBACK).entry(ENTRY_HUNDRED_FEEDBACK);
    return gate.checkOrSay() && uiManager().openUI(Screen::HundredFeedbackUI);
}

// ---- the announcement

static void flyButton() {
    if (!BattleUIInterface::isBattleUIReady() || !FuncOpen::checkSysFuncOpen(HUNDREDFEEDBACK)) return;
    Control* button = BattleUIInterface::getButton(FUNCBTNDEFINE::HUNDREDFEEDBACK);
    // If the button is already on the screen, there is nothing to announce.
    if (!button || button->isVisible()) return;
    eventBus().dispatch(Event::OpenFuncNotify{*FuncOpenDefine::btnInfo(FUNCBTNDEFINE::HUNDREDFEEDBACK), 0, true});
}

static void onSCHundredFeedbackOpen(const SC_HUNDRED_FEEDBACK_OPEN&) {
    // Set before the info packet that the server sends right after this one, which would otherwise
    // announce the offer again.
    kept<HundredFeedbackAnnounced>().done = true;
    flyButton();
    uiManager().openUI(Screen::HundredFeedbackEnterUI);
}

static void onSCHundredFeedbackInfo(const SC_HUNDRED_FEEDBACK_INFO& packet) {
    rebate().startTime = packet.startTime;
    rebate().buyStatic = packet.buyStatic;
    rebate().isOver = packet.isOver == 1;
    if (auto* screen = uiManager().opened<HundredFeedbackUI>()) screen->showState();
    // Without a start time there is no offer yet. While the battle UI isn't ready, the
    // announcement isn't marked as done either, so a later packet can still make it.
    if (packet.startTime <= 0 || !BattleUIInterface::isBattleUIReady()) return;
    if (!kept<HundredFeedbackAnnounced>().done) {
        kept<HundredFeedbackAnnounced>().done = true;
        flyButton();
    }
}

static void onSCGetHundredFeedbackAward(const SC_GET_HUNDRED_FEEDBACK_AWARD& answer) {
    bool isBought = answer.result == Granted::yes;
    // The purchase is noted even if the screen has been closed meanwhile. A refusal leaves the
    // state as it was.
    if (isBought) rebate().buyStatic = SC_HUNDRED_FEEDBACK_INFO::bought;
    auto* screen = uiManager().opened<HundredFeedbackUI>();
    if (!screen) return;
    if (isBought) screen->celebrate();
    else screen->showState();  // the player can still buy the pack
}

static const Feature hundredFeedback("hundredFeedback", [](Client& client) {
    client.on(onSCHundredFeedbackOpen);
    client.on(onSCHundredFeedbackInfo);
    client.on(onSCGetHundredFeedbackAward);
    client.uiManager.add<HundredFeedbackUI>(Screen::HundredFeedbackUI, {});
    client.uiManager.add<HundredFeedbackEnterUI>(Screen::HundredFeedbackEnterUI,
                                                 {.isAnchored = true, .isCard = true, .isPlayAudio = false});
    hud().addSlidingScreen(Screen::HundredFeedbackEnterUI, {580, 0});
    popUps().add(Screen::HundredFeedbackEnterUI, Turn::card);
    hud().addButton(FUNCBTNDEFINE::HUNDREDFEEDBACK, {.open = HundredFeedback::showHundredFeedbackUI});
    gainWays().add(141, [](int) { return HundredFeedback::showHundredFeedbackUI(); });
    // The shop stops recommending the pack once it is bought.
    Advertisement::add(1, [](int) { return !HundredFeedback::isBought(); });
});

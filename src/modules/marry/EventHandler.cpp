/*
 * Receives the marriage messages and events on the client and passes them to the stored data and
 * the open windows. A talk with the NPC opens the entry window; the answers of the server then
 * refresh the choice of a partner, report how a proposal went, or open the dialog for a proposal
 * from someone else. The marriage itself becomes known only through onSCMateInfo, which sets the
 * id that Marry::hasMate reads. The Feature at the end connects the handlers and registers the
 * four windows.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/dress/Dress.h"
#include "modules/marry/Marry.h"
#include "modules/marry/MarryInfo.h"
#include "modules/marry/ui/MarryEntryUI.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/marry/ui/MarryTargetListUI.h"
#include "modules/marry/ui/ProposeUI.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/shop/Shop.h"
#include "modules/title/Title.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"

static constexpr int textOpensAtLevel = 71024;
static constexpr int textProposalSent = 100329, textProposalAgreed = 100330, textProposalRefused = 100331;

bool Marry::hasMate() { return master().attributes().mateRoleId != PlayerId::None; }

static bool hasMarriageLevel() { return master().attributes().level >= MarryDefine::MARRY_LEVEL_CONDITION(); }

bool Marry::hasMarriageLevelOrSay() {
    if (!hasMarriageLevel()) refuse(textOpensAtLevel, MarryDefine::MARRY_LEVEL_CONDITION());
    return hasMarriageLevel();
}

static void onNpcClickShow(const Event::NPCClicked& talk) {
    if (talk.npcId != MarryDefine::MARRY_NPC) return;
    // With a finished quest at this NPC the entry window stays closed, and the level isn't
    // mentioned either.
    bool speaksOfAQuest = worldNeeds().npcStatus(talk.npcId) == NPC_STATUS_FINISH;  // quests have their own dialog
    if (speaksOfAQuest || !Marry::hasMarriageLevelOrSay()) return;
    if (uiManager().isUIOpened(Screen::MiniMapUI)) uiManager().closeUI(Screen::MiniMapUI);
    uiManager().openUI(Screen::MarryEntryUI);
}

// ---- choosing a partner

static void onSCMarryEngage(const SC_MARRY_ENGAGE& target) {
    // Stored first, because the list gets no data with the call and has to find it in MarryInfo.
    MarryInfo::getInfo().updateTargetListInfo(target);
    if (auto* list = uiManager().opened<MarryTargetListUI>()) list->recieveListInfo();

    auto* window = uiManager().opened<MarryMainUI>();
    // The answer may concern another player than the one now shown as the target, and a ring level
    // of 0 means there is no ring to show.
    if (window && window->target.getTarget().id == target.roleId && target.ringLv > 0) {
        window->target.udpateTargetRing(true);
    }
}

static void onSCBuyRing(const SC_BUY_RING&) {
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    if (auto* window = uiManager().opened<MarryMainUI>()) window->target.udpateTargetRing(true);
}

// ---- the proposal

static void sayReply(ProposalReply code) {
    constexpr int textIsOffline = 100319;  // the other replies' texts follow it
    // The texts are found by counting from the first reply: offline gives 100319, the reply after
    // it 100320. The enumerators from offline to expired must therefore keep the order of the
    // texts. A code outside this range says nothing.
    const int number = int(code) - int(ProposalReply::offline);
    if (code >= ProposalReply::offline && code <= ProposalReply::expired) refuse(textIsOffline + number);
}

static void onSCProposeSelf(const SC_PROPOSE_SELF& answer) {
    if (answer.code == ProposalReply::ok) {
        say(textProposalSent);
        return eventBus().dispatch(Event::MarryProposalSent{});
    }
    sayReply(answer.code);
    // Sent for any code but ok, even one without a text, so that listeners learn of the failure in
    // any case.
    eventBus().dispatch(Event::MarryProposalFailed{});
}

static void onSCProposeTarget(const SC_PROPOSE_TARGET& proposal) {
    // Counted from the arrival of the message, not from the opening of the dialog, which a fight
    // can delay. The dialog can then show the time that is really left.
    MarryInfo::getInfo().proposalEnds = gameClock().getServerTime() + secondsForProposal;
    uiManager().openUI(Screen::ProposeUI, proposal);
}

static void onSCReplySelf(const SC_REPLY_SELF& answer) { sayReply(answer.code); }

static void onSCReplyTarget(const SC_REPLY_TARGET& answer) {
    // The answer to the suitor, except for withdrawn, which goes to the player who was asked. Only
    // refused and the default case reach the failure event below; the others return.
    switch (answer.code) {
    case ProposalReply::ok: say(textProposalAgreed); return eventBus().dispatch(Event::MarryRequestCallBackRefresh{0});
    case ProposalReply::withdrawn: return uiManager().closeUI(Screen::ProposeUI);
    case ProposalReply::showResult:
        if (auto* window = uiManager().opened<MarryMainUI>()) window->updateSelect("result");
        return;
    case ProposalReply::refused: say(textProposalRefused); break;
    default: sayReply(answer.code);
    }
    eventBus().dispatch(Event::MarryProposalFailed{});
}

static void onSCMateInfo(const SC_MATE_INFO& mate) {
    // Must come before the calls of hasMate below, which read this field. After a divorce the id
    // is None, and the open window closes.
    master().attributes().mateRoleId = mate.roleId;
    master().state().mateAvatar = mate.avatar;
    if (auto* window = uiManager().opened<MarryMainUI>()) {
        // the answer to the proposal may have been lost with the connection
        if (Marry::hasMate()) window->updateSelect("result");
        else window->closeUI();
    }
    sceneProxy().playerUpdateTitle();
    eventBus().dispatch(Event::MateChange{});
}

// ---- the title and costume of the wedding

static void closeForTitle(const Event::TitleGranted& granted) {
    // The window makes room for the presentation of title and costume. When that is closed,
    // showCouple opens it again at the result.
    if (MarryDefine::isMarryTitle(granted.titleId) && uiManager().isUIOpened(Screen::MarryMainUI))
        uiManager().closeUI(Screen::MarryMainUI);
}

static void showCouple(const Event::DressGetClosed& closed) {
    constexpr int blossomsEffect = 34061;
    // Costumes that come without a wedding title also end here, and must not open the marriage
    // window.
    if (!MarryDefine::isMarryTitle(closed.titleId)) return;
    Marry::openMarryMainUI("result");
    createFlowerEffect(blossomsEffect);
}

static const Feature marry("marry", [](Client& client) {
    client.on(onSCMarryEngage);
    client.on(onSCBuyRing);
    client.on(onSCProposeSelf);
    client.on(onSCProposeTarget);
    client.on(onSCReplySelf);
    client.on(onSCReplyTarget);
    client.on(onSCMateInfo);
    for (const char* unused : {"SC_RING_OTHER_INFO", "SC_MARRY_NOTICE", "SC_MARRY_RING_OTHER_INFO",
                               "SC_MARRY_RING_ACTIVE", "SC_LOVETREE_INFO", "SC_LOVETREE_UP"}) {
        client.network.ignore(unused);
    }
    // The handlers of local events, as opposed to the server's messages above.
    client.hear(onNpcClickShow);
    // After the reconnect, the server sends the proposal again if it is still valid.
    client.hear<Event::Disconnect>([](const Event::Disconnect&) { popUps().withdraw(Screen::ProposeUI.name); });
    client.hear(closeForTitle);
    client.hear(showCouple);

    client.uiManager.add<MarryEntryUI>(Screen::MarryEntryUI, {});
    client.uiManager.add<MarryMainUI>(Screen::MarryMainUI, {}, "target");
    client.uiManager.add<MarryTargetListUI>(Screen::MarryTargetListUI, {.layout = "marry/TargetListSkin"});
    client.uiManager.add<ProposeUI>(Screen::ProposeUI, {.foreground = Foreground::presentation},
                                    {0, FIRST_BOT, 520, "东方月初", 3});
    // The server limits a proposal by the same constant.
    popUps().add(Screen::ProposeUI, {.turn = Turn::news, .max = Foreground::window}, secondsForProposal);
});

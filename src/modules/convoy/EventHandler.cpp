/*
 * Turns the server's escort messages into state, icon bars and windows, and connects escorts with
 * NPCs, buttons, badges and the daily plays. A handler first writes to convoyInfo() or EscortState
 * and then dispatches events, so that listeners find the new values. onSCConvoyStart() begins an
 * escort or a guard's duty and can arrive again for the same one. endConvoy() clears either role
 * after a result or a timeout. The Feature at the end registers the handlers and screens with the
 * client.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/Kept.h"
#include "core/SystemEvents.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Badges.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/convoy/ui/ConvoyIcons.h"
#include "modules/convoy/ui/ConvoyUI.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/item/GainWays.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/DailyPlays.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/title/TitleInfo.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"

// ---- today's escorts

static void tellConvoyNews() {
    // Neither event carries the new figures, so convoyInfo() has to be up to date before this is
    // called.
    eventBus().dispatch(Event::DailyPlayRedUpdate{{ACTIVITY_ID::CONVOY1}});
    eventBus().dispatch(Event::ConvoyNews{});
}

static void onSCConvoyPanel(const SC_CONVOY_PANEL& packet) {
    convoyInfo().initData(packet);
    tellConvoyNews();
}

static void onSCConvoyState(const SC_CONVOY_STATE& packet) {
    convoyInfo().setPreData(packet);
    tellConvoyNews();
}

static void onSCConvoyRefresh(const SC_CONVOY_REFRESH& packet) {
    constexpr int textNoblest = 12989, textNobler = 12988;
    convoyInfo().curConvoyLevel = packet.curConvoyLevel;
    tellConvoyNews();
    const BeautyRow* lady = ConvoyInfo::getRandConfig(packet.curConvoyLevel);
    // The lady one colour below the new one. For colour 1 this asks for colour 0 and gets null, so
    // no message appears.
    const BeautyRow* before = ConvoyInfo::getRandConfig(packet.curConvoyLevel - 1);
    // Only the event counts here. The daily periods, which getAwardMultiple() also includes, don't
    // change the amount in this message.
    int multiple = OperateActivity::bHadDoubleInfo(AreaDefine::CONVOY) ? 2 : 1;
    if (packet.curConvoyLevel == CONVOY_BEST_COLOUR && lady) {
        commonUI().showCenterMsg(lang(textNoblest, lady->yb * multiple), Color::GREEN);
    } else if (before) {
        commonUI().showCenterMsg(lang(textNobler, before->num), Color::GREEN);
    }
}

// ---- during the escort

static void showConvoyBars() {
    // The bars depend on EscortState alone, so its flags must be set before this is called.
    // Outside an escort it shows nothing.
    if (EscortState::inConvoying())
        BattleUIInterface::showIconBar(BattleUIInterface::IconBar::convoy, ConvoyIconsUI::make());
    if (EscortState::inGuarding())
        BattleUIInterface::showIconBar(BattleUIInterface::IconBar::convoyGuard, ConvoyGuardIconsUI::make());
}

static void hideConvoyBars() {
    BattleUIInterface::hideIconBar(BattleUIInterface::IconBar::convoy);
    BattleUIInterface::hideIconBar(BattleUIInterface::IconBar::convoyGuard);
}

static void onSCConvoyStart(const SC_CONVOY_START& packet) {
    // Stores the new end time and compares it with the former one. A first packet ending at 5000
    // finds 0 and is new; the same packet after a reconnect finds 5000 and is a repetition.
    bool isSameEscort = std::exchange(convoyInfo().curConvoyEndTime, packet.endTime) == packet.endTime;
    // Bars from an earlier packet are removed first, so that a repetition builds them anew for the
    // present role.
    hideConvoyBars();
    // The id is the owner's. If it isn't the player's own, he is the guard.
    if (packet.id != master().attributes().playerId) {
        kept<EscortState>().isGuarding = true;
        // On a repetition the guard's automatic fighting goes on, and following isn't started
        // again, as he may have walked away on purpose.
        if (!isSameEscort) {
            onHook().stopOnHook();
            Convoy::followOwner(packet.id);
        }
        showConvoyBars();
        return eventBus().dispatch(Event::MainUIConvoyEffect{true});
    }
    kept<EscortState>().isConvoying = true;
    uiManager().closeUI(Screen::ConvoyWindowUI);
    showConvoyBars();
    eventBus().dispatch(Event::ConvoyStart{});
    // The escort that has just begun changes the day's figures; the answer reaches
    // onSCConvoyPanel(), which stores them.
    network().sendMsg(CS_CONVOY_PANEL{});
    // After a reconnect the hero doesn't set out, as he may be resting in a safe place.
    if (!isSameEscort) Convoy::goToFinishDistination();
}

static void endConvoy() {
    // The role is cleared first, so that whatever reacts to the events below already sees the
    // escort as over. curConvoyEndTime keeps its old value, and stateOfConvoy() therefore checks
    // the role before using it.
    kept<EscortState>() = {};
    Convoy::endGuarding();
    hideConvoyBars();
    eventBus().dispatch(Event::MainUIConvoyEffect{false});
    tellConvoyNews();
}

// A guard who leaves doesn't end the owner's escort: the owner is only told, while the guard's own
// duty ends. Any other result ends it for whoever receives it, except for ConvoyRole::nobody,
// which is ignored.
static void onSCConvoyResult(const SC_CONVOY_RESULT& packet) {
    constexpr int textGuardHasLeft = 12904, textOwnerIsGone = 12905;
    if (packet.who == ConvoyRole::nobody) return;
    bool isOwner = packet.who == ConvoyRole::owner;
    if (packet.result == ConvoyEnding::guardLeft) {
        say(isOwner ? textGuardHasLeft : textOwnerIsGone);
        if (!isOwner) endConvoy();
        return;
    }
    endConvoy();
    sceneProxy().playerRockerStand();
    // Players in other roles get no result window.
    if (isOwner || packet.who == ConvoyRole::guard) uiManager().openUI(Screen::ConvoyResultUI, packet);
    // ConvoyStart is dispatched just for the owner, and so is its counterpart.
    if (isOwner) eventBus().dispatch(Event::ConvoyEnd{});
}

static void onSCConvoyGuardSkill(const SC_CONVOY_GUARD_SKILL& packet) {
    auto* bar = dynamic_cast<ConvoyIconsUI*>(BattleUIInterface::getIconBar(BattleUIInterface::IconBar::convoy));
    // The bar is null if it isn't shown or is of another type; the number is then dropped.
    if (bar) bar->updateBlessStatus(packet.useTimes);
}

// ---- guards and robbers

static void onSCConvoyGuardTimeout(const SC_CONVOY_GUARD_TIMEOUT&) {
    constexpr int textTimeIsUp = 50116001;
    // The duty ends before the notice opens, so the guard is free while he reads it.
    endConvoy();
    showTipsOnlyConfirm(lang(textTimeIsUp), lang(texts::confirm));
}

static void onSCConvoyAck(const SC_CONVOY_ACK& packet) {
    constexpr int textComes = 50116002;
    commonUI().showCenterMsg(richLang(textComes, packet.name), Color::GREEN);
}

static void onSCConvoyRobInfo(const SC_CONVOY_ROB_INFO& packet) {
    constexpr int textRobbed = 12976;
    showTipsOnlyConfirm(richLang(textRobbed, packet.ownerName, packet.exp, packet.gold, packet.timesLeft),
                        lang(texts::hint));
}

static void onSCConvoyFlyFail(const SC_CONVOY_FLY_FAIL& packet) {
    onHook().stopOnHook();
    // Only these two kinds lead to a walk. With any other, the message does no more than stop the
    // automatic fighting.
    if (packet.kind != 1 && packet.kind != 2) return;
    sceneProxy().playerMoveTo(packet.mapId, {float(packet.x), float(packet.y)}, {.fly = false});
    // Following starts again even if the guard had given it up. Its regular check does nothing
    // while the hero is on his way, so the walk to the given place isn't cut short.
    Convoy::followOwner();
}

// ---- how players get there

static void onConvoyNpcClicked(const Event::NPCClicked& talk) {
    constexpr int textGuarding = 44003, textTooLow = 12970;
    if (talk.npcId == ConvoyDefine::FinishNPCID && EscortState::inConvoying()) network().sendMsg(CS_CONVOY_COMPLETE{});
    // A click on the NPC at the end stops here too, after its message has been sent. A closed
    // entry gives no explanation.
    if (talk.npcId != ConvoyDefine::AcceptNPCID || master().isClosedEntry(ENTRY_PLAY_CONVOY)) return;
    // The player's present role is named before his level, so someone on an escort never hears
    // that the function is locked.
    if (EscortState::inConvoying()) refuse(texts::notWhileEscorting);
    else if (EscortState::inGuarding()) refuse(textGuarding);
    else if (FuncOpen::checkSysFuncOpen(CONVOY)) Convoy::openUI();
    else refuse(textTooLow, FuncOpen::getSysFuncOpenLv(CONVOY));
}

static bool hasConvoyTitle() { return TitleInfo::getId() == ConvoyDefine::ConvoyTitle; }

// The button disappears once the player wears the title that it leads to.
static void refreshConvoyButton() {
    FuncOpen::notifyFuncStateChange(CONVOYTITLE, !hasConvoyTitle() && FuncOpen::checkSysFuncOpen(CONVOY));
}

static void onConvoyOpens(const Event::OpenCertainFunc& opened) {
    if (opened.functionId != CONVOY) return;
    network().sendMsg(CS_CONVOY_PANEL{});
    refreshConvoyButton();
}

static void onConvoyButton() {
    constexpr int textBusy = 44041;
    // A guard isn't refused here. invite() notices his role when the server has answered, and then
    // opens nothing.
    if (EscortState::inConvoying()) refuse(textBusy);
    else Convoy::invite();
}

// The end time is given only during an escort or guard's duty, because convoyInfo() still holds
// that of the last one afterwards.
static DailyPlayState stateOfConvoy() {
    const ConvoyInfo& info = convoyInfo();
    return {.done = info.preConvoyTimes,
            .total = ConvoyDefine::MaxConvoyTimes,
            .until = EscortState::inConvoyOrGuard() ? ServerTime{info.curConvoyEndTime} : ServerTime{}};
}

static void addConvoyScreens(UIManager& screens) {
    screens.add<ConvoyWindowUI>(Screen::ConvoyWindowUI, {.layout = WindowUI::layout, .isFullScreen = true});
    screens.add<ConvoyEnterPromptUI>(Screen::ConvoyEnterPromptUI, {.layout = "convoy/ConvoyEnterPromptSkin"});
    screens.add<ConvoyResultUI>(Screen::ConvoyResultUI,
                                {.foreground = Foreground::presentation, .layout = "convoy/ConvoyResultSkin"},
                                {.times = 2,
                                 .result = ConvoyEnding::arrived,
                                 .who = ConvoyRole::owner,
                                 .level = 4,
                                 .exp = 186000,
                                 .extraExp = 18600,
                                 .gold = 300});
    popUps().add(Screen::ConvoyResultUI, Turn::award);
}

static const Feature convoy("convoy", [](Client& client) {
    client.on(onSCConvoyPanel);
    client.on(onSCConvoyState);
    client.on(onSCConvoyRefresh);
    client.on(onSCConvoyStart);
    client.on(onSCConvoyResult);
    client.on(onSCConvoyGuardSkill);
    client.on(onSCConvoyGuardTimeout);
    client.on(onSCConvoyAck);
    client.on(onSCConvoyRobInfo);
    client.on(onSCConvoyFlyFail);
    for (const char* unused : {"SC_CONVOY_INVITE", "SC_CONVOY_FRIEND_LIST", "SC_CONVOY_CALL_HELP",
                               "SC_CONVOY_RAND_AWARD", "SC_CONVOY_GUILD_LIST", "SC_CONVOY_REFRESH_BATCH"})
        client.network.ignore(unused);
    client.hear(onConvoyNpcClicked);
    client.hear(onConvoyOpens);
    client.hear<Event::BattleUIConvoyIconUpdate>([](auto&) { refreshConvoyButton(); });
    client.hear<Event::FuncOpenListInited>([](auto&) { refreshConvoyButton(); });
    client.hear<Event::EnterGameEnd>([](auto&) {
        if (!EscortState::inConvoyOrGuard())
            hideConvoyBars();  // the escort may have ended while the connection was lost
        timers().addTimer([] { refreshConvoyButton(); }, 3, 1);
    });
    // When this event comes, the bars are chosen again from the present role, so an escort that
    // began earlier shows its bar too.
    client.hear<Event::BATTLEUI_LOADJ_COMP>([](auto&) { showConvoyBars(); });
    addConvoyScreens(client.uiManager);
    hud().addButton(FUNCBTNDEFINE::CONVOYTITLE, {.open = onConvoyButton});
    // The red dot depends on the escorts left, the open periods and the title, so the badge names
    // an event for the day's figures as well as others for activities and the button.
    badges().add<Event::ConvoyNews, Event::ActivityDataRefresh, Event::BattleUIConvoyIconUpdate>(
        "convoy", [] { return !hasConvoyTitle() && FuncOpen::checkSysFuncOpen(CONVOY) && Convoy::isShowRedDot(); });
    hud().addBadge(FUNCBTNDEFINE::CONVOYTITLE, "convoy");
    // Both daily periods lead to the same check. Without an escort left, neither gives a notice or
    // is advertised.
    activities().add({ACTIVITY_ID::CONVOY1, ACTIVITY_ID::CONVOY2}, {.go = Convoy::openConvoy, .wantsNotice = [] {
        return convoyInfo().leftTimes > 0;
    }, .mayAdvertise = [] { return convoyInfo().leftTimes > 0; }});
    // Registered under the first period's id alone, the one that tellConvoyNews() sends with
    // DailyPlayRedUpdate.
    dailyPlays().add(ACTIVITY_ID::CONVOY1, {.state = stateOfConvoy, .go = Convoy::openConvoy});
    // The argument isn't needed, as each call goes through the same checks; the result tells
    // whether they were passed.
    gainWays().add(78, [](int) { return Convoy::openConvoy(); });
});

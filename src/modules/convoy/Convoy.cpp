/*
 * Checks whether the player may escort a lady or guard someone else's, and brings him to the
 * places where an escort begins and ends. openConvoy() makes the checks and leaves the rest to
 * invite(), which opens the prompt after the server's answer. goToAcceptDistination() travels to
 * the start and opens the window through openUI() on arrival. Both requests for a guard end in
 * askToGuard(). This code only reads convoyInfo() and EscortState; what it decides goes out as
 * messages, and the replies change the state elsewhere.
 */
#include "modules/convoy/Convoy.h"

#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "core/utils/Math.h"
#include "core/utils/SharedTexts.h"
#include "modules/convoy/ConvoyInfo.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/funcOpen/Gate.h"
#include "modules/guild/GuildInfo.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/MainUIEvents.h"
#include "qkgame/Pursuits.h"
#include "qkgame/model/util/MapTypeUtil.h"

bool Convoy::isInOpenTime2() { return PlayHall::isOneOpen(ACTIVITY_ID::CONVOY1, ACTIVITY_ID::CONVOY2); }

int Convoy::getAwardMultiple() {
    return (isInOpenTime2() ? 2 : 1) * (OperateActivity::bHadDoubleInfo(AreaDefine::CONVOY) ? 2 : 1);
}

// The names are consecutive texts: colour 1 is 44037, colour 3 is 44039. A colour outside the
// range gives an empty string.
std::string Convoy::getConvoyName(int colour) {
    constexpr int textOfSimplest = 44037;
    return colour >= 1 && colour <= CONVOY_BEST_COLOUR ? lang(textOfSimplest + colour - 1) : "";
}

bool Convoy::isShowRedDot() { return convoyInfo().leftTimes > 0 && isInOpenTime2(); }

// leftTimes is 0 until the server has sent the day's figures, so the player is refused until then
// too.
bool Convoy::hasOneLeftOrSay() {
    constexpr int textNoneLeft = 12974;
    if (convoyInfo().leftTimes <= 0) refuse(lang(textNoneLeft), Color::RED);
    return convoyInfo().leftTimes > 0;
}

void Convoy::invite() {
    network().sendMsg(CS_CONVOY_PANEL{}, [] {
        // Checked when the answer arrives and not when the request is sent, as an escort may have
        // begun or the window opened in between.
        bool isThereAlready = EscortState::inConvoyOrGuard() || uiManager().isUIOpened(Screen::ConvoyWindowUI);
        if (!isThereAlready) uiManager().openUI(Screen::ConvoyEnterPromptUI);
    });
}

bool Convoy::openConvoy() {
    constexpr int textEscorts = 44044, textGuarding = 44003;
    Gate gate = Gate().entry(ENTRY_PLAY_CONVOY).func(CONVOY);
    gate.when([] { return !EscortState::inConvoying(); }, textEscorts);
    gate.when([] { return !EscortState::inGuarding(); }, textGuarding);
    // The first check that fails ends the chain, so later ones don't add their own refusal. A true
    // result means that the request was sent, not that an escort has begun.
    bool mayGo = gate.checkOrSay() && hasOneLeftOrSay() && !sayIfOffline();
    if (mayGo) invite();
    return mayGo;
}

// If the player has opened a window on the way, this one waits until it closes. He may have left again by then, as he can
// walk with a tap on the map.
void Convoy::openUI() {
    constexpr float nearby = 100;
    auto here = [] { return sceneProxy().getPlayerPosition().value_or(Vec2{}); };
    // The place and map are stored when openUI() is called and compared when the window's turn
    // comes. At a distance of 99 on the same map it still opens; at 100 it doesn't.
    auto open = [here, at = here(), mapId = master().getCurMapId()] {
        bool isThere = mapId == master().getCurMapId() && Math::distance(here(), at) < nearby;
        if (!isThere || EscortState::inConvoyOrGuard()) return;
        if (!uiManager().isUIOpened(Screen::ConvoyWindowUI)) uiManager().openUI(Screen::ConvoyWindowUI);
    };
    popUps().add({.kind = "escort's lady", .turn = Turn::pursuit, .show = open});
}

enum class Travel { onFoot, flying };  // flying: if the player may

// Without a row for the point nothing happens, and arrived is never called. Travel::flying is only
// a wish: if isCanFlyTo() says no, the player walks.
static void goToConvoyPoint(int point, Travel how, Call<void()> arrived) {
    const ConvoyPointRow* there = conf::special_fly_point().find(point);
    if (!there) return;
    Vec2 at{float(there->Xpos), float(there->Ypos)};
    bool flies = how == Travel::flying && sceneProxy().isCanFlyTo(at, there->mapid);
    sceneProxy().playerMoveTo(there->mapid, at, {.fly = flies, .onArrive = std::move(arrived)});
    eventBus().dispatch(Event::MainUIConvoyEffect{true});
}

void Convoy::goToAcceptDistination() {
    if (MapTypeUtil::isInDup()) return refuse(texts::cannotGoFromHere);
    goToConvoyPoint(ConvoyDefine::PointTypeStart, Travel::flying, openUI);
}

// This way is never flown, whatever isCanFlyTo() would allow. Arriving sends the same message as a
// click on the NPC at the end.
void Convoy::goToFinishDistination() {
    auto handOver = [] { network().sendMsg(CS_CONVOY_COMPLETE{}); };
    pursuits().begin({.goOn = [handOver] { goToConvoyPoint(ConvoyDefine::PointTypeEnd, Travel::onFoot, handOver); },
                      .lasts = EscortState::inConvoying});
}

enum class NamesAward { ifPaid, always };

// Tells the player why he can't guard, except when the entry is closed: then it returns silently.
// Nothing is sent to the server before he confirms.
static void askToGuard(const ConvoyCall& call, int question, NamesAward when) {
    constexpr int textBusy = 44041, textTooLow = 27010, textYes = 44042, textNo = 44043;
    if (EscortState::inConvoyOrGuard()) return refuse(lang(textBusy), Color::RED);
    if (master().isClosedEntry(ENTRY_PLAY_CONVOY)) return;
    if (!FuncOpen::checkSysFuncOpen(CONVOY)) return refuse(textTooLow, FuncOpen::getSysFuncOpenLv(CONVOY));
    if (!sceneProxy().mayFlyOrSay(0)) return;  // the player couldn't leave his dungeon
    int awards = convoyInfo().guardAwardsLeft();
    // With NamesAward::ifPaid and no awards left, the question names 0 experience and 0 gold, but
    // he may still guard. Two of two awards used, for example, give awards = 0.
    bool pays = awards > 0 || when == NamesAward::always;
    // The call is copied, since the answer comes after this function has returned. CS_CONVOY_FLY
    // names nobody, so it follows the message that carries the caller's id.
    auto goAndGuard = [call] {
        network().sendMsg(CS_CONVOY_ACK{call.id, call.convoyTimes});
        network().sendMsg(CS_CONVOY_FLY{});
    };
    // The text contains the number of awards left, so the question is valid only while that number
    // and the player's role stay the same.
    showTopTips(
        windowInFront,
        {.text = richLang(question, call.name, awards, pays ? call.exp : 0, pays ? call.gold : 0),
         .validWhileSame = [] { return std::pair(convoyInfo().guardAwardsLeft(), EscortState::inConvoyOrGuard()); },
         .title = lang(texts::hint),
         .confirm = goAndGuard,
         .yes = lang(textYes),
         .no = lang(textNo)});
}

void Convoy::protectConvoyAck(const ConvoyCall& call) {
    constexpr int textNoMate = 44053, question = 44001;
    // A player who is already busy skips the guild check, so that askToGuard() gives him that
    // reason instead.
    if (!EscortState::inConvoyOrGuard() && !guildInfo().getMemberVo(call.id)) {
        return refuse(lang(textNoMate), Color::RED);
    }
    askToGuard(call, question, NamesAward::ifPaid);
}

void Convoy::protectConvoyAck2(const ConvoyCall& call) {
    constexpr int question = 44002;
    askToGuard(call, question, NamesAward::always);
}

/*
 * Connects the client to the mouse hunt: it keeps the server's numbers, shows the rewards and
 * brings the player to the capital. SC_MOUSE_INFO replaces all numbers and SC_MOUSE_UPDATE changes
 * single ones; both then dispatch UpdateCatchMiceInfo, on which the panel redraws. The same
 * numbers decide whether the player is still invited and how long the pursuit of the hunt lasts.
 * The Feature at the end registers the handlers, the corner panel and the activity's entry.
 */
#include "config/ActivityRow.h"
#include "config/ItemDefine.h"
#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Flights.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/battleScene/BattleScene.h"
#include "modules/battleScene/Hud.h"
#include "modules/catchMice/CatchMiceInterface.h"
#include "modules/catchMice/ui/CatchMiceTraceUI.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/task/TaskLogic.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/Pursuits.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/model/vo/MonsterVo.h"

using ACTIVITY_ID::CATCH_MICE1, ACTIVITY_ID::CATCH_MICE2;

static constexpr int textHereAlready = 100107;

static bool isInCapital() { return master().getCurMapId() == BattleDefine::MAP_ID_CAPITAL; }
static int joinLevel() { return conf::activity_all().at(CATCH_MICE1).join_level; }
static bool isLevelHighEnough() { return master().attributes().level >= joinLevel(); }

bool CatchMiceInterface::isCatchMiceActivityOpen() {
    return PlayHall::isOneOpen(CATCH_MICE1, CATCH_MICE2) && isLevelHighEnough();
}

static bool hasCaughtAll() {
    const MiceNumbers& mice = kept<CatchMiceInfo>().numbers;
    // Until the server has answered, all counts and limits are 0, and 0 >= 0 would pass for a
    // finished hunt. A limit above 0 shows that real numbers are there.
    bool isKnown = mice.attackMaxCnt > 0;
    return isKnown && mice.attackCnt >= mice.attackMaxCnt && mice.dieCnt >= mice.dieMaxCnt;
}

bool CatchMiceInterface::isMoreToCatch() { return isCatchMiceActivityOpen() && !hasCaughtAll(); }

static void goToCapital() {
    const SceneRow& capital = conf::scene().at(BattleDefine::MAP_ID_CAPITAL);
    sceneProxy().playerMoveTo(capital.id, {capital.safeposx, capital.safeposy}, {.fly = true});
}

void CatchMiceInterface::gotoCatchMiceMap() {
    // The level is checked first because isCatchMiceActivityOpen also fails on a low level, and
    // the player would then be told that the activity isn't open.
    if (!isLevelHighEnough()) return refuse(texts::opensAtLevel, joinLevel());
    if (!isCatchMiceActivityOpen()) return refuse(texts::activityNotOpen);
    if (!TaskLogic::mayLeaveOrSay(BattleDefine::MAP_ID_CAPITAL)) return;
    BattleUIInterface::choosePanel(CatchMiceDefine::CATCH_MICE_UI_NAME);
    if (!isInCapital()) {
        uiManager().closeWindows();
        // The pursuit holds the trip itself as goOn and lasts while a hit or catch would still be
        // paid. In the capital, below, it is begun without goOn, as there is no way left to go.
        return pursuits().begin({.goOn = goToCapital, .lasts = isMoreToCatch});
    }
    say(textHereAlready);
    pursuits().begin({.lasts = isMoreToCatch});  // quests wait
}

// ---- what comes in

// Requested at each login, so that a player who has caught all his mice isn't invited again.
static void askForNumbers(const Event::EnterGameStart&) { network().sendMsg(CS_MOUSE_INFO{}); }

static void onActivityDataRefresh(const Event::ActivityDataRefresh&) {
    // The event may concern another activity, so the counts are kept while either run of the hunt
    // is open. Assigning {} also restores the default award ids, so the panel has icons before the
    // next numbers come.
    if (PlayHall::isOneOpen(CATCH_MICE1, CATCH_MICE2)) return;
    kept<CatchMiceInfo>() = {};  // the next hunt counts anew
    kept<MiceHint>() = {};
}

static void onSCMouseInfo(const SC_MOUSE_INFO& info) {
    kept<CatchMiceInfo>().numbers = info.numbers;
    eventBus().dispatch(Event::UpdateCatchMiceInfo{});
}

static void onSCMouseUpdate(const SC_MOUSE_UPDATE& update) {
    MiceNumbers& numbers = kept<CatchMiceInfo>().numbers;
    // The list holds just what has changed: after a paid hit the server sends the attack count
    // alone, and the other numbers must stay as they are.
    for (auto [key, value] : update.list) {
        if (key == MOUSE_LEFT) numbers.left = value;
        if (key == MOUSE_ATTACK_COUNT) numbers.attackCnt = value;
        if (key == MOUSE_DIE_COUNT) numbers.dieCnt = value;
    }
    eventBus().dispatch(Event::UpdateCatchMiceInfo{});
}

static void onSCMouseHurtReward(const SC_MOUSE_HURT_REWARD& reward) {
    ActorVo* mouse = sceneProxy().getRoleByRoleId(reward.mouse);
    // The drop is drawn where the mouse stands, so there is nothing to draw if the scene no longer
    // has it.
    if (!mouse) return;
    sceneProxy().addSceneDrop({.position = mouse->getPosition(),
                               .dropType = RenderObjectConsts::DropType::BindGold,
                               .isDropFromMonster = true});
}

static void onSCMouseBoxReward(const SC_MOUSE_BOX_REWARD& reward) {
    ActorVo* box = sceneProxy().getRoleByRoleId(reward.box);
    // This is just the picture of the item flying; the server has already granted the prize, so
    // skipping it in a window loses nothing.
    if (box && !uiManager().isInAWindow()) flyItemToBag(reward.itemTId, 1, sceneProxy().toWindow(box->getPosition()));
}

static const Feature catchMice("catchMice", [](Client& client) {
    client.hear(askForNumbers);
    client.hear(onActivityDataRefresh);
    client.on(onSCMouseInfo);
    client.on(onSCMouseUpdate);
    client.on(onSCMouseHurtReward);
    client.on(onSCMouseBoxReward);
    hud().addCornerPanel<CatchMiceTraceUI>(CatchMiceDefine::CATCH_MICE_UI_NAME, "catchMice/CatchMiceTraceUISkin", [] {
        return CatchMiceInterface::isCatchMiceActivityOpen() && isInCapital();
    });
    // A player in the capital sees the panel instead of a notice. Unknown numbers count as
    // unfinished, so he may be invited before they arrive.
    activities().add({CATCH_MICE1, CATCH_MICE2}, {.go = CatchMiceInterface::gotoCatchMiceMap,
                                                  .wantsNotice = [] { return !isInCapital() && !hasCaughtAll(); }});
});

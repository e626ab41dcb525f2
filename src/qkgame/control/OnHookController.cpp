#include "qkgame/control/OnHookController.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookState.h"
#include "qkgame/define/FightDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace OnHookController {

static constexpr double stepSeconds = 0.2, announceAfter = 0.01, battlefieldDelay = 0.3;
static constexpr int textTapAgain = 6011;

State& state() { return kept<State>(); }

bool getIsAutoBattle() { return state().isRunning; }

bool isWished() {
    bool goesOnAfterLogin = master().state().isAutoBattle;  // a lost connection has stopped it, but not for good
    return (state().isRunning || goesOnAfterLogin) && !state().isUnwished;
}

void noteUnwished() { state().isUnwished = true; }
const HookTargets& getTargetTypeList() { return state().targets; }
int getTargetMonTid() { return state().monsterTid; }

// ---- starting and stopping

static void beginStepping() {
    state().delayedStart.end();
    if (!state().isStepping) {
        state().isStepping = true;
        eventBus().dispatch(Event::BehaviorChange{});
    }
}

static void arm(std::optional<double> delay) {
    if (delay > 0) {
        state().delayedStart.end();
        client().timers.after(state().delayedStart, *delay, beginStepping);
        return;
    }
    beginStepping();
    if (delay == 0) enforceOnHookOnce();
}

void startOnHook(std::optional<double> delay, HookTargets targets, bool setFlag) {
    State& hook = state();
    hook.stoppedOnMap = 0;
    hook.targets = std::move(targets);
    hook.hasJustBegun = true;
    hook.isUnwished = false;
    auto monsters = std::ranges::find(hook.targets, ObjectType::Monster, &HookTarget::kind);
    if (monsters != hook.targets.end()) hook.monsterTid = monsters->configId;
    if (hook.isRunning) return arm(delay);

    hook.isRunning = setFlag;
    client().timers.after(hook.announcement, announceAfter, [] {
        eventBus().dispatch(Event::OnHookStart{});
        eventBus().dispatch(Event::BehaviorChange{});
    });
    arm(delay);
}

void startHookByCondition() {
    using namespace MapTypeUtil;
    HookTarget monsters{ObjectType::Monster}, players{ObjectType::Player}, things{ObjectType::Collect};
    if (isInHuaShan()) startOnHook(0, {monsters, players, things});
    else if (isOnBattlefield() || isInUnionBattleOther()) startOnHook(battlefieldDelay, {monsters, players});
    else startOnHook();
}

void beginFightOfMap(std::optional<double> delay) {
    if (state().stoppedOnMap != master().getCurMapId()) startOnHook(delay);
}

void stopOnHook() {
    State& hook = state();
    hook.isStepping = false;
    hook.delayedStart.end();
    hook.announcement.end();
    if (!hook.isRunning) return;
    hook.isRunning = false;
    if (mainScene().fingerActs()) hook.stoppedOnMap = master().getCurMapId();
    eventBus().dispatch(Event::OnHookEnd{});
    eventBus().dispatch(Event::BehaviorChange{});
}

// A leap from a strong foe's blow goes where he faces, and he hasn't chosen that.
bool wouldLeapOut(Vec2 landing) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map || !getIsAutoBattle() || !MapTypeUtil::isInNormalMap() || master().state().virtualRockerWorking)
        return false;
    return std::ranges::any_of(map->getSceneConfig().exits, [&](const SceneExit& exit) {
        return Math::distance({exit.posx, exit.posy}, landing) <= float((exit.radius + 1) * BattleConsts::GRID_LENGTH);
    });
}

static bool wouldCloseHisWindow(Vec2 hangPoint) {
    constexpr float atTheExit = 100;
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map || !uiManager().isInAWindow() || uiManager().isAway()) return false;
    return std::ranges::any_of(map->getSceneConfig().exits, [&](const SceneExit& exit) {
        return Math::distance({exit.posx, exit.posy}, hangPoint) < atTheExit;
    });
}

bool setsOutFor(Vec2 hangPoint) {
    state().isWalkingToHangPoint = !wouldCloseHisWindow(hangPoint);
    state().hangPoint = hangPoint;
    return state().isWalkingToHangPoint;
}

bool stopsBeforeTheExit() { return state().isWalkingToHangPoint && !setsOutFor(state().hangPoint); }

void enforceOnHookOnce() {
    state().sinceStep = 0;
    state().step();
}

// After those whom he hunted, and wished by him only if it was so before.
static void goOnHunting(std::optional<double> delay) {
    bool wasUnwished = state().isUnwished;
    startOnHook(delay, state().targets);
    state().isUnwished = wasUnwished;
}

static void goOnAfterDeath(std::optional<double> delay) {
    if (MapTypeUtil::isInNormalMap()) goOnHunting(delay);
    else startHookByCondition();
}

// Before the server has told who is there, he would ride off to where others live. In the tower he may have climbed or
// fallen to another layer while he was away, and fights on there.
void goOnAfterLogin(bool isReturn) {
    constexpr double untilAllShow = 2;
    bool hasRisen = state().resumesAfterRelive && master().attributes().hp > 0;  // while he was away
    if (hasRisen) {
        state().resumesAfterRelive = false;
        if (state().fellOnMap == master().getCurMapId() || MapTypeUtil::isInHuaShan()) goOnAfterDeath(untilAllShow);
    }
    if (!std::exchange(master().state().isAutoBattle, false)) return;
    if (isReturn) goOnHunting(untilAllShow);
    else if (MapTypeUtil::isInHuaShan()) startHookByCondition();
}

// ---- what it hears

static bool isActive() { return state().isRunning || state().isStepping; }

static void onFrame(const Event::Frame& frame) {
    if (!state().isStepping) return;
    state().sinceStep += frame.delay;
    if (state().sinceStep >= stepSeconds) enforceOnHookOnce();
}

static void onClickMap(const Event::ClickMap&) {
    if (!isActive()) return;
    double now = client().timers.now();
    if (now < std::exchange(state().secondTapUntil, 0)) return stopOnHook();
    say(textTapAgain);
    state().secondTapUntil = now + BattleConsts::CLICK_MAP_CANCEL_HOOK_TIME;
}

// One death is told more than once; only the first finds auto-fight running.
static void onPlayerDead(const Event::PlayerDead&) {
    if (!getIsAutoBattle()) return;
    state().resumesAfterRelive = true;
    state().fellOnMap = master().getCurMapId();
    stopOnHook();
}

static void onHeroRelive(const Event::HeroRelive&) {
    if (std::exchange(state().resumesAfterRelive, false)) goOnAfterDeath({});
}

static void onDisconnect(const Event::Disconnect&) {
    if (!isActive()) return;
    master().state().isAutoBattle = getIsAutoBattle();
    onHookModel().isDisconnect = true;
    stopOnHook();
}

static void onBackLogin(const Event::BackLogin&) {
    state().resumesAfterRelive = false;
    stopOnHook();
    state().stoppedOnMap = 0;
}

static void onSetOut(const Event::MapChangeBegin&) { state().stoppedOnMap = 0; }

static bool lives(const HookTarget& wanted, const SceneRow& map) {
    if (wanted.kind != ObjectType::Monster || wanted.configId == 0) return true;
    return std::ranges::count(map.monsterpoint, wanted.configId, &ScenePoint::monster) > 0;
}

bool canHuntHere(const HookTargets& targets) {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    return map && std::ranges::any_of(targets, [map](const HookTarget& wanted) { return lives(wanted, *map); });
}

static bool comeBack(const HookTarget& wanted) {
    if (wanted.kind != ObjectType::Monster || wanted.configId == 0) return true;
    return std::ranges::any_of(onHookModel().monsterPointList,
                               [&](const auto& entry) { return entry.second.rawid == wanted.configId; });
}

// What he gathers comes back where it was. Who was only a guest on an open map, as a treasure's keeper is, doesn't.
bool seeksOn() {
    auto isThing = [](const HookTarget& wanted) { return wanted.kind == ObjectType::Collect; };
    if (std::ranges::all_of(state().targets, isThing)) return false;
    if (!MapTypeUtil::isInNormalMap() || std::ranges::any_of(state().targets, comeBack)) return true;
    stopOnHook();
    return false;
}

// Who has travelled away from the beasts that he hunted stays where he has arrived.
static void onMapChangeEnd(const Event::MapChangeEnd&) {
    if (isActive() && MapTypeUtil::isInNormalMap() && !canHuntHere(state().targets)) stopOnHook();
}

void init(Client& client, void (*step)()) {
    state().step = step;
    client.hear(onFrame);
    client.hear(onClickMap);
    client.hear(onPlayerDead);
    client.hear(onHeroRelive);
    client.hear(onDisconnect);
    client.hear(onBackLogin);
    client.hear(onSetOut);
    client.hear(onMapChangeEnd);
}

}

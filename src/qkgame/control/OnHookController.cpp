/*
 * Switches auto-fight on and off and holds the rules about its targets that the step asks for.
 * onFrame() adds up time and calls the step function that init() was given, so init() must come
 * before any start. Two flags steer it: isRunning is what the player sees as auto-fight,
 * isStepping lets steps happen, and each can be true without the other. A start tells the pursuits
 * how to resume, then sets the targets, the flags and the delay. pause() clears both flags but
 * leaves the pursuit in place; stopOnHook() ends that too.
 */
#include "qkgame/control/OnHookController.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/PlayerState.h"
#include "modules/master/SkillBook.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/OnHookState.h"
#include "qkgame/define/FightDefine.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/Attackers.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/ActorOwner.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace OnHookController {

static constexpr double stepSeconds = 0.2, announceAfter = 0.01, battlefieldDelay = 0.3;
static constexpr int textTapAgain = 6011, textStopsGathering = 6013;

State& state() { return kept<State>(); }

bool getIsAutoBattle() { return state().isRunning; }

// Running without stepping: the hero finishes something else first. Stepping without running: a
// start without setFlag.
bool isActive() { return state().isRunning || state().isStepping; }
bool isActing() { return state().isStepping; }
bool fightsPlayers() { return isActing() && contains(state().targets, HookTarget{ObjectType::Player}); }
const HookTargets& getTargetTypeList() { return state().targets; }
int getTargetMonTid() { return state().monsterTid; }

// ---- starting and stopping

static void startSteppingAfter(std::optional<double> delay) {
    if (!std::exchange(state().isStepping, true)) {
        state().sinceStep = -delay.value_or(0);
        eventBus().dispatch(Event::BehaviorChange{});
    }
    // An empty delay isn't equal to 0, so it waits for the normal 0.2 seconds.
    if (delay == 0) enforceOnHookOnce();
}

// Resumes with the same targets, on another map only if they live there. In a dungeon or battle it starts anew with that
// map's targets: the old one may have been destroyed.
static void resumeHunt(int mapId, const HookTargets& targets, bool setFlag) {
    if (!MapTypeUtil::isInOpenWorld()) startHookByCondition();
    else if (mapId == master().getCurMapId() || canHuntHere(targets)) startOnHook({}, targets, setFlag);
}

// Does nothing if auto-fight already runs, so a new start with other targets isn't announced
// again. Without setFlag the start is announced, but isRunning stays false.
static void turnOn(bool setFlag, bool goesOn) {
    State& hook = state();
    if (hook.isRunning) return;
    hook.isRunning = setFlag;
    // The timer belongs to the scope that pause() ends, so a start that is taken back at once
    // isn't announced late.
    client().timers.after(hook.announcement, announceAfter, [goesOn] {
        eventBus().dispatch(Event::OnHookStart{goesOn});
        eventBus().dispatch(Event::BehaviorChange{});
    });
}

static void setTargets(HookTargets targets) {
    State& hook = state();
    hook.targets = std::move(targets);
    // Makes the next step test once whether the target that the player already has is wanted.
    hook.hasJustBegun = true;
    onHookModel().post.reset();
    auto* monsters = findIn(hook.targets, ObjectType::Monster, &HookTarget::kind);
    // Without monsters among the targets the old row stays until the step's search sets a new one.
    if (monsters) hook.monsterTid = monsters->configId;
}

void startOnHook(std::optional<double> delay, HookTargets targets, bool setFlag) {
    // Copies the targets, because they are moved away below, and notes the map of today, because
    // the hero may resume on another one.
    auto again = [=, mapId = master().getCurMapId()] { resumeHunt(mapId, targets, setFlag); };
    bool goesOn = pursuits().hunt(again, setFlag);
    setTargets(std::move(targets));
    turnOn(setFlag, goesOn);
    // Comes last: with a delay of 0 it takes a step at once, which needs the new targets.
    startSteppingAfter(delay);
}

void startHookByCondition() {
    using namespace MapTypeUtil;
    // Something more important is under way, so the wish is only passed on and nothing starts now.
    if (pursuits().comesBeforeAutoFight()) return pursuits().fightAfterwards();
    HookTargets targets{HookTarget{}};
    std::optional<double> delay;
    if (isInHuaShan()) {
        // The step searches the list from the front, so monsters come before players, and players
        // before things.
        targets = {{ObjectType::Monster}, {ObjectType::Player}, {ObjectType::Collect}};
        delay = 0;
    } else if (isOnBattlefield() || isInUnionBattleOther()) {
        targets = {{ObjectType::Monster}, {ObjectType::Player}};
        delay = battlefieldDelay;
    }
    startOnHook(delay, std::move(targets));
}

// Leaves isStepping alone: getIsAutoBattle() becomes true, but no steps begin.
void showAsOn() {
    constexpr bool setFlag = true, goesOn = true;
    turnOn(setFlag, goesOn);
}

void hold() { state().isStepping = false; }

void startUnlessStopped(std::optional<double> delay) {
    if (!pursuits().isResting()) startOnHook(delay);
}

void goOnAlone() {
    constexpr bool setFlag = true;
    if (!getIsAutoBattle()) return;
    // If auto-fight was held, its former targets aren't taken up again; it hunts the default ones.
    resumeHunt(master().getCurMapId(), isActing() ? state().targets : HookTargets{HookTarget{}}, setFlag);
}

void pause() {
    State& hook = state();
    hook.isStepping = false;
    hook.announcement.end();
    // The end is announced only if isRunning was set. A second pause, or the end of mere
    // gathering, sends nothing.
    if (!std::exchange(hook.isRunning, false)) return;
    eventBus().dispatch(Event::OnHookEnd{});
    eventBus().dispatch(Event::BehaviorChange{});
}

void stopOnHook() {
    // Must be asked before pause(), which clears both flags.
    if (isActive()) pursuits().endHunt();
    pause();
}

// During auto-fight a jump goes where the hero happens to look. The player hasn't chosen that: it mustn't end in an
// exit.
bool wouldJumpIntoExit(Vec2 landing) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map || !getIsAutoBattle() || !MapTypeUtil::isInNormalMap() || master().state().virtualRockerWorking)
        return false;
    return std::ranges::any_of(map->getSceneConfig().exits, [&](const SceneExit& exit) {
        // One grid cell is added to the exit's radius: with a radius of 2, a landing up to and
        // including 3 cells away counts as in the exit.
        return Math::distance({exit.posx, exit.posy}, landing) <= float((exit.radius + 1) * BattleConsts::GRID_LENGTH);
    });
}

bool mayWalkTo(Vec2 autoFightSpot) {
    constexpr float atTheExit = 100;
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    // Exits matter only while a window is open and the player isn't away.
    if (!map || !uiManager().isInAWindow() || uiManager().isAway()) return true;
    return std::ranges::none_of(map->getSceneConfig().exits, [&](const SceneExit& exit) {
        return Math::distance({exit.posx, exit.posy}, autoFightSpot) < atTheExit;
    });
}

// Auto-fight's orders aren't the player's own, even if they begin within his tap.
void enforceOnHookOnce() {
    if (!isActing()) return;
    // Reset before the step, also when the step was called for out of turn: the next regular one
    // follows a full 0.2 seconds later.
    state().sinceStep = 0;
    UserAction::ByItself autoFight;
    state().step();
}

// ---- events

static void onFrame(const Event::Frame& frame) {
    state().sinceStep += frame.delay;
    // Time beyond the limit is dropped, not carried over: after a frame that brings the sum to
    // 0.5, one step is taken, not two.
    if (state().sinceStep >= stepSeconds) enforceOnHookOnce();
}

static void onClickMap(const Event::ClickMap&) {
    if (!isActive()) return;
    double now = client().timers.now();
    // The exchange uses up the deadline. A tap that comes too late therefore counts as a first tap
    // again and opens a new period.
    if (now < std::exchange(state().secondTapUntil, 0)) return stopOnHook();
    say(getIsAutoBattle() ? textTapAgain : textStopsGathering);
    state().secondTapUntil = now + BattleConsts::CLICK_MAP_CANCEL_HOOK_TIME;
}

// A pause, not a stop: the pursuit isn't ended.
static void onPlayerDead(const Event::PlayerDead&) { pause(); }

static void onDisconnect(const Event::Disconnect&) {
    onHookModel().isDisconnect = true;
    pause();
}

static void onBackLogin(const Event::BackLogin&) { pause(); }

// Looks at the map's monster points whatever the kind of the target. Row 0 is content with any
// point.
static bool lives(const HookTarget& wanted, const SceneRow& map) {
    if (wanted.configId == 0) return !map.monsterpoint.empty();
    return contains(map.monsterpoint, wanted.configId, &ScenePoint::monster);
}

bool canHuntHere(const HookTargets& targets) {
    const SceneRow* map = conf::scene().find(master().getCurMapId());
    return map && std::ranges::any_of(targets, [map](const HookTarget& wanted) { return lives(wanted, *map); });
}

// Only a monster of a certain row can be gone for good; the rest counts as coming back.
static bool respawns(const HookTarget& wanted) {
    if (wanted.kind != ObjectType::Monster || wanted.configId == 0) return true;
    return std::ranges::any_of(onHookModel().monsterPointList,
                               [&](const auto& entry) { return entry.second.rawid == wanted.configId; });
}

// Also true for an empty list, as all_of is.
static bool onlyGathers() {
    return std::ranges::all_of(state().targets, [](auto& wanted) { return wanted.kind == ObjectType::Collect; });
}

static bool isAskedFor(const CollectDropVo& thing) {
    return std::ranges::any_of(state().targets, [&](const HookTarget& one) {
        return one.kind == ObjectType::Collect && (one.configId == 0 || one.configId == thing.getConfigID());
    });
}

bool isUnwantedTarget(const ObjectVo& target) {
    if (AttackRules::isLeftBehind(target)) return true;
    auto* thing = dynamic_cast<const CollectDropVo*>(&target);
    return onlyGathers() && !(thing && isAskedFor(*thing));
}

static ActorId playerOnTheWay(const MainPlayerVo& hero) {
    float nearest = 250;
    ActorId found = ActorId::None;
    for (const auto& [id, player] : sceneModel().getAllPlayers()) {
        float distance = Math::distance(hero.getPosition(), player->getPosition());
        // The limit shrinks with each find, so the nearest wins: of players at 200, 240 and 120,
        // the second is skipped and the third taken. Distance is tested first, which spares the
        // rules for those too far away.
        if (distance >= nearest || !AttackRules::mayAttack(*player)) continue;
        nearest = distance;
        found = id;
    }
    return found;
}

ActorId playerToFightFirst(const ActorOwner& hero, ActorId target) {
    const MainPlayerVo* record = sceneModel().getMainPlayer();
    if (!fightsPlayers() || !record || hero.getIsChangingFigure()) return ActorId::None;
    // A walk counts as auto-fight's if it leads to a spot, or if the player hasn't set out
    // himself.
    bool walksToFight = hero.isMoveState() && (state().nextSpot || !record->hasSetOut);
    if (!walksToFight && !hero.isIdleState()) return ActorId::None;
    bool isChosen = target != ActorId::None && target == record->chosenTarget;
    // A target that the player chose, or that attacks him, is kept, so the hero doesn't turn to
    // and fro between attackers.
    if (isChosen || Attackers::isAttacker(target)) return ActorId::None;
    ActorId first = Attackers::toHitBack();
    // Attackers come first. A player on the way is considered only if the present target isn't a
    // player already.
    if (first == ActorId::None && walksToFight && !sceneModel().getPlayer(target)) first = playerOnTheWay(*record);
    const PlayerVo* player = sceneModel().getPlayer(first);
    return player && onHookModel().mayGoTo(player->getPosition()) ? first : ActorId::None;
}

bool mayGather(const CollectDropVo& thing) {
    bool isOver = thing.getHasCollectDone() || worldNeeds().hasReachedLimitOf(thing.getConfigID());
    return !isOver && (isAskedFor(thing) || thing.getConfig().hangup_collect == 1);
}

// The callback holds the sole lasting reference to the request. Once the network lets go of the
// callback, the weak pointer in the state expires, and awaitsGathering() turns false without any
// clearing.
void onGatherRequest() {
    auto request = std::make_shared<int>();
    state().gatherRequest = request;
    network().whenHandled([request] {});
}

bool awaitsGathering() { return !state().gatherRequest.expired(); }

// Things to gather respawn in place, so the hero waits. A monster without a spawn point here never comes back, so
// auto-fight stops.
void searchFurther(const Call<void()>& goToNextSpot) {
    if (onlyGathers()) return;
    // Outside normal maps the search goes on in any case. On them, one target that comes back is
    // enough.
    bool comeBack = !MapTypeUtil::isInNormalMap() || std::ranges::any_of(state().targets, respawns);
    if (comeBack) goToNextSpot();
    else stopOnHook();
}

static void onMapChangeEnd(const Event::MapChangeEnd& change) {
    bool isElsewhere = !change.isReturn() && MapTypeUtil::isInNormalMap();
    // An auto-fight that is merely held isn't stopped here, since its targets aren't in use.
    if (isElsewhere && isActing() && !canHuntHere(state().targets)) stopOnHook();
}

void init(Client& client, void (*step)()) {
    state().step = step;
    client.hear(onFrame);
    client.hear(onClickMap);
    client.hear(onPlayerDead);
    client.hear(onDisconnect);
    client.hear(onBackLogin);
    client.hear(onMapChangeEnd);
}

}

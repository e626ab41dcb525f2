#include "qkgame/Pursuits.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "platform/base/Change.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"

Pursuits& pursuits() { return kept<Pursuits>(); }

static bool isOpenWorldMap(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    return map && isOpenWorld(BattleDefine::MapType(map->maptype));
}

static bool isInDungeonOrBattle() { return !MapTypeUtil::isInOpenWorld(); }

// ---- interruptions

bool Pursuits::isDisconnected() { return !network().isLoginDataComplete(); }

bool Pursuits::waitsForDialog(const Entry& one) const {
    bool mustSetOut = one.doing <= Doing::walking || one.goOn;
    return mustSetOut && !isBusyWith(one) && uiManager().foreground() >= Foreground::talk;
}

bool Pursuits::isInterrupted(const Entry& one) const {
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    return isDisconnected() || !player || player->isDead() || player->isStunned() || hero_.isHeldUp() ||
           waitsForDialog(one) ||
           std::ranges::any_of(interruptions_, [](const Call<bool()>& lasts) { return lasts(); });
}

// If the hero was digging or reporting, he walks there again after the interruption.
void Pursuits::suspend(Entry& one, Suspension how) {
    if (one.doing == Doing::nothing) return;
    if (one.doing == Doing::digging || one.doing == Doing::reporting) one.doing = Doing::walking;
    one.suspension = std::max(one.suspension, how);
}

// ---- the player has left

bool Pursuits::hasPlayerLeft() {
    constexpr double longestPause = 600;
    return mainScene().secondsAtRest() >= longestPause;
}

// After ten minutes without a touch, the player counts as away. If the hero stands idle then, he begins to hunt, even if
// a window is open. Auto-fight on a map without enemies counts as standing idle. On other maps it waits for the monsters
// to come back. In the game's first world, the hero never leaves the capital by himself.
void Pursuits::huntForAbsentPlayer() {
    constexpr double secondsUntilIdle = 20;
    constexpr int minLevel = 49;
    if (MapTypeUtil::isInMainCity() && !config().EnableNewScene) return;
    bool isBusy = EscortState::inConvoyOrGuard() || (OnHookController::isActing() && !MapTypeUtil::isWithoutEnemies());
    bool isIdle = hero_.stands() && !isBusy && !isInDungeonOrBattle() && !isDisconnected();
    if (!isIdle || !hasPlayerLeft() || master().attributes().level < minLevel) idleSince_ = timers().now();
    if (timers().now() < idleSince_ + secondsUntilIdle) return;
    idleSince_ = timers().now();
    bool huntsHere = !MapTypeUtil::isInMainCity() && OnHookController::canHuntHere({HookTarget{}});
    if (huntsHere) OnHookController::startHookByCondition();
    else worldNeeds().gotoMonsterOnHook();
}

// ---- in each frame

bool Pursuits::isBusyWith(const Entry& one) const {
    switch (one.doing) {
    case Doing::nothing: return false;
    case Doing::walking: return hero_.isOnHisWay() || isLeaving_;
    case Doing::hunting: return OnHookController::isActing() || hero_.isGathering();
    case Doing::digging: return hero_.stands();
    case Doing::reporting: return true;
    }
    return false;
}

// If the hero doesn't follow his order although nothing interrupts him, the player has given him another one: he has
// tapped a monster, for example. A pursuit with `lasts` goes on without an order.
bool Pursuits::isOver(const Entry& one) const {
    if (one.lasts && !one.lasts()) return true;
    bool isThere = one.lasts && one.doing == Doing::nothing;
    return one.suspension == Suspension::no && !isBusyWith(one) && !isThere;
}

// After a dungeon, the window from which the hero entered it opens again, and he resumes when all windows are closed.
// After a battle or a presentation, only a walk waits for that.
void Pursuits::setAside() {
    std::erase_if(outside_.pursuits, &Entry::isReplaceable);
    if (outside_.pursuits.empty()) outside_.afterwards = Afterwards::nothing;
    for (Entry& one : outside_.pursuits) {
        bool huntsOn = one.doing == Doing::hunting && !MapTypeUtil::isInDup();
        suspend(one, huntsOn ? Suspension::briefly : Suspension::untilWindowsClose);
    }
}

// A hero who lands goes on in the same frame, and isn't seen standing.
void Pursuits::updateAfterJump() {
    if (wasHeldUp_ && !hero_.isHeldUp()) update();
}

void Pursuits::update() {
    wasHeldUp_ = hero_.isHeldUp();
    if (isInDungeonOrBattle()) setAside();
    else inside_ = {};
    if (hero_.isBetweenMaps()) return;
    huntForAbsentPlayer();

    Entry* one = currentEntry();
    if (!one) return OnHookController::goOnAlone();
    if (one->doing == Doing::reporting && !isDisconnected()) return;
    bool isAtWork = one->doing > Doing::walking;
    if (isInterrupted(*one))
        return suspend(*one, waitsForDialog(*one) && !isAtWork ? Suspension::untilWindowsClose : Suspension::briefly);
    // Auto-fight was only paused: the hunt resumes.
    if (one->doing == Doing::hunting && !isBusyWith(*one)) suspend(*one, Suspension::briefly);
    if (isOver(*one)) {
        if (one->doing == Doing::hunting) OnHookController::pause();
        return end();
    }
    if (one->doing == Doing::nothing) forgetAutoFight();
    if (isBusyWith(*one)) one->suspension = Suspension::no;
    if (one->suspension == Suspension::no || !hero_.stands()) return;
    if (one->suspension == Suspension::briefly || uiManager().isAway()) return goOn();
    popUps().add({.kind = "pursuit", .turn = Turn::pursuit, .show = [] { pursuits().goOn(); }});
}

void Pursuits::goOn() {
    Entry* one = currentEntry();
    if (!one || one->suspension == Suspension::no || isInterrupted(*one))
        return;  // the hero is busy with something else
    one->suspension = Suspension::no;
    // `doing` stays `nothing` if the call below gives no order.
    one->doing = Doing::nothing;
    isResuming_ = true;
    runSteps(one->goOn ? one->goOn : one->again);
    isResuming_ = false;
    if (here().afterwards == Afterwards::fight) OnHookController::showAsOn();
}

// Orders given inside `steps` belong to the current pursuit and don't start a new one.
void Pursuits::runSteps(Call<void()> steps) {
    Temporarily running(isRunningSteps_, true);
    guarded("pursuit", [&] { steps(); });
}

// ---- the list of pursuits

Pursuits::Place& Pursuits::here() { return isInDungeonOrBattle() ? inside_ : outside_; }
Pursuits::Entry* Pursuits::currentEntry() { return here().pursuits.empty() ? nullptr : &here().pursuits.back(); }
const Pursuit* Pursuits::current() { return currentEntry(); }
bool Pursuits::isResting() { return !currentEntry() && here().afterwards == Afterwards::rest; }

bool Pursuits::blocksQuests() {
    if (outside_.pursuits.empty()) return outside_.afterwards == Afterwards::rest;
    const Entry& current = outside_.pursuits.back();
    return !current.isReplaceable && current.questId == 0;
}

void Pursuits::allowQuests() {
    for (Entry& one : outside_.pursuits) one.isReplaceable = one.questId == 0;
    if (outside_.afterwards == Afterwards::rest) outside_.afterwards = Afterwards::nothing;
}

void Pursuits::endQuest(int questId) {
    std::erase_if(outside_.pursuits, [questId](const Entry& one) { return one.questId == questId; });
}

void Pursuits::fightOn(int questId) {
    for (Entry& one : outside_.pursuits) {
        if (one.questId == questId && one.doing == Doing::hunting) one.goOn = {};
    }
}

void Pursuits::replace(Pursuit next) {
    if (!next.isShort) here() = {};
    std::erase_if(here().pursuits, &Entry::isShort);
    here().pursuits.push_back({std::move(next), ++latestNumber_});
}

// A hunt resumes where the hero stands. But if a short pursuit has led him to another map, he walks back first.
void Pursuits::returnAfterwards(Entry& hunt) {
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    if (hunt.doing != Doing::hunting || isInDungeonOrBattle() || !player) return;
    hunt.again = [this, map = master().getCurMapId(), place = player->getPosition(), again = hunt.again] {
        if (map == master().getCurMapId()) again();
        else hero_.walkTo(map, place, again);
    };
}

void Pursuits::begin(Pursuit next) {
    if (Entry* one = currentEntry(); one && next.isShort) {
        returnAfterwards(*one);
        suspend(*one, Suspension::briefly);
        OnHookController::pause();
    }
    Place before = here();
    replace(next);
    hasOrder_ = false;
    runSteps(next.goOn);
    bool isThere = next.lasts && next.lasts();
    if (!hasOrder_ && !isThere) here() = std::move(before);
}

void Pursuits::report(Pursuit done) {
    replace(std::move(done));
    awaitConfirmation(*currentEntry());
}

// ---- the hero's orders

bool Pursuits::isUnderWay() { return currentEntry() && currentEntry()->doing != Doing::nothing; }

Pursuits::Entry& Pursuits::order(Doing what, Call<void()> again) {
    hasOrder_ = true;
    bool isHis = UserAction::isCurrent();
    bool isStep = isRunningSteps_ || (!isHis && isUnderWay());
    if (!isStep || !currentEntry()) replace({.isReplaceable = !isHis});
    Entry& one = *currentEntry();
    one.doing = what;
    one.again = std::move(again);
    one.suspension = Suspension::no;
    return one;
}

// A walk into a dungeon only interrupts the current pursuit. A walk ends auto-fight, but in a dungeon or battle the hero
// fights on where he arrives.
Call<void()> Pursuits::walk(std::optional<int> mapId, Call<void()> onArrive, Call<void()> again) {
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    bool leadsInside = mapId && !isInDungeonOrBattle() && !isOpenWorldMap(*mapId);
    int number = 0;
    if (!player || !player->isDead()) {
        if (!leadsInside) number = order(Doing::walking, std::move(again)).number;
        else if (Entry* one = currentEntry()) suspend(*one, Suspension::briefly);
        if (isInDungeonOrBattle() && OnHookController::getIsAutoBattle()) {
            here().afterwards = Afterwards::fight;
            OnHookController::hold();
        } else {
            OnHookController::pause();
        }
    }
    return [this, number, onArrive = std::move(onArrive)] { arrive(number, onArrive); };
}

// An arrival doesn't count while the connection is lost, as the hero is still elsewhere for the server. A jump interrupts a
// walk, but it may end at the goal, or the hero flies there out of the jump. Then the walk isn't repeated.
void Pursuits::arrive(int pursuit, const Call<void()>& onArrive) {
    if (isDisconnected()) return;
    if (pursuit == 0) return onArrive();
    Entry* one = currentEntry();
    if (!one || one->number != pursuit) return;
    if (one->doing == Doing::walking) one->suspension = Suspension::no;
    runSteps(onArrive);
    one = currentEntry();
    bool hasArrived = one && one->number == pursuit && one->doing <= Doing::walking && !hero_.isOnHisWay();
    if (!hasArrived) return;
    awaitConfirmation(*one);
    if (onArrive) forgetAutoFight();
}

bool Pursuits::hunt(Call<void()> again, bool fights) {
    Entry& one = order(Doing::hunting, std::move(again));
    if (fights) here().afterwards = Afterwards::nothing;
    return std::exchange(one.hasHunted, true);
}

bool Pursuits::comesBeforeAutoFight() { return UserAction::isCurrent() && !isRunningSteps_ && isUnderWay(); }

void Pursuits::fightAfterwards() {
    if (OnHookController::getIsAutoBattle()) return;  // he fights already
    here().afterwards = Afterwards::fight;
    OnHookController::showAsOn();
}

// The hero has come for something else, for example to talk.
void Pursuits::forgetAutoFight() {
    here().afterwards = Afterwards::nothing;
    OnHookController::pause();
}

bool Pursuits::isAllowedOrSay(std::optional<int> whyNot) const {
    return isResuming_ ? !whyNot : ::isAllowedOrSay(whyNot);
}

void Pursuits::dig(Call<void()> again) {
    Entry& one = order(Doing::digging, std::move(again));
    if (!hero_.stands()) suspend(one, Suspension::briefly);  // the hero's current attack ends first
}

bool Pursuits::gathersOrDigs() {
    if (!currentEntry()) return false;
    bool hunts = currentEntry()->doing == Doing::hunting;
    bool onlyGathers = hunts && OnHookController::isActing() && !OnHookController::getIsAutoBattle();
    return onlyGathers || currentEntry()->doing == Doing::digging;
}

// Without a connection such an order is refused, and in an exit it doesn't keep the hero from the next map.
void Pursuits::onManualControl() {
    if (isDisconnected() || isLeaving_ || isInExit()) return;
    if (isResting()) here() = {};
    if (!isUnderWay()) return;
    bool hunts = currentEntry()->doing == Doing::hunting;
    if (hunts && !gathersOrDigs()) return;
    if (hunts) OnHookController::pause();
    end();
}

void Pursuits::endHunt() {
    bool wasToComeLater = std::exchange(here().afterwards, Afterwards::nothing) == Afterwards::fight;
    if (wasToComeLater || !currentEntry() || currentEntry()->doing != Doing::hunting) return;
    end();
    if (UserAction::isCurrent() && OnHookController::getIsAutoBattle()) here() = {.afterwards = Afterwards::rest};
}

// ---- events

void Pursuits::awaitConfirmation(Entry& one) {
    one.doing = Doing::reporting;
    network().whenHandled([this] {
        for (Entry& done : here().pursuits) {
            // an interruption no longer makes the hero repeat the walk
            if (done.doing == Doing::reporting) done.doing = Doing::nothing;
        }
    });
}

// Leaving a dungeon stops auto-fight. On the dungeon's next floor it may start again, even if the player has stopped it
// on the floor before.
void Pursuits::onSetOut(const Event::MapChangeBegin& change) {
    if (isOpenWorld(change.oldMapType)) return;
    inside_.afterwards = Afterwards::nothing;
    if (isOpenWorld(change.mapType)) OnHookController::pause();
}

// The server may refuse, for example if the hero's level is too low for the next map, or if he has died in the exit. Then
// he no longer waits for it.
void Pursuits::onLeaving() {
    isLeaving_ = true;
    network().whenHandled([this] {
        isLeaving_ = sceneModel().isLeavingMap();
        bool isRefused = !isLeaving_ && !hero_.isBetweenMaps();
        const MainPlayerVo* player = sceneModel().getMainPlayer();
        if (isRefused && (isInExit() || (player && player->isDead()))) hero_.endRoute();
    });
}

// If the server moves the hero to another map, his pursuit ends, unless the route continues there. A dead or stunned
// hero keeps his pursuit and goes on when he is free. So does one who was leaving already when he was sent elsewhere.
void Pursuits::onNextMap(const Event::MapChangeEnd& change) {
    bool wasLeaving = std::exchange(isLeaving_, false);
    Entry* one = currentEntry();
    for (Entry& before : here().pursuits) {
        bool mustComeBack = &before != one && !change.isReturn();
        if (mustComeBack) suspend(before, Suspension::untilWindowsClose);
    }
    bool hasPlace = one && one->doing != Doing::hunting && one->suspension == Suspension::no;
    if (!hasPlace || isInterrupted(*one) || !isOpenWorldMap(change.oldMapId) || !isOpenWorldMap(change.sceneId)) return;
    if (hero_.hasFurtherRoute()) return;
    if (wasLeaving && one->doing == Doing::walking) suspend(*one, Suspension::briefly);
    else end();
}

void Pursuits::init(Client& client, Hero hero) {
    hero_ = std::move(hero);
    client.hear<Event::Frame>([](auto&) { pursuits().update(); });
    client.hear<Event::BeforeDrawing>([](auto&) { pursuits().updateAfterJump(); });
    client.hear<Event::MapChangeBegin>([](auto& change) { pursuits().onSetOut(change); });
    client.hear<Event::MapChangeEnd>([](auto& change) { pursuits().onNextMap(change); });
    client.hear<Event::BackLogin>([](auto&) { pursuits().outside_ = pursuits().inside_ = {}; });
}

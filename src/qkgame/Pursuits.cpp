#include "qkgame/Pursuits.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/ui/Helpers.h"
#include "core/ui/PopUps.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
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
    if (one.doing == Doing::nothing || one.doing == Doing::resting) return;
    if (one.doing == Doing::digging || one.doing == Doing::reporting) one.doing = Doing::walking;
    one.suspension = std::max(one.suspension, how);
}

// ---- in each frame

bool Pursuits::isBusyWith(const Entry& one) const {
    switch (one.doing) {
    case Doing::nothing: return false;
    case Doing::walking: return hero_.isOnHisWay();
    case Doing::hunting: return OnHookController::isActive() || hero_.isGathering();
    case Doing::digging: return hero_.stands();
    case Doing::resting:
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
void Pursuits::update() {
    bool isInside = isInDungeonOrBattle();
    std::erase_if(pursuits_, [&](const Entry& one) {
        return isInside ? !one.isInside && (one.isReplaceable || one.doing == Doing::resting) : one.isInside;
    });
    for (Entry& one : pursuits_) {
        bool huntsOn = one.doing == Doing::hunting && !MapTypeUtil::isInDup();
        if (isInside && !one.isInside) suspend(one, huntsOn ? Suspension::briefly : Suspension::untilWindowsClose);
    }
    if (hero_.isBetweenMaps()) return;

    Entry* one = currentEntry();
    if (!one) return OnHookController::ensurePursuit();
    if (one->doing == Doing::reporting && !isDisconnected()) return;
    bool isAtWork = one->doing > Doing::walking;
    if (isInterrupted(*one))
        return suspend(*one, waitsForDialog(*one) && !isAtWork ? Suspension::untilWindowsClose : Suspension::briefly);
    // Auto-fight was only paused: the hunt resumes.
    if (one->doing == Doing::hunting && !isBusyWith(*one)) suspend(*one, Suspension::briefly);
    if (isOver(*one)) {
        if (one->doing == Doing::hunting) OnHookController::pause();
        return end(*one);
    }
    // The player has started auto-fight on the way, but has come for something else.
    if (one->doing == Doing::nothing) OnHookController::pause();
    if (isBusyWith(*one)) one->suspension = Suspension::no;
    if (one->suspension == Suspension::no || !hero_.stands()) return;
    if (one->suspension == Suspension::briefly) return goOn();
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
    one = currentEntry();
    if (one && one->fightsAtGoal) OnHookController::turnOnAgain();
}

// Orders given inside `steps` belong to the current pursuit and don't start a new one.
void Pursuits::runSteps(Call<void()> steps) {
    bool isStep = std::exchange(isRunningSteps_, true);
    guarded("pursuit", [&] { steps(); });
    isRunningSteps_ = isStep;
}

// ---- the list of pursuits

Pursuits::Entry* Pursuits::currentEntry() {
    return findIn(std::views::reverse(pursuits_), isInDungeonOrBattle(), &Entry::isInside);
}

const Pursuit* Pursuits::current() { return currentEntry(); }

bool Pursuits::isResting() { return currentEntry() && currentEntry()->doing == Doing::resting; }

bool Pursuits::blocksQuests() {
    const Entry* outside = findIn(std::views::reverse(pursuits_), false, &Entry::isInside);
    return outside && !outside->isReplaceable && outside->questId == 0;
}

void Pursuits::allowQuests() {
    for (Entry& one : pursuits_) one.isReplaceable = one.questId == 0;
}

void Pursuits::endQuest(int questId) {
    std::erase_if(pursuits_, [questId](const Entry& one) { return one.questId == questId; });
}

void Pursuits::replace(Pursuit next) {
    bool isInside = isInDungeonOrBattle();
    std::erase_if(pursuits_,
                  [&](const Entry& one) { return one.isInside == isInside && (one.isShort || !next.isShort); });
    pursuits_.push_back({std::move(next), isInside, ++latestNumber_});
}

void Pursuits::begin(Pursuit next) {
    if (Entry* one = currentEntry(); one && next.isShort) {
        suspend(*one, Suspension::briefly);
        OnHookController::pause();
    }
    std::vector<Entry> before = pursuits_;
    replace(next);
    hasOrder_ = false;
    runSteps(next.goOn);
    bool isThere = next.lasts && next.lasts();
    if (!hasOrder_ && !isThere) pursuits_ = std::move(before);
}

void Pursuits::report(Pursuit done) {
    replace(std::move(done));
    awaitConfirmation(*currentEntry());
}

void Pursuits::end(const Entry& one) { pursuits_.erase(pursuits_.begin() + (&one - pursuits_.data())); }

// ---- the hero's orders

bool Pursuits::isUnderWay() {
    const Entry* one = currentEntry();
    return one && one->doing != Doing::nothing && one->doing != Doing::resting;
}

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

// A walk into a dungeon only interrupts the current pursuit. A walk ends auto-fight, but in a dungeon the hero fights on
// where he arrives.
Call<void()> Pursuits::walk(std::optional<int> mapId, Call<void()> onArrive, Call<void()> again) {
    const MainPlayerVo* player = sceneModel().getMainPlayer();
    bool leadsInside = mapId && !isInDungeonOrBattle() && !isOpenWorldMap(*mapId);
    int number = 0;
    if (!player || !player->isDead()) {
        if (!leadsInside) number = order(Doing::walking, std::move(again)).number;
        else if (Entry* one = currentEntry()) suspend(*one, Suspension::briefly);
        if (!MapTypeUtil::isInDup()) OnHookController::pause();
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
    if (!onArrive) return;
    one->fightsAtGoal = false;  // the hero stays, for example to talk
    OnHookController::pause();
}

bool Pursuits::hunt(Call<void()> again) {
    return std::exchange(order(Doing::hunting, std::move(again)).hasHunted, true);
}

bool Pursuits::comesBeforeAutoFight() { return UserAction::isCurrent() && !isRunningSteps_ && isUnderWay(); }
void Pursuits::fightAtGoal() { currentEntry()->fightsAtGoal = true; }
bool Pursuits::letsAutoFightAct() { return !currentEntry() || currentEntry()->doing == Doing::hunting; }

bool Pursuits::isAllowedOrSay(std::optional<int> whyNot) const {
    return isResuming_ ? !whyNot : ::isAllowedOrSay(whyNot);
}

void Pursuits::dig(Call<void()> again) {
    Entry& one = order(Doing::digging, std::move(again));
    if (!hero_.stands()) suspend(one, Suspension::briefly);  // the hero's current attack ends first
}

// Without a connection such an order is refused, and in an exit it doesn't keep the hero from the next map.
void Pursuits::onManualControl() {
    Entry* one = currentEntry();
    if (!one || isDisconnected() || hero_.awaitsNextMap()) return;
    bool gathers = one->doing == Doing::hunting && OnHookController::isActive() && !OnHookController::getIsAutoBattle();
    if (gathers) OnHookController::pause();
    if (gathers || (one->doing != Doing::hunting && one->doing != Doing::nothing)) end(*one);
}

void Pursuits::endHunt() {
    Entry* one = currentEntry();
    bool rests = UserAction::isCurrent() && OnHookController::getIsAutoBattle();
    if (!one) return;
    one->fightsAtGoal = false;
    if (one->doing != Doing::hunting && !rests) return;
    end(*one);
    if (!rests) return;
    replace({});
    currentEntry()->doing = Doing::resting;
}

// ---- events

void Pursuits::awaitConfirmation(Entry& one) {
    one.doing = Doing::reporting;
    network().whenHandled([this] {
        for (Entry& done : pursuits_) {
            // an interruption no longer makes the hero repeat the walk
            if (done.doing == Doing::reporting) done.doing = Doing::nothing;
        }
    });
}

// Leaving a dungeon stops auto-fight. On the dungeon's next floor it may start again, even if the player has stopped it
// on the floor before.
void Pursuits::onSetOut(const Event::MapChangeBegin& change) {
    if (isOpenWorld(change.oldMapType)) return;
    if (isResting()) end(*currentEntry());
    if (isOpenWorld(change.mapType)) OnHookController::pause();
}

// If the server moves the hero to another map, his pursuit ends, unless the route continues there. A dead or stunned
// hero keeps his pursuit and goes on when he is free.
void Pursuits::onNextMap(const Event::MapChangeEnd& change) {
    Entry* one = currentEntry();
    bool hasPlace =
        one && one->doing != Doing::hunting && one->doing != Doing::resting && one->suspension == Suspension::no;
    if (!hasPlace || isInterrupted(*one) || !isOpenWorldMap(change.oldMapId) || !isOpenWorldMap(change.sceneId)) return;
    if (!hero_.hasFurtherRoute()) end(*one);
}

void Pursuits::init(Client& client, Hero hero) {
    hero_ = std::move(hero);
    client.hear<Event::Frame>([](auto&) { pursuits().update(); });
    client.hear<Event::MapChangeBegin>([](auto& change) { pursuits().onSetOut(change); });
    client.hear<Event::MapChangeEnd>([](auto& change) { pursuits().onNextMap(change); });
    client.hear<Event::BackLogin>([](auto&) { pursuits().pursuits_.clear(); });
}

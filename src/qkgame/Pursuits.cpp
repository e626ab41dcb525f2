#include "qkgame/Pursuits.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/UserAction.h"
#include "core/ui/PopUps.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"

Pursuits& pursuits() { return kept<Pursuits>(); }

static bool isOpen(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    return map && isOpenCountry(BattleDefine::MapType(map->maptype));
}

static bool isInAPlay() { return !MapTypeUtil::isInOpenCountry(); }

// ---- interruptions

bool Pursuits::isCutOff() { return !network().isLoginDataComplete(); }

// A dialog or presentation delays the hero only if he still has to set out. If he already walks or hunts, he goes on
// behind it.
bool Pursuits::isWatching(const Entry& one) const {
    bool mustSetOut = one.doing <= Doing::walking || one.goOn;
    return mustSetOut && !isAtIt(one) && uiManager().foreground() >= Foreground::talk;
}

bool Pursuits::isInterrupted(const Entry& one) const {
    const MainPlayerVo* he = sceneModel().getMainPlayer();
    return isCutOff() || !he || he->isDead() || he->isStunned() || hero_.isLeaping() || isWatching(one) ||
           std::ranges::any_of(interruptions_, [](const Call<bool()>& lasts) { return lasts(); });
}

// After an interruption, a dig starts again with the walk to it. So does a pursuit whose end hasn't reached the server.
void Pursuits::hold(Entry& one, Held how) {
    if (one.doing == Doing::nothing || one.doing == Doing::resting) return;
    if (one.doing == Doing::digging || one.doing == Doing::reporting) one.doing = Doing::walking;
    one.held = std::max(one.held, how);
}

// ---- in each frame

bool Pursuits::isAtIt(const Entry& one) const {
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

// An activity also lasts while the hero stands idle there.
bool Pursuits::isOver(const Entry& one) const {
    if (one.lasts && !one.lasts()) return true;
    return one.held == Held::no && !isAtIt(one) && (!one.lasts || one.doing == Doing::digging);
}

// After a dungeon or a presentation (an award, a countdown) a walk resumes only once all windows are closed. A hunt
// resumes behind them, except after a dungeon, which ends in its lobby window.
void Pursuits::look() {
    bool isInside = isInAPlay();
    std::erase_if(at_, [&](const Entry& one) {
        return isInside ? !one.isInside && (one.givesWay || one.doing == Doing::resting) : one.isInside;
    });
    for (Entry& one : at_) {
        bool huntsOn = one.doing == Doing::hunting && !MapTypeUtil::isInDup();
        if (isInside && !one.isInside) hold(one, huntsOn ? Held::briefly : Held::untilWindowsClose);
    }
    if (hero_.isBetweenMaps()) return;

    Entry* one = here();
    if (!one) return OnHookController::adopt();
    if (one->doing == Doing::reporting && !isCutOff()) return;
    bool isAtWork = one->doing > Doing::walking;
    if (isInterrupted(*one)) return hold(*one, isWatching(*one) && !isAtWork ? Held::untilWindowsClose : Held::briefly);
    if (one->doing == Doing::hunting && !isAtIt(*one)) hold(*one, Held::briefly);  // it is only paused
    if (isOver(*one)) {
        if (one->doing == Doing::hunting) OnHookController::pause();
        return end(*one);
    }
    if (isAtIt(*one)) one->held = Held::no;
    if (one->held == Held::no || !hero_.stands()) return;
    if (one->held == Held::briefly) return goOn();
    popUps().add({.kind = "pursuit", .turn = Turn::pursuit, .show = [] { pursuits().goOn(); }});
}

void Pursuits::goOn() {
    Entry* one = here();
    if (!one || one->held == Held::no || isInterrupted(*one)) return;  // the hero is busy with something else by now
    one->held = Held::no;
    // Stays so if the call below gives no order, for example because these monsters don't live on this map.
    one->doing = Doing::nothing;
    carryOut(one->goOn ? one->goOn : one->again);
}

// Orders given inside `steps` belong to the current pursuit and don't start a new one.
void Pursuits::carryOut(Call<void()> steps) {
    bool isStep = std::exchange(isCarriedOut_, true);
    guarded("pursuit", [&] { steps(); });
    isCarriedOut_ = isStep;
}

// ---- the list of pursuits

Pursuits::Entry* Pursuits::here() {
    auto last = std::ranges::find(at_.rbegin(), at_.rend(), isInAPlay(), &Entry::isInside);
    return last == at_.rend() ? nullptr : &*last;
}

const Pursuit* Pursuits::now() { return here(); }

bool Pursuits::isResting() { return here() && here()->doing == Doing::resting; }

bool Pursuits::keepsFromQuests() {
    auto outside = std::ranges::find(at_.rbegin(), at_.rend(), false, &Entry::isInside);
    return outside != at_.rend() && !outside->givesWay && outside->questId == 0;
}

void Pursuits::giveWayToQuests() {
    for (Entry& one : at_) one.givesWay = one.questId == 0;
}

void Pursuits::endQuest(int questId) {
    std::erase_if(at_, [questId](const Entry& one) { return one.questId == questId; });
}

void Pursuits::replace(Pursuit next) {
    bool isInside = isInAPlay();
    std::erase_if(at_, [&](const Entry& one) { return one.isInside == isInside && (one.isShort || !next.isShort); });
    at_.push_back({std::move(next), isInside});
}

void Pursuits::begin(Pursuit next) {
    if (Entry* one = here(); one && next.isShort) {
        hold(*one, Held::briefly);
        OnHookController::pause();
    }
    std::vector<Entry> before = at_;
    replace(next);
    hasBegun_ = false;
    carryOut(next.goOn);
    bool isThere = next.lasts && next.lasts();
    if (!hasBegun_ && !isThere) at_ = std::move(before);
}

void Pursuits::report(Pursuit done) {
    replace(std::move(done));
    awaitWord(*here());
}

void Pursuits::end(const Entry& one) { at_.erase(at_.begin() + (&one - at_.data())); }

// ---- his orders

Pursuits::Entry& Pursuits::order(Doing what, Call<void()> again) {
    hasBegun_ = true;
    bool isHis = UserAction::isCurrent(), isUnderWay = here() && here()->doing != Doing::nothing && !isResting();
    if (!isCarriedOut_ && (isHis || !isUnderWay)) replace({.givesWay = !isHis});
    Entry& one = *here();
    one.doing = what;
    one.again = std::move(again);
    one.held = Held::no;
    return one;
}

// A walk into a dungeon only interrupts the current pursuit. Auto-fight stops, or it would turn the hero back to his
// monsters.
void Pursuits::walk(std::optional<int> mapId, Call<void()> again) {
    if (const MainPlayerVo* he = sceneModel().getMainPlayer(); he && he->isDead()) return;
    bool leadsInside = mapId && !isInAPlay() && !isOpen(*mapId);
    if (!leadsInside) order(Doing::walking, std::move(again));
    else if (Entry* one = here()) hold(*one, Held::briefly);
    OnHookController::pause();
}

bool Pursuits::hunt(Call<void()> again) {
    return std::exchange(order(Doing::hunting, std::move(again)).hasHunted, true);
}

void Pursuits::dig(Call<void()> again) {
    Entry& one = order(Doing::digging, std::move(again));
    if (!hero_.stands()) hold(one, Held::briefly);  // the hero's current attack ends first
}

void Pursuits::steer() {
    Entry* one = here();
    if (!one) return;
    bool gathers = one->doing == Doing::hunting && OnHookController::isActive() && !OnHookController::getIsAutoBattle();
    if (gathers) OnHookController::pause();
    if (gathers || (one->doing != Doing::hunting && one->doing != Doing::nothing)) end(*one);
}

void Pursuits::endHunt() {
    Entry* one = here();
    if (!one || one->doing != Doing::hunting) return;
    bool rests = UserAction::isCurrent() && OnHookController::getIsAutoBattle();
    end(*one);
    if (!rests) return;
    replace({});
    here()->doing = Doing::resting;
}

// ---- events

// The hero hasn't arrived while the connection is lost (for the server he is still elsewhere), at the end of a jump, or
// if he already has his next order.
void Pursuits::onArrival() {
    Entry* one = here();
    bool arrives = one && one->doing <= Doing::walking && one->held == Held::no;
    if (!arrives || isCutOff() || hero_.isOnHisWay()) return;
    awaitWord(*one);
}

void Pursuits::awaitWord(Entry& one) {
    one.doing = Doing::reporting;
    network().whenHandled([this] {
        for (Entry& done : at_) {
            // Having arrived, the hero may move freely.
            if (done.doing == Doing::reporting) done.doing = Doing::nothing;
        }
    });
}

// Leaving a dungeon stops auto-fight. On the dungeon's next floor it may start again, even if the player has stopped it
// on the last one.
void Pursuits::onSetOut(const Event::MapChangeBegin& change) {
    if (isOpenCountry(change.oldMapType)) return;
    if (isResting()) end(*here());
    if (isOpenCountry(change.mapType)) OnHookController::pause();
}

// If the server moves the hero to another map, his pursuit ends, unless the route continues there. A dead or stunned
// hero keeps it and goes on when he is free.
void Pursuits::onNextMap(const Event::MapChangeEnd& change) {
    Entry* one = here();
    bool hasPlace = one && one->doing != Doing::hunting && one->doing != Doing::resting && one->held == Held::no;
    if (!hasPlace || isInterrupted(*one) || !isOpen(change.oldMapId) || !isOpen(change.sceneId)) return;
    if (!hero_.hasFurtherWay()) end(*one);
}

void Pursuits::init(Client& client, Hero hero) {
    hero_ = std::move(hero);
    client.hear<Event::Frame>([](auto&) { pursuits().look(); });
    client.hear<Event::RoleMovePathComplete>([](auto&) { pursuits().onArrival(); });
    client.hear<Event::MapChangeBegin>([](auto& change) { pursuits().onSetOut(change); });
    client.hear<Event::MapChangeEnd>([](auto& change) { pursuits().onNextMap(change); });
    client.hear<Event::BackLogin>([](auto&) { pursuits().at_.clear(); });
}

#include "qkgame/Pursuits.h"

#include "config/SceneRow.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/Wish.h"
#include "core/ui/PopUps.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"

Pursuits& pursuits() { return kept<Pursuits>(); }

static bool isOpen(BattleDefine::MapType map) {
    return map == BattleDefine::MAP_TYPE_SAFE || map == BattleDefine::MAP_TYPE_NORMAL;
}

static bool isOpen(int mapId) {
    const SceneRow* map = conf::scene().find(mapId);
    return map && isOpen(BattleDefine::MapType(map->maptype));
}

static bool isInAPlay() { return !MapTypeUtil::isInOpenCountry(); }

static bool isDead() { return sceneModel().getMainPlayer() && sceneModel().getMainPlayer()->isDead(); }

// ---- what interrupts him

bool Pursuits::isCutOff() { return !network().isAllTold(); }

// Auto-fight goes on behind a show.
static bool isWatching(bool isAtWork) { return !isAtWork && uiManager().foreground() >= Foreground::talk; }

bool Pursuits::isHeldUp(const Entry& one) const {
    const MainPlayerVo* he = sceneModel().getMainPlayer();
    return isCutOff() || !he || he->isDead() || he->isStunned() || hero_.isLeaping() || isWatching(one.isAtWork) ||
           std::ranges::any_of(interruptions_, [](const Call<bool()>& lasts) { return lasts(); });
}

void Pursuits::Entry::wait(bool forWindows) {
    isWaiting = bool(again);
    isPatient = isPatient || forWindows;
}

bool Pursuits::isAtIt(const Entry& one) const {
    return one.isAtWork ? OnHookController::isActive() || hero_.isGathering() : hero_.isOnHisWay();
}

// An activity ends for who works there; on the way he isn't asked. All else ends once he doesn't do it any more.
bool Pursuits::isOver(const Entry& one) const {
    bool lasts = one.lasts && one.lasts();
    if (one.isRest) return false;
    return one.isAtWork && one.lasts ? !lasts : !lasts && !one.isWaiting && !isAtIt(one);
}

// Once in each frame. After a play or a show he closes his last window before he sets out; he hunts on behind it, but for
// the lobby to which a dungeon leads.
void Pursuits::look() {
    bool isInside = isInAPlay();
    std::erase_if(at_, [&](const Entry& one) { return isInside ? !one.isInside && !one.isWished : one.isInside; });
    for (Entry& one : at_) {
        if (isInside && !one.isInside) one.wait(!one.isAtWork || MapTypeUtil::isInDup());
    }
    if (hero_.isBetweenMaps()) return;

    Entry* one = here();
    if (!one) return OnHookController::adopt();
    if (isHeldUp(*one)) return one->wait(isWatching(one->isAtWork));
    if (isOver(*one)) {
        if (one->isAtWork) OnHookController::pause();
        return leave(*one);
    }
    if (isAtIt(*one)) one->isWaiting = one->isPatient = false;
    if (!one->isWaiting || isDue_ || !hero_.stands()) return;
    if (!one->isPatient) return goOn();
    isDue_ = true;
    popUps().add({.kind = "pursuit", .turn = Turn::pursuit, .show = [] {
        pursuits().isDue_ = false;
        pursuits().goOn();
    }});
}

void Pursuits::goOn() {
    Entry* one = here();
    if (!one || !one->isWaiting || isHeldUp(*one)) return;  // he has turned to something else meanwhile
    one->isWaiting = one->isPatient = false;
    Call<void()> again = one->goOn ? one->goOn : one->again;
    again();
}

// ---- what he is at

const Pursuits::Entry* Pursuits::find() const {
    auto last = std::ranges::find(at_.rbegin(), at_.rend(), isInAPlay(), &Entry::isInside);
    return last == at_.rend() ? nullptr : &*last;
}

const Pursuit* Pursuits::now() const { return find(); }

bool Pursuits::isHisOwn() const {
    auto outside = std::ranges::find(at_.rbegin(), at_.rend(), false, &Entry::isInside);
    return outside != at_.rend() && outside->isWished && outside->questId == 0;
}

void Pursuits::replace(Pursuit next) {
    bool isInside = isInAPlay();
    std::erase_if(at_, [&](const Entry& one) { return one.isInside == isInside && (one.isShort || !next.isShort); });
    at_.push_back({std::move(next), isInside});
}

// He has done it, or has turned away from it.
void Pursuits::leave(Entry& one) {
    one.again = {};
    one.isAtWork = one.isWaiting = false;
    if (!one.lasts || !one.lasts()) at_.erase(at_.begin() + (&one - at_.data()));
}

void Pursuits::begin(Pursuit next) {
    struct Beginning {
        std::optional<Pursuit> next = std::exchange(pursuits().next_, {});
        bool isBeginning = std::exchange(pursuits().isBeginning_, true);
        ~Beginning() {
            pursuits().next_ = std::move(next);
            pursuits().isBeginning_ = isBeginning;
        }
    } outer;
    next_ = next;
    if (Entry* before = here(); before && next.isShort) {
        before->isWaiting = bool(before->again);
        OnHookController::pause();
    }
    next.goOn();
    if (next_ && next.lasts && next.lasts()) replace(next);  // he is there already
}

void Pursuits::endQuest(int questId) {
    std::erase_if(at_, [questId](const Entry& one) { return one.questId == questId; });
}

void Pursuits::giveWay() {
    for (Entry& one : at_) one.isWished = one.questId != 0;
}

// ---- his orders

void Pursuits::order(Call<void()> again, bool isAtWork) {
    if (next_) replace(*std::exchange(next_, {}));
    else if (Wish::isThere() && !isBeginning_) replace({});
    else if (!here() || isResting()) replace({.isWished = false});
    Entry& one = *here();
    one.again = std::move(again);
    one.isAtWork = isAtWork;
    one.isWaiting = one.isPatient = false;
}

// The way into a play ends there, and changes nothing about what he is at outside.
void Pursuits::setOut(std::optional<int> mapId, Call<void()> again) {
    bool leadsInside = mapId && !isInAPlay() && !isOpen(*mapId);
    if (!isDead() && !leadsInside) order(std::move(again), false);
}

bool Pursuits::work(Call<void()> again) {
    order(std::move(again), true);
    return std::exchange(here()->hasWorked, true);
}

void Pursuits::steer() {
    Entry* one = here();
    if (one && !one->isAtWork) leave(*one);
}

void Pursuits::endWork() {
    Entry* one = here();
    if (!one || !one->isAtWork) return;
    bool rests = Wish::isThere() && OnHookController::getIsAutoBattle();
    leave(*one);
    if (!rests) return;
    replace({});
    here()->isRest = true;
}

// ---- what it hears

// Without a connection he only seems to arrive: the server has left him where he was. Who has been sent on as he arrived has
// his next order already.
void Pursuits::onArrival() {
    if (!isCutOff() && !hero_.isOnHisWay()) steer();
}

void Pursuits::onSetOut(const Event::MapChangeBegin& change) {
    if (!isOpen(change.oldMapType) && isOpen(change.mapType)) OnHookController::pause();  // he was to fight there
}

// Who is put on another map stays there, unless his way leads over it.
void Pursuits::onNextMap(const Event::MapChangeEnd& change) {
    Entry* one = here();
    if (!one || one->isAtWork || one->isWaiting || isCutOff() || !isOpen(change.oldMapId) || !isOpen(change.sceneId))
        return;
    if (!hero_.hasFurtherWay()) leave(*one);
}

void Pursuits::init(Client& client, Hero hero) {
    hero_ = std::move(hero);
    client.hear<Event::Frame>([](auto&) { pursuits().look(); });
    client.hear<Event::RoleMovePathComplete>([](auto&) { pursuits().onArrival(); });
    client.hear<Event::MapChangeBegin>([](auto& change) { pursuits().onSetOut(change); });
    client.hear<Event::MapChangeEnd>([](auto& change) { pursuits().onNextMap(change); });
    client.hear<Event::BackLogin>([](auto&) {
        pursuits().at_.clear();
        pursuits().isDue_ = false;
    });
}

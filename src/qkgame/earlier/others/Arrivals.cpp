// How other actors appear on the map and leave it. A Hero is another player. At most one hero and one monster appear
// every three frames.

#include "core/Client.h"
#include "core/utils/Random.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/BattleInfo.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/earlier/others/Robot.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/OtherPlayers.h"

namespace earlier {

static constexpr int framesBetween = 3;

static BattleInfo& waiting() { return kept<BattleInfo>(); }

void BattleScene::listenForActors() {
    using namespace SceneConsts::Events;
    SceneModel& model = sceneModel();
    model.listen<AddPlayer>(lifetime(), [this](const AddPlayer& added) { showIfRoom(added.vo); });
    model.listen<RemovePlayer>(lifetime(), [this](const RemovePlayer& gone) { onPlayerGone(gone.vo); });

    auto add = [](const auto& added) { waiting().monstersToShow.add(&added.vo); };
    model.listen<AddMonster>(lifetime(), [add](const AddMonster& added) { add(added); });
    model.listen<AddRobot>(lifetime(), [add](const AddRobot& added) { add(added); });
    model.listen<AddCollectDrop>(lifetime(), [add](const AddCollectDrop& added) { add(added); });

    auto remove = [this](const auto& gone) {
        waiting().monstersToShow.remove(gone.vo.getMonID());
        removeRoleByRoleId(gone.vo.getMonID());
    };
    model.listen<RemoveMonster>(lifetime(), [remove](const RemoveMonster& gone) { remove(gone); });
    auto removeThing = [this, remove](const auto& gone) {  // another player may have gathered it first
        Obj* thing = getObj(gone.vo.getMonID());
        if (thing && player_ && player_->getTargetObj() == thing) Fights::breakOffGathering();
        remove(gone);
    };
    model.listen<RemoveCollectDrop>(lifetime(), [removeThing](const RemoveCollectDrop& gone) { removeThing(gone); });
    model.listen<DieCollectDrop>(lifetime(), [removeThing](const DieCollectDrop& gone) { removeThing(gone); });
    // A dying monster first plays its death. One that isn't drawn yet is removed from the waiting list.
    model.listen<DieMonster>(lifetime(), [this](const DieMonster& dead) {
        waiting().monstersToShow.remove(dead.vo.getMonID());
        if (Role* fallen = getRoleByRoleId(dead.vo.getMonID())) onDied(*fallen);
    });
}

void BattleScene::showIfRoom(PlayerVo& record) {
    if (std::ssize(shownPlayers_) >= getMaxHeroCount()) return;
    shownPlayers_.insert(record.getObjId());
    waiting().heroesToShow.add(&record);
}

// A player who leaves is cached for a while, as he may return. Another one who wasn't shown takes his place.
void BattleScene::onPlayerGone(PlayerVo& record) {
    ActorId id = record.getObjId();
    if (player_ && &record == &player_->getVo()) {
        removeRoleByRoleId(id);
        player_ = nullptr;
        return;
    }
    waiting().heroesToShow.remove(id);
    if (shownPlayers_.erase(id)) {
        auto* unseen = findIf(sceneModel().getAllPlayers(), [&](const auto& other) {
            return other.first != id && !other.second->isMainPlayer() && !shownPlayers_.contains(other.first);
        });
        if (unseen) showIfRoom(*unseen->second);
    }
    auto* hero = dynamic_cast<Hero*>(getObj(id));
    if (!hero) return;
    if (hero->getIsFlyMap()) leavesWhenLanded_.insert(id);
    else cacheHero(*hero);
}

// The nearest monster comes first, as auto-fight attacks the first one that appears.
static Ref<MonsterVo> nextLivingMonster(const Player* he) {
    auto next = [he] {
        auto& all = waiting().monstersToShow;
        return he ? all.popNearest(he->getPosition()) : all.pop();
    };
    while (Ref<MonsterVo> monster = next()) {
        if (!monster->isDead()) return monster;
        sceneModel().dieMonster(monster->getMonID());
    }
    return nullptr;
}

void BattleScene::perFrameToShow() {
    if (++framesSinceShown_ < framesBetween) return;
    framesSinceShown_ = 0;
    if (Ref<PlayerVo> hero = waiting().heroesToShow.pop()) createHeroToScene(*hero);
    if (Ref<MonsterVo> monster = nextLivingMonster(player_.get())) createMonsterToScene(*monster);
}

void BattleScene::createHeroToScene(PlayerVo& record) {
    using namespace BattleDefine;
    Ref<Hero> hero = takeCachedHero(record.getObjId());
    if (hero) {
        hero->returnAs(&record);
    } else {
        hero = create<Hero>(&record);
        Hero* other = hero.get();
        bindTap(*other, [other] { return other->figure().seenBody(); }, [other] { Fights::attack(*other); });
        other->on<Role::MovePathComplete>([this, other](const auto&) { onLanded(*other); });
        hero->setPosition(record.getPosition());
        addObj(hero);
    }
    hero->arrival = ++arrivals_;
    hero->setDirection(DIRECTION_DOWN);
    hero->resetToStand();
    hero->putAt(record.getPosition());
    if (record.isDead()) hero->setState(ROLE_STATE_DIE);
    hero->maskFigureAll(areOthersHidden());
    createCompanions(*hero);
    hero->refreshLooks();
    if (record.isDead()) return;
    if (hero->getIsFlyMap()) flyIn(*hero);
    else if (record.getFlyState() == ROLE_FLY_STATE_FAST)
        hero->walk({{.at = record.getFlightGoal(), .type = ROLE_MOVE_TYPE_FAST}});
}

// ---- flying heroes

// A player who appears in the air crosses the screen from edge to edge, or comes from an edge and lands at his goal.
void BattleScene::flyIn(Hero& hero) {
    using namespace BattleDefine;
    constexpr float beyond = 800, within = 200;
    Vec2 at = hero.getPosition(), goal = hero.getVo().getFlightGoal();
    Vec2 way{std::abs(goal.x - at.x), std::abs(goal.y - at.y)};  // on purpose, each path slopes up to the right
    if (way == Vec2{}) return hero.getVo().setFlyState(ROLE_FLY_STATE_NORMAL);
    Vec2 low = map_->getMapPosition() * -1, high = low + Vec2{stage().width(), stage().height()};
    auto somewhere = [](float from, float to) { return float(dice().between(int(from + within), int(to - within))); };

    std::array<Vec2, 3> points;  // start, middle and end of the flight
    if (way.x == 0) {
        points = {{{at.x, high.y + beyond}, {at.x, somewhere(low.y, high.y)}, {at.x, low.y - beyond}}};
        if (goal.y >= at.y) std::swap(points[0], points[2]);
    } else {
        auto onHisLine = [&](float x) { return Vec2{x, way.y / way.x * (x - goal.x) + goal.y}; };
        points = {onHisLine(high.x + beyond), onHisLine(somewhere(low.x, high.x)), onHisLine(low.x - beyond)};
        if (goal.x >= at.x) std::swap(points[0], points[2]);
    }
    hero.setPosition(points[0]);
    if (hero.getVo().getFlyState() == ROLE_FLY_STATE_FLY_FALL) return hero.walk({{goal, ROLE_MOVE_TYPE_JUMP}});
    hero.walk({{points[1], ROLE_MOVE_TYPE_JUMP}, {points[2], ROLE_MOVE_TYPE_JUMP}});
}

// Removes a hero who went out of view during his flight, but only after his current update.
void BattleScene::onLanded(Hero& hero) {
    if (!hero.getIsFlyMap()) return;
    hero.getVo().setFlyState(BattleDefine::ROLE_FLY_STATE_NORMAL);
    if (!leavesWhenLanded_.contains(hero.getObjId())) return;
    hero.delayCall([this, &hero] { removeRoleByRoleId(hero.getObjId()); }, 0.01f);
}

// ---- heroes that may return

void BattleScene::cacheHero(Hero& hero) {
    ActorId id = hero.getObjId();
    heroCache_[id] = {&hero, timers().now()};
    hero.detachFromScene();
    removeFollowersOf(id);
    objects_.erase(id);
    clearTarget(hero);
}

Ref<Hero> BattleScene::takeCachedHero(ActorId id) {
    auto found = heroCache_.find(id);
    if (found == heroCache_.end()) return nullptr;
    Ref<Hero> hero = found->second.hero;
    heroCache_.erase(found);
    hero->restoreToScene();
    objects_[id] = hero;
    return hero;
}

void BattleScene::sweepHeroCache() {
    double now = timers().now();
    for (const auto& [id, cached] : std::map(heroCache_)) {
        if (now - cached.since < BattleDefine::HERO_CACHE_LAST_TIME) continue;
        heroCache_.erase(id);
        cached.hero->removeFromParent();
    }
}

void BattleScene::clearHeroCache() {
    for (const auto& [id, cached] : std::exchange(heroCache_, {})) cached.hero->removeFromParent();
}

// ---- monsters, and things to gather

void BattleScene::createMonsterToScene(MonsterVo& record) {
    Ref<Obj> object;
    if (auto* thing = dynamic_cast<CollectDropVo*>(&record)) object = create<CollectThing>(thing);
    else if (auto* robot = dynamic_cast<RobotVo*>(&record)) object = create<Robot>(robot);
    else object = create<Monster>(&record);
    addObj(object);
}

}

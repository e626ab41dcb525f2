// How others come onto the earlier world's map and leave it: one hero and one monster in three frames, so that a crowd
// doesn't hold up the game.

#include "core/Client.h"
#include "modules/settings/Settings.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/actors/Tap.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/BattleInfo.h"
#include "qkgame/earlier/others/CollectThing.h"
#include "qkgame/earlier/others/Monster.h"
#include "qkgame/earlier/others/Robot.h"
#include "qkgame/model/SceneModel.h"

using namespace BattleDefine;

namespace earlier {

static constexpr int framesBetween = 3;

static BattleInfo& waiting() { return moduleInfo<BattleInfo>(); }

void BattleScene::hearOfOthers() {
    using namespace SceneConsts::Events;
    SceneModel& model = sceneModel();
    model.listen<AddPlayer>(lifetime(), [this](const AddPlayer& added) {
        if (std::ssize(inShow_) >= getMaxHeroCount()) return;
        inShow_.insert(added.vo.getObjId());
        waiting().heroesToShow.add(&added.vo);
    });
    model.listen<RemovePlayer>(lifetime(), [this](const RemovePlayer& gone) { onPlayerGone(gone.vo); });

    auto add = [](const auto& added) { waiting().monstersToShow.add(&added.vo); };
    model.listen<AddMonster>(lifetime(), [add](const AddMonster& added) { add(added); });
    model.listen<AddRobot>(lifetime(), [add](const AddRobot& added) { add(added); });
    model.listen<AddCollectDrop>(lifetime(), [add](const AddCollectDrop& added) { add(added); });

    auto remove = [this](const auto& gone) {
        waiting().monstersToShow.remove(gone.vo.getMonID());
        removeRoleByRoleId(gone.vo.getMonID(), true);
    };
    model.listen<RemoveMonster>(lifetime(), [remove](const RemoveMonster& gone) { remove(gone); });
    model.listen<RemoveCollectDrop>(lifetime(), [remove](const RemoveCollectDrop& gone) { remove(gone); });
    model.listen<DieCollectDrop>(lifetime(), [remove](const DieCollectDrop& gone) { remove(gone); });
    // Who dies falls before he goes. Who hasn't been seen yet never will be.
    model.listen<DieMonster>(lifetime(), [this](const DieMonster& dead) {
        waiting().monstersToShow.remove(dead.vo.getMonID());
        if (Role* fallen = getRoleByRoleId(dead.vo.getMonID())) onDied(*fallen);
    });
}

// He is kept for a while, as he may come back.
void BattleScene::onPlayerGone(PlayerVo& record) {
    ActorId id = record.getObjId();
    if (player_ && &record == &player_->getVo()) {
        removeRoleByRoleId(id, true);
        player_ = nullptr;
        return;
    }
    inShow_.erase(id);
    waiting().heroesToShow.remove(id);
    auto* hero = dynamic_cast<Hero*>(getObj(id));
    if (!hero) return;
    if (hero->getIsFlyMap()) removeRoleByRoleId(id);
    else cacheHero(*hero);
}

void BattleScene::perFrameToShow() {
    if (++sinceShown_ < framesBetween) return;
    sinceShown_ = 0;
    if (Ref<PlayerVo> hero = waiting().heroesToShow.pop()) createHeroToScene(*hero);
    if (Ref<MonsterVo> monster = waiting().monstersToShow.pop()) createMonsterToScene(*monster);
}

void BattleScene::createHeroToScene(PlayerVo& record) {
    Ref<Hero> hero = takeCachedHero(record.getObjId());
    if (hero && &hero->getVo() != &record) {  // he has come back as somebody else
        removeRoleByRoleId(record.getObjId(), true);
        hero = nullptr;
    }
    if (!hero) {
        hero = create<Hero>(&record);
        Hero* other = hero.get();
        bindTap(*other, [other] { return other->figure().seenBody(); }, [other] { Fights::attack(*other); });
        hero->setPosition(record.getPosition());
        addObj(hero);
        createCompanions(*hero);
    }
    hero->arrival = ++arrivals_;
    hero->maskFigureAll(Settings::isOn(SETTINGS_ID_MASK_FIGURE));
    hero->setPosition(record.getPosition());
    hero->updateZOrder();
    hero->setState(record.isDead() ? ROLE_STATE_DIE : ROLE_STATE_WAIT);
    hero->setDirty();
    hero->refreshLooks();
}

// ---- heroes who may come back

void BattleScene::cacheHero(Hero& hero) {
    ActorId id = hero.getObjId();
    heroCache_[id] = {&hero, timers().now()};
    hero.detachFromScene();
    auto [first, last] = followers_.equal_range(id);
    for (auto follower = first; follower != last; ++follower) follower->second->detachFromScene();
    objects_.erase(id);
    giveUpTarget(hero);
}

Ref<Hero> BattleScene::takeCachedHero(ActorId id) {
    auto found = heroCache_.find(id);
    if (found == heroCache_.end()) return nullptr;
    Ref<Hero> hero = found->second.hero;
    heroCache_.erase(found);
    hero->restoreToScene();
    auto [first, last] = followers_.equal_range(id);
    for (auto follower = first; follower != last; ++follower) follower->second->restoreToScene();
    objects_[id] = hero;
    return hero;
}

void BattleScene::sweepHeroCache() {
    double now = timers().now();
    for (const auto& [id, cached] : std::map(heroCache_)) {
        if (now - cached.since < HERO_CACHE_LAST_TIME) continue;
        heroCache_.erase(id);
        removeFollowersOf(id);
        cached.hero->removeFromParent();
    }
}

void BattleScene::clearHeroCache() {
    for (const auto& [id, cached] : std::exchange(heroCache_, {})) {
        removeFollowersOf(id);
        cached.hero->removeFromParent();
    }
}

// ---- monsters, and what is gathered

void BattleScene::createMonsterToScene(MonsterVo& record) {
    if (record.isDead()) return;
    Ref<Obj> object;
    if (auto* thing = dynamic_cast<CollectDropVo*>(&record)) object = create<CollectThing>(thing);
    else if (auto* robot = dynamic_cast<RobotVo*>(&record)) object = create<Robot>(robot);
    else object = create<Monster>(&record);
    addObj(object);
}

}

/*
 * Runs the world while a map is shown: it owns the map, the main player and the other actors, and
 * passes frames, touches and changes of map on to them. Actors enter through addObj() and leave
 * through removeRoleByRoleId(), which keep the table of objects, the role layer and the player's
 * target in step. In a frame the main player acts first, and then the actors in the table share a
 * limited number of turns. A change of map keeps the player object and removes the other actors
 * before the new map loads.
 */
#include "qkgame/earlier/map/BattleScene.h"

#include "core/Client.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/managers/AudioEngineManager.h"
#include "core/scene/MainScene.h"
#include "core/ui/Effects.h"
#include "modules/settings/Settings.h"
#include "platform/base/Errors.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/define/MapDefine.h"
#include "qkgame/earlier/actors/ExtKung.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/others/BattleInfo.h"
#include "qkgame/earlier/others/Statue.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/skill/SkillTemplates.h"

namespace earlier {

static constexpr int actsPerFrame = 4, defaultMaxHeroes = 50;

// The reference is weak, so it doesn't keep the scene alive, and battleScene() gives null once the
// scene is gone.
static WeakRef<BattleScene>& theRoot() { return kept<WeakRef<BattleScene>>(); }

BattleScene* battleScene() { return theRoot().get(); }
Player* mainPlayer() { return battleScene() ? battleScene()->getPlayer() : nullptr; }

BattleScene::BattleScene() {
    setName("battleScene");
    theRoot() = this;  // actors already call battleScene() while it is created
}

void BattleScene::init() {
    Control::init();
    setContentSize(stage().winSize());
    touchEnabled = true;
    map_ = create<Map>(sceneModel().getCurSceneId());
    map_->onNpcsUpdated = [this] { checkShowStatue(); };
    addChild(map_);
    shake_ = make<SkillTP_Shake>(map_->getSceneLayer());
    map_->getSceneLayer().on<Event::TouchEvent>([this](const Event::TouchEvent& event) { onTouchMap(event.touch); });
    audioEngineManager().playMapMusic(map_->getMapId());
    // Does nothing if the player's record hasn't come yet. The InitMainPlayer listener below then
    // creates the player.
    createPlayer();

    using namespace SceneConsts::Events;
    listenForActors();
    sceneModel().listen<InitMainPlayer>(lifetime(), [this](const InitMainPlayer&) {
        bool isOnThisMap = sceneModel().getCurSceneId() == map_->getMapId();  // otherwise changeMap() follows
        if (!player_ && isOnThisMap) createPlayer();
    });
    listenForSettings();
    listenForProgressBars();
    eventBus().listen<Event::StageClick>(lifetime(),
                                         [this](const Event::StageClick& click) { onTouchWorld(click.touch); });
    on<Event::Frame>([this](const Event::Frame& frame) { onFrame(float(frame.delay)); });
    addTimer([this] { sweepHeroCache(); }, BattleDefine::HERO_CACHE_TICK_TIME);
}

// Unlike clearMap(), this only lets go of the references and doesn't take the actors off the role
// layer one by one.
void BattleScene::onClear() {
    dropTimers_.end();
    drops_.clear();
    statues_.clear();
    heroCache_.clear();
    followers_.clear();
    objects_.clear();
    toAct_.clear();
    player_ = nullptr;
    map_ = nullptr;
    shake_->stop();
    Control::onClear();
}

Player* BattleScene::getPlayer() const { return player_.get(); }

void BattleScene::createPlayer() {
    MainPlayerVo* record = sceneModel().getMainPlayer();
    if (!record) return;
    player_ = create<Player>(record);
    addObj(player_);
    player_->resetPlayerState(record->getPosition());
    createCompanions(*player_);
    auto refresh = [this](const auto&) { refreshLooks(); };
    // Both listeners last as long as this Player object, not as long as the scene. A later Player
    // registers its own, so one event doesn't refresh the looks twice.
    record->listen<ObjectConsts::Events::CampChange>(player_->lifetime(), refresh);
    record->listen<ObjectConsts::Events::UnionChange>(player_->lifetime(), refresh);
}

// ---- the actors on show

void BattleScene::addObj(Ref<Obj> object) {
    ActorId id = object->getObjId();
    // An actor with the same id leaves first, together with its followers. Otherwise the table
    // would forget its node, which would stay on the role layer.
    removeRoleByRoleId(id);
    object->setScene(this);
    object->setName(std::to_string(std::int64_t(id)));
    map_->getRoleLayer().addChild(object);
    if (auto* role = dynamic_cast<Role*>(object.get())) role->putAt(role->getPosition());
    else object->updateZOrder();
    // Moved only now, as the lines above still use the pointer.
    objects_[id] = std::move(object);
}

// Followers aren't in objects_, so getObj() doesn't find them. They are filed under the master's
// id, which is how removeFollowersOf() finds them when the master leaves.
void BattleScene::addFollower(Hero& master, Ref<Control> follower) {
    follower->setName(std::string(follower->uiType()) + std::to_string(++followerNumber_));
    if (auto* role = dynamic_cast<Role*>(follower.get())) role->setScene(this);
    map_->getRoleLayer().addChild(follower);
    followers_.emplace(master.getObjId(), std::move(follower));
}

void BattleScene::removeFollowersOf(ActorId master) {
    auto [first, last] = followers_.equal_range(master);
    // The copies keep the followers alive after they have left the table, and no iterator into
    // followers_ is in use any more while removeFromParent() runs.
    std::vector<Ref<Control>> gone;
    for (auto follower = first; follower != last; ++follower) gone.push_back(follower->second);
    followers_.erase(first, last);
    for (const Ref<Control>& follower : gone) follower->removeFromParent();
}

void BattleScene::removeRoleByRoleId(ActorId id) {
    auto found = objects_.find(id);
    if (found == objects_.end()) return;
    // This reference keeps the object alive after the erase, as the steps below still work with
    // it.
    Ref<Obj> object = found->second;
    leavesWhenLanded_.erase(id);
    objects_.erase(found);
    clearTarget(*object);
    removeFollowersOf(id);
    object->removeFromParent();
}

Obj* BattleScene::getObj(ActorId id) const { return findIn(objects_, id); }

// Null for an unknown id, and also for an object that isn't a Role.
Role* BattleScene::getRoleByRoleId(ActorId id) { return dynamic_cast<Role*>(getObj(id)); }

void BattleScene::clearMap() {
    removeDrops();
    // Loops over a copy, because removeRoleByRoleId() erases from objects_. The main player is
    // left out and so survives the change of map.
    for (const auto& [id, object] : std::map(objects_)) {
        if (object.get() != player_.get()) removeRoleByRoleId(id);
    }
    shownPlayers_.clear();
    hurts_.reset();
    kept<BattleInfo>().clearToShowData();
    leavesWhenLanded_.clear();
    clearHeroCache();
    map_->clearNpc();
}

void BattleScene::checkShowStatue() {
    const auto& records = sceneModel().getAllStatue();
    for (const auto& [id, statue] : std::map(statues_)) {
        // Compares the record's address, not just its id. If another record has taken over the id,
        // the old statue goes here and the loop below creates a new one.
        bool isThere = findIn(records, id) == &statue->getStatueVo();
        if (isThere && map_->isInShowArea(statue->getPosition())) continue;
        // `statue` belongs to the copied map, so it is still valid after this erase.
        statues_.erase(id);
        statue->removeFromParent();
    }
    for (const auto& [id, record] : records) {
        if (statues_.contains(id) || !map_->isInShowArea(record->getPosition())) continue;
        auto statue = create<Statue>(record);
        statue->setScene(this);
        statue->setName("statue" + std::to_string(id));
        map_->getRoleLayer().addChild(statue);
        statues_[id] = statue;
    }
}

int BattleScene::getMaxHeroCount() const {
    // A limit that is missing, zero or negative means the default of 50.
    int max = map_->getRow().maxPlayerNum.value_or(0);
    return max > 0 ? max : defaultMaxHeroes;
}

// ---- StageScene

engine::Node* BattleScene::getEffectLayer(EffectLayer layer) {
    switch (layer) {
    case EffectLayer::back: return &map_->getBackEffectLayer();
    case EffectLayer::roles: return &map_->getRoleLayer();
    default: return &map_->getFrontEffectLayer();
    }
}

void BattleScene::shake(int times, int range1, int range2) {
    shake_->play(times, BattleDefine::TIME_PER_SHAKE, range1, range2, {});
}

bool BattleScene::checkIsTargetCanAttack(const Role& role) { return TargetManager::checkIsTargetCanAttack(role); }

// In a safe area no player can be attacked, and the colours of the hit point bars show that.
void BattleScene::onSafeAreaChanged(Role& role, bool) {
    if (role.isMainPlayerType()) refreshLooks();
    else if (auto* hero = dynamic_cast<Hero*>(&role)) hero->updateHpBar();
}

void BattleScene::onDied(Role& role) {
    // The player lets go of a dead target at once, not only when the actor is removed from the
    // map.
    clearTarget(role);
    if (actorId(getCurPlayerId()) == role.getObjId()) uiManager().closeUI(Screen::PlayerMenuUI);
}

void BattleScene::clearTarget(const Obj& gone) {
    if (player_ && player_->getTargetObj() == &gone) player_->setTargetObj(nullptr);
}

// ---- a frame

void BattleScene::onFrame(float seconds) {
    perFrameToShow();
    // Outside the limit of updateChangedActors(), so the main player acts in every frame, however
    // crowded the map is.
    if (player_) player_->act();
    Fights::onFrame(seconds);
    updateChangedActors();
    actFollowers(seconds);
    hurts_.onFrame(map_->getFrontEffectLayer());
}

// At most four actors with a changed state act per frame.
void BattleScene::updateChangedActors() {
    toAct_.clear();
    // Begins after the actor who had the last turn and wraps around, so that low ids don't take
    // all the turns. With actors 1 to 6 and lastInTurn_ 4, the order is 5, 6, 1, 2, 3, 4. This
    // also works if actor 4 has left, as upper_bound() only needs the number.
    auto next = objects_.upper_bound(lastInTurn_);
    for (auto one = next; one != objects_.end(); ++one) toAct_.push_back(one->second);
    for (auto one = objects_.begin(); one != next; ++one) toAct_.push_back(one->second);
    int acts = 0;
    for (const Ref<Obj>& object : toAct_) {
        if (object->dead()) continue;
        // An actor whose act() returns 0 doesn't use up the limit, so idle actors don't hold up
        // the others.
        guarded("scene object", [&] { acts += object->act(); });
        if (acts < actsPerFrame) continue;
        // Only reached when the limit is used up. Otherwise everybody has had a turn, and
        // lastInTurn_ can stay as it is.
        lastInTurn_ = object->getObjId();
        return;
    }
}

// ---- changes of map

void BattleScene::changeMap() {
    // Needs the old map's id, so it must come before map_->changeMap().
    stopFlowerEffect(map_->getMapId());
    removeCloud();
    clearMap();
    map_->changeMap(sceneModel().getCurSceneId());
    showMapEffects();
    audioEngineManager().playMapMusic(map_->getMapId());
    // There is no player yet if the record came while the old map was still shown: the
    // InitMainPlayer listener leaves that case to this line.
    if (!player_) return createPlayer();
    player_->showCompanions();
    player_->refreshLooks();
    player_->resetPlayerState(player_->getVo().getPosition());
}

void BattleScene::resetPlayerPos(Vec2 at) {
    if (!player_) return;
    player_->resetPlayerState(at);
    player_->setIsFlyMap(false);
}

}

/*
 * Keeps the map's objects in step with the model's records and decides which are drawn. Model
 * events create and remove objects, filed by AoiId; a watcher on the grid reports which ids enter
 * or leave the area around the player, and objects gain or lose their render objects accordingly.
 * Existing and being drawn are thus separate states. The main player is exempt from this showing
 * and hiding, and drops bound for the bag have their own list and are drawn from the start.
 */
#include "core/base/Stage.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/define/SceneConsts.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/AoiManager.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/scene_objects/ActorEvents.h"
#include "qkgame/view/scene/scene_objects/drops/CollectBuffSo.h"
#include "qkgame/view/scene/scene_objects/drops/CollectDropSo.h"
#include "qkgame/view/scene/scene_objects/drops/DropSo.h"
#include "qkgame/view/scene/scene_objects/fixtures/NpcSo.h"
#include "qkgame/view/scene/scene_objects/fixtures/SceneEffectSo.h"
#include "qkgame/view/scene/scene_objects/fixtures/StatueSo.h"
#include "qkgame/view/scene/scene_objects/fixtures/TriggerSo.h"
#include "qkgame/view/scene/scene_objects/monsters/RobotSo.h"
#include "qkgame/view/scene/util/SceneUtil.h"

MainPlayerSo* SceneView::getMainPlayer() const { return mainPlayerSo_.get(); }

BaseSo* SceneView::getActorByAoiid(int aoiId) const { return findIn(sceneObjects_, aoiId); }

template <class So> static So* objectOf(const SceneView& view, const ObjectVo* record) {
    // Null has three causes: the model has no such record, the record has no object here, or the
    // object is of another class. Callers must expect it even for an id that the model knows.
    return record ? dynamic_cast<So*>(view.getActorByAoiid(record->getAoiObjID())) : nullptr;
}

BaseSo* SceneView::getObject(ActorId id) const { return objectOf<BaseSo>(*this, sceneModel().getActor(id)); }
ActorSo* SceneView::getActor(ActorId id) const { return objectOf<ActorSo>(*this, sceneModel().getActor(id)); }
PlayerSo* SceneView::getPlayer(ActorId id) const { return objectOf<PlayerSo>(*this, sceneModel().getPlayer(id)); }
ActorSo* SceneView::getMonster(ActorId id) const { return objectOf<ActorSo>(*this, sceneModel().getMonster(id)); }
NpcSo* SceneView::getNpc(int configId) const { return objectOf<NpcSo>(*this, sceneModel().getNpc(configId)); }

// ---- they come and go

// `updates`: the list of objects to update; null for those that need no updates.
template <class Added, class So> void SceneView::makeObjectOn(LiveList<BaseSo>* updates) {
    // The list is chosen once, at subscription, so the kind of event decides how its objects are
    // updated.
    sceneModel().listen<Added>(scope_,
                               [this, updates](const Added& added) { addObject(createSo<So>(&added.vo), updates); });
}

template <class Removed> void SceneView::removeObjectOn() {
    sceneModel().listen<Removed>(scope_, [this](const Removed& removed) { removeObject(removed.vo); });
}

void SceneView::listenToRecords() {
    using namespace SceneConsts::Events;
    makeObjectOn<AddPlayer, PlayerSo>(&update1FrameObject_);
    makeObjectOn<AddMonster, MonsterSo>(&update2FrameObject_);
    makeObjectOn<AddRobot, RobotSo>(&update2FrameObject_);
    makeObjectOn<AddCollectBuff, CollectBuffSo>(&update2FrameObject_);
    makeObjectOn<InitNPC, NpcSo>(&update2FrameObject_);
    makeObjectOn<InitExit, ExitsSo>(&update2FrameObject_);
    makeObjectOn<InitJumpPoint, JumpPointSo>(&update2FrameObject_);
    makeObjectOn<AddCollectDrop, CollectDropSo>(nullptr);
    makeObjectOn<AddStatue, StatueSo>(nullptr);
    makeObjectOn<InitSceneEffect, SceneEffectSo>(nullptr);

    // NPCs, exits, jump points and scene effects have no removal event here. They stay until
    // destroyAllObjects.
    removeObjectOn<RemovePlayer>();
    removeObjectOn<RemoveMonster>();
    removeObjectOn<RemoveCollectDrop>();
    removeObjectOn<DieCollectDrop>();
    removeObjectOn<RemoveCollectBuff>();
    removeObjectOn<RemoveStatue>();
    // Death is handled apart from removal, because a dead monster may still have an animation to
    // finish.
    sceneModel().listen<DieMonster>(scope_, [this](const DieMonster& died) { onDieMonster(died.vo); });

    eventBus().listen<Event::MainPlayerCampChange>(scope_, [this](auto&) { tellOthers(&BaseSo::onCampChange); });
    eventBus().listen<Event::MainPlayerUnionChange>(scope_, [this](auto&) { tellOthers(&BaseSo::onUnionChange); });
    eventBus().listen<Event::FeastUpdate>(scope_, [this](auto&) {
        for (auto& [aoiId, object] : sceneObjects_) {
            if (auto* thing = dynamic_cast<CollectDropSo*>(object.get())) thing->showName();
        }
    });
}

void SceneView::addObject(const Ref<BaseSo>& object, LiveList<BaseSo>* updates) {
    sceneObjects_[object->getAoiID()] = object;
    if (updates) updates->add(object);
}

void SceneView::removeObject(const ObjectVo& record) {
    // The entry is taken out before the object is destroyed, so a lookup made meanwhile can't find
    // a half-destroyed object. An unknown id is ignored.
    if (auto filed = sceneObjects_.extract(record.getAoiObjID())) filed.mapped()->destroy();
}

// A dying monster can't be found any more, but it is updated and drawn until its last animation has ended.
void SceneView::onDieMonster(MonsterVo& record) {
    // This reference keeps the monster alive through the function, although its entry is erased
    // below.
    Ref<MonsterSo> monster = objectOf<MonsterSo>(*this, &record);
    if (!monster) return removeObject(record);
    sceneObjects_.erase(record.getAoiObjID());

    // The callback holds only a weak reference: the map may be cleared before the animation ends,
    // and there is then nothing left to finish.
    Completion finish = [dying = WeakRef(monster)] {
        if (!dying) return;
        dying->showFallIntoSwimShoalAreaEffect();
        dying->destroy();
    };
    // Three endings, in order of priority: a special effect replaces the body at once, a monster
    // with a known hit point is thrown away from its place, and any other plays its ordinary
    // death. The effect takes its position from the record, since the monster is already destroyed
    // by then.
    if (record.getIsShowDeathEffects()) {
        finish();
        showSceneEffectAnimation(record.getDeathEffects(), record.getPosition());
    } else if (std::optional<Vec2> hitFrom = monster->getBeatFlyPoint()) {
        monster->doBeatFly(*hitFrom, finish);
    } else {
        monster->doDied(finish);
    }
}

void SceneView::destroyAllObjects() {
    // The map is emptied before the loop, so the loop runs over a private copy that calls made
    // during destruction can't change.
    for (auto& [aoiId, object] : std::exchange(sceneObjects_, {})) object->destroy();
    // Dying monsters have already left sceneObjects_ and can be reached only through this list.
    update2FrameObject_.each([](BaseSo& dying) { dying.destroy(); });
    update1FrameObject_.clear();
    update2FrameObject_.clear();
}

void SceneView::tellOthers(void (BaseSo::*news)()) {
    for (auto& [aoiId, object] : sceneObjects_) {
        // The news is about a change of the main player himself, and it concerns how the others
        // stand to him.
        if (object.get() != mainPlayerSo_.get()) (*object.*news)();
    }
}

// ---- drops lie for a moment and fly to the bag

void SceneView::addSceneDrop(Ref<DropVo> record) {
    auto drop = createSo<DropSo>(record);
    dropSceneObjects_[record->getAoiObjID()] = drop;
    update2FrameDrops_.add(drop);
    // Drawn at once, without waiting for the grid to report it.
    drop->createRenderObject(*backEffectLayer_);
    drop->startAnimation();
}

void SceneView::removeSceneDrop(int aoiId) {
    if (auto filed = dropSceneObjects_.extract(aoiId)) filed.mapped()->destroy();
}

// On leaving a map, drops fly off at once, or they would lie on the next map.
void SceneView::finishSceneDrops() {
    for (const auto& [aoiId, drop] : std::exchange(dropSceneObjects_, {})) {
        // The cast holds because addSceneDrop files nothing but DropSo here. The flight must be
        // finished before the drop is destroyed.
        static_cast<DropSo&>(*drop).finish();
        drop->destroy();
    }
}

// ---- who is drawn

void SceneView::startWatching() {
    // The area is placed around the entry point, so watching can begin before the main player's
    // figure exists.
    Vec2 middle = SceneUtil::getSceneCenterByMainPlayerPos(sceneModel().getSceneInfo()->getEnterPos());
    // Half the stage plus a border on each side, so objects are drawn before they come into sight.
    // The camera's offset widens the height, whatever its sign: a stage of 1280 by 720 with a
    // border of 100 and an offset of -60 would give 740 by 520.
    Size half{stage().width() / 2 + SceneConsts::ScreenBorder,
              stage().height() / 2 + SceneConsts::ScreenBorder + std::abs(BattleDefine::MAP_CAMER_OFFSETY)};
    auto enter = [this](std::span<const AoiId> ids) {
        for (AoiId id : ids) onEnterView(id);
    };
    auto leave = [this](std::span<const AoiId> ids) {
        for (AoiId id : ids) onLeaveView(id);
    };
    // Both callbacks use this view, so the watcher must be removed before the view goes.
    watcherId_ = aoiManager().addWatcher(middle, half.width, half.height, ObjectType::All, enter, leave);
}

void SceneView::stopWatching() {
    // An id of 0 means that nothing is being watched, which makes a second call harmless.
    if (watcherId_) aoiManager().removeWatcher(std::exchange(watcherId_, 0));
    // The waiting ids belong to the map being left and could match other objects on the next one.
    delayEnterAoiIds_.clear();
}

// The grid reports a record before the model does, so the record may not have an object yet.
void SceneView::onEnterView(int aoiId) {
    if (BaseSo* object = getActorByAoiid(aoiId)) show(*object);
    else delayEnterAoiIds_.push_back(aoiId);
}

void SceneView::showDelayedEnters() {
    // Each id gets one more chance. One that still has no object is dropped, not queued again.
    for (int aoiId : std::exchange(delayEnterAoiIds_, {})) {
        if (BaseSo* object = getActorByAoiid(aoiId)) show(*object);
    }
}

void SceneView::show(BaseSo& object) {
    if (&object == mainPlayerSo_.get()) return;
    guarded("scene object", [&] { createRenderObjectInScene(object); });
    bool isTarget = mainPlayerSo_ && mainPlayerSo_->getTarget() == &object;
    if (isTarget) object.setChoosed(true);  // its ring has gone with the last render object
}

void SceneView::onLeaveView(int aoiId) {
    BaseSo* object = getActorByAoiid(aoiId);
    // Only the drawing goes. The object stays filed and is drawn again when its id next enters the
    // view.
    if (object && object != mainPlayerSo_.get()) object->destroyRenderObject();
}

void SceneView::createRenderObjectInScene(BaseSo& object) {
    constexpr int amongObjects = 2, inFrontOfObjects = 3;  // `eff_layer` of a map's effects
    if (object.isSceneEffectType()) {
        int layer = static_cast<SceneEffectVo&>(object.getVo()).getEffectLayer();
        // Layer 2 puts an effect among the objects and 3 in front of them; any other value puts it
        // behind.
        if (layer == amongObjects) object.createRenderObject(*sceneObjectLayer_);
        else object.createRenderObject(layer == inFrontOfObjects ? *frontEffectLayer_ : *backEffectLayer_);
    } else if (object.isExitType() || object.isJumpPointType()) {
        object.createRenderObject(*backEffectLayer_);
    } else {
        // Other objects stand on the middle layer but also receive the front and back layers, for
        // parts that belong above or below it.
        object.createRenderObject(*sceneObjectLayer_, frontEffectLayer_.get(), backEffectLayer_.get());
    }
}

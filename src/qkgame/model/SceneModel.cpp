/*
 * Holds the records of the current map and everything on it, and of the main player, who outlives
 * a change of map. enterScene() clears the old map, builds the new one and then puts the player on
 * it; views follow by the events sent on the way. The server's player data may come before its
 * map, in which case it is held back until that map is entered.
 */
#include "qkgame/model/SceneModel.h"

#include "core/Kept.h"
#include "modules/master/Master.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/model/util/AoiManager.h"
#include "qkgame/model/util/FindPathUtil.h"

SceneModel& sceneModel() { return kept<SceneModel>(); }

const SceneGraphVo& SceneModel::getSceneGraph() { return sceneGraphVo_ ? *sceneGraphVo_ : sceneGraphVo_.emplace(); }

// True between noteNextMap(), which changes only the player's record, and enterScene().
bool SceneModel::isLeavingMap() const { return getCurSceneId() != master().getCurMapId(); }

Event::MapChange SceneModel::enterScene(int mapId, Vec2 at, bool isRelogin) {
    const SceneRow& scene = getMapConfig(mapId);
    if (isEntered_) leaveScene();
    // Read before sceneInfoVo_ is replaced, as the returned event names both maps.
    int oldMapId = getCurSceneId();
    MapType oldMapType = getCurMapType();

    sceneInfoVo_ = std::make_unique<SceneInfoVo>(scene);
    master().attributes().mapId = mapId;
    drawLimits().enter(scene);
    findPathUtil().initMap(sceneInfoVo_->getMapFindpathData(), scene.maptype != BattleDefine::MAP_TYPE_MAZE);
    // getStandingPlace() searches with findPathUtil(), so initMap() must have run for this map.
    sceneInfoVo_->setEnterPos(getStandingPlace(at));

    // Emptied in any case: data held back for a different map is dropped here.
    std::optional<PlayerData> heldBack = std::exchange(cacheMainPlayerData_, std::nullopt);
    if (heldBack && heldBack->mapId == mapId) {
        // the world shows the player anew, as this record changes without events
        if (mainPlayerVo_) dispatch(SceneConsts::Events::RemovePlayer{*mainPlayerVo_});
        fillMainPlayer(*heldBack);
    }
    // Set before EnterScene is sent, so that its listeners already find him at the entrance.
    if (mainPlayerVo_) mainPlayerVo_->setPosition(sceneInfoVo_->getEnterPos());

    aoiManager().initialize();
    isEntered_ = true;
    dispatch(SceneConsts::Events::EnterScene{mapId});
    // Comes after aoiManager().initialize(), since the player is registered here.
    if (mainPlayerVo_) initMainPlayer(sceneInfoVo_->getEnterPos());
    initFixtures(scene);
    return {oldMapId, oldMapType, mapId, getCurMapType(), isRelogin && oldMapId == mapId};
}

void SceneModel::leaveScene(bool keep) {
    isEntered_ = false;
    // Goes over a copy, so a destroy() that changes the list doesn't disturb the loop.
    for (const auto& [id, vo] : Records<AoiId, ObjectVo>(objects_.all)) vo->destroy();
    dispatch(SceneConsts::Events::LeaveScene{keep});
    // Only after the event, so that its listeners can still look up the objects.
    objects_ = {};
    aoiManager().finalize();
}

void SceneModel::noteNextMap(int mapId) {
    master().attributes().mapId = mapId;
    if (getOldMapType() == BattleDefine::MAP_TYPE_ASYN_1V1) eventBus().dispatch(Event::LeaveArenaBattleScene{});
}

void SceneModel::reset() {
    leaveScene();
    dispatch(SceneConsts::Events::ResetScene{});
    sceneInfoVo_ = nullptr;
    mainPlayerVo_ = nullptr;
    cacheMainPlayerData_.reset();
    needChangeMapFly_ = false;
}

// A handler of a move may add and remove records, so this goes over a copy of the lists.
void SceneModel::update() {
    movers_.clear();
    for (const auto& [id, player] : objects_.player) movers_.push_back(player);
    for (const auto& [id, monster] : objects_.monster) movers_.push_back(monster);
    // The copies hold references, so a record removed by an earlier handler stays alive and still
    // gets this update.
    for (const Ref<MoveableVo>& mover : movers_) mover->update();
    // Otherwise removed records would be kept alive until the next round.
    movers_.clear();
}

BattleDefine::Direction SceneModel::getInitDirection() const {
    if (!sceneInfoVo_) return BattleDefine::DIRECTION_RIGHT_DOWN;
    return BattleDefine::Direction(sceneInfoVo_->getSceneConfig().init_direction);
}

Vec2 SceneModel::getStandingPlace(Vec2 wanted) const {
    if (!sceneInfoVo_) return wanted;
    // The wanted place is moved to the nearest one where he can stand. Only if there is none does
    // the map's own safe place serve.
    if (std::optional<Vec2> near = findPathUtil().findNearestVilidPoint(wanted)) return *near;
    const SceneRow& scene = sceneInfoVo_->getSceneConfig();
    warnOnce("the player was put where nobody can stand, on map " + std::to_string(scene.id));
    return {scene.safeposx, scene.safeposy - float(sceneInfoVo_->getGridOffsetY())};
}

void SceneModel::setMainPlayerData(const PlayerData& data) {
    // Data for another map must not touch the present player. enterScene() takes it up if it is
    // for the map being entered.
    if (sceneInfoVo_ && sceneInfoVo_->getSceneId() != data.mapId) {
        cacheMainPlayerData_ = data;
        return;
    }
    cacheMainPlayerData_.reset();
    if (mainPlayerVo_ && mainPlayerVo_->isRegisterToAoi()) {
        dispatch(SceneConsts::Events::RemovePlayer{*mainPlayerVo_});
        // Must happen before the new data is filled in, while the record still has the id it is
        // listed under.
        objects_.player.erase(mainPlayerVo_->getObjId());
        discard(*mainPlayerVo_);
    }
    fillMainPlayer(data);
    // Before the map is entered only the record is filled, and enterScene() registers him later.
    if (isEntered_) initMainPlayer(getStandingPlace(mainPlayerVo_->getPosition()));
}

void SceneModel::fillMainPlayer(const PlayerData& data) {
    // An existing record is refilled rather than replaced, so references to it stay valid.
    if (mainPlayerVo_) mainPlayerVo_->setMainPlayerData(data);
    else mainPlayerVo_ = make<MainPlayerVo>(data);
}

void SceneModel::initMainPlayer(Vec2 at) {
    // The place must be right before he is registered and shown.
    mainPlayerVo_->setPosition(at);
    mainPlayerVo_->updateDataByChangeScene();
    mainPlayerVo_->registerManually();
    // He is listed twice, under different ids: among all objects and among the players.
    objects_.all[mainPlayerVo_->getAoiObjID()] = mainPlayerVo_;
    objects_.player[mainPlayerVo_->getObjId()] = mainPlayerVo_;
    dispatch(SceneConsts::Events::InitMainPlayer{*mainPlayerVo_});
}

void SceneModel::initMainPlayerBuff(const std::vector<BuffData>& list) {
    // Without a main player the buffs are dropped, not kept for later. This also holds for the
    // three methods below.
    if (mainPlayerVo_) mainPlayerVo_->initBuffList(list);
}

void SceneModel::addMainPlayerBuff(const BuffData& buff) {
    if (mainPlayerVo_) mainPlayerVo_->addBuff(buff);
}

void SceneModel::updateMainPlayerBuff(const BuffData& buff) {
    if (mainPlayerVo_) mainPlayerVo_->updateBuff(buff);
}

void SceneModel::removeMainPlayerBuff(int buffId) {
    if (mainPlayerVo_) mainPlayerVo_->removeBuff(buffId);
}

#include "modules/sceneProxy/SceneProxyInterface.h"

#include "core/Kept.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"

namespace {

// The door to the world of qkgame/.
class NewSceneProxy final : public SceneProxyInterface {
    static MainPlayerSo* figure() { return SceneController::getMainPlayerSo(); }

    // ---- orders
    void playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions walk) override {
        SceneController::mainPlayerMoveTo(
            mapId, to, {.onArrive = walk.onArrive, .radius = walk.radius, .autoFind = true, .fly = walk.fly});
    }
    void talkNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly) override {
        SceneController::playerGotoNpc(mapId, npcId, fly);
    }
    void playerRockerMove(Vec2 aim) override { SceneController::playerRockerMove(aim); }
    void playerRockerStand() override { SceneController::playerRockerStand(); }
    void playerDoJump() override { SceneController::playerDoJump(); }
    void playerUpRide() override { SceneController::playerRideChange(true); }
    void playerDownRide() override { SceneController::playerRideChange(false); }
    void playerUpdateDirection(Vec2 towards) override {
        if (figure()) figure()->updateDirection(towards);
    }

    void useSkill(int skillId) override { SceneController::playerTryAttack(skillId); }
    void playerAutoCollect(ActorId thing) override {
        if (figure()) sceneView()->playerGather(thing);
    }
    void setPlayerTargetId(ActorId id) override { SceneController::setMainPlayerTargetId(id); }
    void resetPlayerTargetId() override { SceneController::setMainPlayerTargetId(ActorId::None); }
    void playerChangeTarget(bool showMsg) override { SceneController::playerChangeTarget(showMsg); }
    void playerRelive(ActorId id, Vec2 at, std::int64_t hp) override { SceneController::playerRelive(id, at, hp); }
    void playerUpdateTitle() override { SceneController::updateMainPlayerTitleRo(); }

    // ---- about the main player
    MainPlayerVo* getPlayer() const override { return SceneController::getMainPlayerVo(); }
    std::optional<Vec2> getPlayerPosition() const override { return SceneController::getMainPlayerPosition(); }
    std::optional<StateConsts::States> getPlayerState() const override {
        if (!figure()) return std::nullopt;
        return StateConsts::States(figure()->getStatesConsts());
    }
    bool playerIsChangeMapIng() const override { return MainPlayerStateUtil::getPlayerIsChangingMap(); }
    bool playerIsAutoFindPath() const override { return MainPlayerStateUtil::getPlayerIsAutoFinding(); }
    BattleDefine::RideState getPlayerRideState() const override {
        return figure() ? figure()->getMountStatesConsts() : StateConsts::MountStates::Down;
    }
    bool isInNpcTalk(int mapId, int npcId) const override {
        return MainPlayerStateUtil::getPlayerTalkToNpc(mapId, npcId);
    }
    bool isCanFlyMapPreCheck(int targetMapId, bool showMsg) const override {
        return MainPlayerStateUtil::getPlayerCanFly(targetMapId, showMsg);
    }

    // ---- about others
    ActorId getPlayerTargetId() const override { return SceneController::getMainPlayerTargetId(); }
    ActorVo* getRoleByRoleId(ActorId id) const override { return SceneController::getActorVo(id); }
    ActorId getRoleIdByTemplateId(int configId) const override {
        MonsterVo* monster = sceneModel().getMonsterByConfigId(configId);
        return monster ? monster->getMonID() : ActorId::None;
    }
    Vec2 getDupBossPt() const override { return SceneController::getOneBossPt(); }

    // ---- about the map
    bool hasScene() const override { return sceneModel().getSceneInfo(); }
    int getCurMapId() const override { return sceneModel().getCurSceneId(); }
    BattleDefine::MapType getCurMapType() const override { return MapTypeUtil::getCurMapType(); }
    bool isSafeGrid(Vec2 at) const override { return sceneModel().isSafeGrid(at); }
};

}

const SceneRow& SceneProxyInterface::getMapConfigByeMapId(int mapId) { return SceneModel::getMapConfig(mapId); }

SceneProxyInterface& sceneProxy() {
    return kept().get<NewSceneProxy>(typeNumber<NewSceneProxy>(), [] { return NewSceneProxy(); });
}

/*
 * Puts the scene controllers, the scene model and the scene view behind one interface for the
 * newer world. The class hands commands and questions on, for the greater part to SceneController
 * and MainPlayerStateUtil. The shared methods after it combine those virtual calls with data from
 * the scene model, so they serve either world. The hero, his figure and the view aren't stored:
 * they are fetched anew on each call, because they come and go with the map. sceneProxy() at the
 * end chooses the world by the config.
 */
#include "modules/sceneProxy/SceneProxyInterface.h"

#include "core/Config.h"
#include "core/Kept.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "qkgame/control/SceneController.h"
#include "qkgame/control/TargetController.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerStateUtil.h"
#include "qkgame/view/scene/scene_objects/companions/PetSo.h"
#include "qkgame/view/scene/scene_objects/fixtures/NpcSo.h"

namespace {

// Holds no state of its own. mazeJump() and pushConfigJumpPoint() aren't overridden, so here they
// keep their empty bodies from the interface.
class NewSceneProxy final : public SceneProxyInterface {
    // May be null, so the methods below test it before they use it.
    static MainPlayerSo* hero() { return SceneController::getMainPlayerSo(); }

    // ---- commands
    bool playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions walk) override {
        // Path finding is on for every walk that comes this way, and the caller's queueWhenBusy
        // travels on as `force`.
        return SceneController::mainPlayerMoveTo(mapId, to,
                                                 {.onArrive = std::move(walk.onArrive),
                                                  .radius = walk.radius,
                                                  .autoFind = true,
                                                  .fly = walk.fly,
                                                  .force = walk.queueWhenBusy});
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
        if (hero()) hero()->updateDirection(towards);
    }
    void playerFlyIntoMap(Call<void()> onEnd) override { SceneController::playerFlyIntoMap(std::move(onEnd)); }

    void useSkill(int skillId) override { SceneController::playerTryAttack(skillId); }
    void playerAutoCollect(ActorId thing) override {
        // The view isn't tested by itself: this relies on there being a view whenever there is a
        // hero. addSceneDrop() relies on the same.
        if (hero()) sceneView()->playerGather(thing);
    }
    void setPlayerTargetId(ActorId id) override { SceneController::setMainPlayerTargetId(id); }
    // None is the value for no target. useChariotSkill() compares with it to decide whether it has
    // to look for an enemy.
    void resetPlayerTargetId() override { SceneController::setMainPlayerTargetId(ActorId::None); }
    void playerChangeTarget() override { SceneController::playerChangeTarget(); }
    void playerRelive(ActorId id, Vec2 at, std::int64_t hp) override { SceneController::playerRelive(id, at, hp); }
    void playerRiseWhereHeLies() override { SceneController::reviveInPlace(); }
    void playerUpdateTitle() override { SceneController::updateMainPlayerTitleRo(); }
    void playerShowEffect(int effectId) override {
        // The hero can exist before his figure does, so both are tested.
        if (hero() && hero()->getRo()) hero()->getRo()->playTempEffect(effectId);
    }
    void petSay(const std::string& text, float seconds) override {
        // hasPet() tests the hero as well as the pet, which covers both dereferences.
        if (hasPet()) hero()->getPetSo()->say(text, seconds);
    }

    // ---- the main player's state
    MainPlayerVo* getPlayer() const override { return SceneController::getMainPlayerVo(); }
    std::optional<Vec2> getPlayerPosition() const override { return SceneController::getMainPlayerPosition(); }
    std::optional<StateConsts::States> getPlayerState() const override {
        // An empty optional equals no state, so without a hero getPlayerIsWait(),
        // getPlayerIsDead() and the like are false.
        if (!hero()) return std::nullopt;
        return StateConsts::States(hero()->getStatesConsts());
    }
    bool playerIsChangeMapIng() const override { return MainPlayerStateUtil::getPlayerIsChangingMap(); }
    bool playerIsAutoFindPath() const override { return MainPlayerStateUtil::getPlayerIsAutoFinding(); }
    BattleDefine::RideState getPlayerRideState() const override {
        // Without a hero the answer is Down, and a caller can't tell it from that of a hero who
        // reports Down himself.
        return hero() ? hero()->getMountStatesConsts() : StateConsts::MountStates::Down;
    }
    bool getRideIsChanging() const override { return hero() && hero()->getRideIsChanging(); }
    bool isInNpcTalk(int mapId, int npcId) const override {
        return MainPlayerStateUtil::getPlayerTalkToNpc(mapId, npcId);
    }
    std::optional<int> whyNotFly(int targetMapId) const override { return MainPlayerStateUtil::whyNotFly(targetMapId); }
    std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId) const override {
        return MainPlayerStateUtil::whyNotFlyTo(to, mapId);
    }
    bool hasPet() const override { return hero() && hero()->getPetSo(); }
    const engine::Node* getPlayerFigure() const override {
        return hero() && hero()->getRo() ? hero()->getRo()->getNode() : nullptr;
    }

    // ---- other actors
    ActorId getPlayerTargetId() const override { return SceneController::getMainPlayerTargetId(); }
    ActorVo* getRoleByRoleId(ActorId id) const override { return SceneController::getActorVo(id); }
    bool isCanAttack(ActorId id) const override {
        const BaseSo* object = SceneController::getActorSo(id);
        // The order matters: the object has to exist before it is asked, and things to collect are
        // refused before TargetController judges the rest.
        return object && !object->isCollectType() && TargetController::checkIsTargetCanAttack(*object);
    }
    void updateNpcStatus(int npcId) override {
        if (NpcSo* npc = SceneController::getNpcSo(npcId)) npc->upadteQuestionMarkImg();
    }
    void npcSay(int npcId, const std::string& markup, float seconds) override {
        if (NpcSo* npc = SceneController::getNpcSo(npcId)) npc->say(markup, seconds);
    }

    // ---- the map
    int getCurMapId() const override { return sceneModel().getCurSceneId(); }
    BattleDefine::MapType getCurMapType() const override { return MapTypeUtil::getCurMapType(); }
    Vec2 toWindow(Vec2 mapPoint) const override {
        // Without a view the point comes back unchanged, still in map coordinates.
        return sceneView() ? sceneView()->rootNode().convertToWorldSpace(mapPoint) : mapPoint;
    }

    void addSceneDrop(const DropData& drop) override {
        if (hero()) sceneView()->addSceneDrop(createVo<DropVo>(drop));
    }

    // ---- pictures of the world
    void showGroundAlone(const Call<void(engine::Node&)>& use) override {
        // Fetches the view again on each call, so that layers are shown again only if there is
        // still a view after `use` has run.
        auto showAllElse = [](bool on) {
            if (!sceneView()) return;
            sceneView()->sceneObjectLayer().setVisible(on);
            sceneView()->frontEffectLayer().setVisible(on);
            sceneView()->backEffectLayer().setVisible(on);
        };
        showAllElse(false);
        // The layers come back only if control returns from here. An exception that got past
        // guarded() would leave the figures hidden.
        guarded("the ground alone", [&] { use(mainScene().newSceneLayer()); });
        showAllElse(true);
    }
    void keepNamesClearOf(std::span<const Rect> inWindow) override {
        // Without a view the areas are dropped, not remembered, so the caller has to send them
        // again later.
        if (sceneView()) sceneView()->namePlates().setCovered(inWindow);
    }
};

}

// The enemy may be out of the skill's range, because the chariot drives there first.
static ActorId nearestEnemy(const SceneProxyInterface& proxy) {
    // getOthers() has already left out the main player, so he can't become his own target.
    std::vector<ActorVo*> enemies = SceneProxyInterface::getOthers();
    std::erase_if(enemies, [&](ActorVo* other) { return !proxy.isCanAttack(other->getObjId()); });
    Vec2 here = proxy.getPlayerPosition().value_or(Vec2{});
    // Of two enemies at the same distance the first in the list wins, and getOthers() lists
    // players before monsters.
    auto nearest =
        std::ranges::min_element(enemies, {}, [&](ActorVo* enemy) { return (enemy->getPosition() - here).length(); });
    return nearest == enemies.end() ? ActorId::None : (*nearest)->getObjId();
}

// Keeps a target that is already selected and looks for the nearest enemy only if there is none.
// The target has to be set before the skill is looked up, because the model finds the skill by the
// target.
void SceneProxyInterface::useChariotSkill() {
    constexpr int textNoTarget = 100088;
    if (getPlayerTargetId() == ActorId::None) setPlayerTargetId(nearestEnemy(*this));
    // Asks again instead of using the result of the search, because nearestEnemy() may have
    // returned None too.
    if (getPlayerTargetId() == ActorId::None) return refuse(textNoTarget);
    // If the model has no skill for this target, nothing is cast and nothing is said, but the
    // target stays selected.
    if (std::optional<int> skillId = sceneModel().getChangingFigureSkill(getPlayerTargetId())) useSkill(*skillId);
}

// The reason goes to isAllowedOrSay() as it is: an empty one means that the player may fly, as in
// isCanFlyMapPreCheck().
bool SceneProxyInterface::mayFlyOrSay(int targetMapId) const { return isAllowedOrSay(whyNotFly(targetMapId)); }

bool SceneProxyInterface::mayFlyToOrSay(Vec2 to, std::optional<int> mapId) const {
    return isAllowedOrSay(whyNotFlyTo(to, mapId));
}

bool SceneProxyInterface::getPlayerIsConvoying() const { return getPlayer() && getPlayer()->getConvoyLevel() > 0; }

bool SceneProxyInterface::getPlayerIsInWater() const {
    std::optional<Vec2> at = getPlayerPosition();
    // Deep and shallow water both count. Without a position the answer is false, and the model
    // isn't asked.
    return at && (sceneModel().isSwimGrid(*at) || sceneModel().isShoalGrid(*at));
}

std::optional<Vec2> SceneProxyInterface::getPlayerPositionInWindow() const {
    std::optional<Vec2> at = getPlayerPosition();
    return at ? std::optional(toWindow(*at)) : std::nullopt;
}

const MonsterRow* SceneProxyInterface::getMonsterConfig(ActorId id) {
    const MonsterVo* monster = sceneModel().getMonster(id);
    return monster ? &monster->getConfig() : nullptr;
}

// The pointers are borrowed from the model, which owns the actors. Use them at once, as
// nearestEnemy() does, and don't keep them while the game runs on.
std::vector<ActorVo*> SceneProxyInterface::getOthers() {
    std::vector<ActorVo*> others;
    for (const auto& [id, player] : sceneModel().getAllPlayers())
        if (!player->isMainPlayer()) others.push_back(player.get());
    for (const auto& [id, monster] : sceneModel().getAllMonsters()) others.push_back(monster.get());
    return others;
}

ActorId SceneProxyInterface::getRoleIdByTemplateId(int configId) {
    const MonsterVo* monster = sceneModel().getMonsterByConfigId(configId);
    return monster ? monster->getMonID() : ActorId::None;
}

Vec2 SceneProxyInterface::getDupBossPt() const {
    // Takes the first boss or elite monster in the model's own order. If there are several,
    // neither rank nor distance decides.
    for (const auto& [id, monster] : sceneModel().getAllMonsters()) {
        MonsterVo::Type type = monster->getType();
        if (type == BattleConsts::MONSTER_TYPE_BOSS || type == BattleConsts::MONSTER_TYPE_ELITE)
            return monster->getPosition();
    }
    return getPlayerPosition().value_or(Vec2{});
}

const SceneRow& SceneProxyInterface::getMapConfigByeMapId(int mapId) { return SceneModel::getMapConfig(mapId); }

// Declared here and not in the header, so that features get their world from sceneProxy().
SceneProxyInterface& earlierSceneProxy();  // EarlierSceneProxy.cpp

SceneProxyInterface& sceneProxy() {
    // The setting is read on each call. A reference that is kept while the setting changes stays
    // with the former world, and so does the effect stored by setChangeMapEffect(), because each
    // world's object has its own.
    if (!config().EnableNewScene) return earlierSceneProxy();
    return kept<NewSceneProxy>();
}

/*
 * Carries out the commands and queries of SceneProxyInterface on the world in the earlier
 * namespace. Figures, targets and the map come from the battle scene and its main player, while
 * data such as health comes from sceneModel(). The class keeps no state: root() and hero() are
 * asked anew in each call, because either can be null. Commands then mostly do nothing, and
 * queries give a neutral answer such as nullopt, false or 0. Where only hero() is tested before
 * root() is used, a main player is taken to imply a scene.
 */
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/fights/TargetManager.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/earlier/map/Npc.h"
#include "qkgame/earlier/others/ScenePet.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/render/NamePlates.h"

namespace {

namespace BattleInterface = earlier::BattleInterface;
namespace Flights = earlier::Flights;
namespace PlayerManager = earlier::PlayerManager;
using earlier::BattleScene, earlier::Npc, earlier::Player;
namespace Fights = earlier::Fights;

class EarlierSceneProxy final : public SceneProxyInterface {
    static BattleScene* root() { return earlier::battleScene(); }
    static Player* hero() { return earlier::mainPlayer(); }

    // ---- commands
    bool playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions walk) override {
        // An unset fly counts as false, and the one value sets both needToFly and crossFly.
        bool flies = walk.fly.value_or(false);
        return BattleInterface::playerMoveTo(mapId, to,
                                             {.range = walk.radius,
                                              .needToFly = flies,
                                              .callback = std::move(walk.onArrive),
                                              .queueWhenBusy = true,
                                              .crossFly = flies});
    }
    void talkNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly) override {
        BattleInterface::talkNpc(mapId, npcId, fly.value_or(false));
    }
    void playerRockerMove(Vec2 aim) override { PlayerManager::playerRockerMove(aim); }
    void playerRockerStand() override { PlayerManager::playerRockerStand(); }
    void playerDoJump() override { PlayerManager::playerDoJump(); }
    void playerUpRide() override { BattleInterface::playerUpRide(); }
    void playerDownRide() override { BattleInterface::playerDownRide(); }
    void playerUpdateDirection(Vec2 towards) override {
        if (hero()) hero()->updateDirection(towards);
    }
    void playerFlyIntoMap(Call<void()> onEnd) override { Flights::flyIntoMapCreate(std::move(onEnd)); }
    void mazeJump(Vec2 to) override { PlayerManager::mazeJump(to); }

    void useSkill(int skillId) override { Fights::attackWith(skillId); }
    void playerAutoCollect(ActorId thing) override {
        if (!hero()) return;
        // The skill is started by its id alone, so the thing must have become the target before
        // this call.
        setPlayerTargetId(thing);
        Fights::playerUseSkill(BattleDefine::COLLECT_SKILL_ID);
    }
    void setPlayerTargetId(ActorId id) override {
        // The result of getObj is passed on even if it is null, which leaves the player without a
        // target. resetPlayerTargetId relies on this when it passes ActorId::None.
        if (hero()) hero()->setTargetObj(root()->getObj(id));
    }
    void resetPlayerTargetId() override { setPlayerTargetId(ActorId::None); }
    void playerChangeTarget() override {
        constexpr int textNoTarget = 86100;
        if (!hero()) return;
        // If no next target is found, the present one is kept. The refusal appears only if he has
        // none at all.
        if (earlier::Obj* next = earlier::TargetManager::getTabTarget()) hero()->setTargetObj(next);
        else if (!hero()->getTargetObj()) refuse(textNoTarget);
    }
    void playerRelive(ActorId id, Vec2 at, std::int64_t hp) override {
        PlayerVo* player = sceneModel().getPlayer(id);
        // Ids of other players are ignored here. The given place goes through getStandingPlace
        // first, whereas playerRiseWhereHeLies uses his current position as it is.
        if (player && player->isMainPlayer() && hero()) hero()->playerRelive(sceneModel().getStandingPlace(at), hp);
    }
    void playerRiseWhereHeLies() override {
        // The test for death keeps a living player from being revived again. The call carries no
        // health, so he gets his maximum.
        if (hero() && getPlayer()->isDead()) hero()->playerRelive(hero()->getPosition(), getPlayer()->getMaxHp());
    }
    void playerUpdateTitle() override {
        if (hero()) hero()->refreshLooks();
    }
    void playerShowEffect(int effectId) override {
        if (hero()) EffectAnimationRo::playOnce(effectId, *hero());
    }
    void petSay(const std::string& markup, float seconds) override {
        // The cast gives null for a missing pet as well as for one of another class, and in both
        // cases nothing is said.
        auto* pet = hero() ? dynamic_cast<earlier::ScenePet*>(hero()->getPet()) : nullptr;
        if (pet) pet->speak(markup, seconds);
    }

    // ---- the main player's state
    MainPlayerVo* getPlayer() const override { return sceneModel().getMainPlayer(); }
    std::optional<Vec2> getPlayerPosition() const override {
        return hero() ? std::optional(hero()->getPosition()) : std::nullopt;
    }
    std::optional<StateConsts::States> getPlayerState() const override {
        if (!hero()) return std::nullopt;
        // Flying and collecting are asked first and so outrank the role state: a player who
        // collects while his state is ROLE_STATE_SKILL counts as Gather, not Attack.
        if (hero()->getIsFlyMap()) return StateConsts::States::Fly;
        if (hero()->getIsCollecting()) return StateConsts::States::Gather;
        // Several role states can share one answer: waiting and singing both count as Idle.
        switch (hero()->getState()) {
        case BattleDefine::ROLE_STATE_NIL:
        case BattleDefine::ROLE_STATE_WAIT:
        case BattleDefine::ROLE_STATE_SING: return StateConsts::States::Idle;
        case BattleDefine::ROLE_STATE_MOVE: return StateConsts::States::Move;
        case BattleDefine::ROLE_STATE_SKILL: return StateConsts::States::Attack;
        case BattleDefine::ROLE_STATE_DIZZY: return StateConsts::States::Dizzy;
        case BattleDefine::ROLE_STATE_JUMP: return StateConsts::States::Jump;
        case BattleDefine::ROLE_STATE_DIE: return StateConsts::States::Died;
        }
        // A role state that isn't listed above ends here, with the same answer as a missing
        // player.
        return std::nullopt;
    }
    bool playerIsChangeMapIng() const override { return hero() && hero()->getIsChangeMapIng(); }
    bool playerIsAutoFindPath() const override { return hero() && hero()->getIsAutoFindPath(); }
    BattleDefine::RideState getPlayerRideState() const override {
        // Without a figure in the scene he counts as dismounted, whatever his data says.
        return hero() ? getPlayer()->getIsRide() : BattleDefine::ROLE_RIDE_STATE_DOWN;
    }
    bool getRideIsChanging() const override { return false; }  // the server's answer changes it at once
    bool isInNpcTalk(int mapId, int npcId) const override { return BattleInterface::isInNpcTalk(mapId, npcId); }
    std::optional<int> whyNotFly(int targetMapId) const override { return PlayerManager::whyNotFly(targetMapId); }
    std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId) const override {
        return PlayerManager::whyNotFlyTo(to, mapId);
    }
    bool hasPet() const override { return hero() && hero()->getPet(); }
    const engine::Node* getPlayerFigure() const override { return hero(); }

    // ---- other actors
    ActorId getPlayerTargetId() const override {
        earlier::Obj* target = hero() ? hero()->getTargetObj() : nullptr;
        return target ? target->getObjId() : ActorId::None;
    }
    ActorVo* getRoleByRoleId(ActorId id) const override {
        // The figure is only tested for; what is returned is the model's data. An actor whom the
        // model knows but who has no figure in the scene gives nullptr.
        return root() && root()->getObj(id) ? sceneModel().getActor(id) : nullptr;
    }
    bool isCanAttack(ActorId id) const override {
        earlier::Obj* object = root() ? root()->getObj(id) : nullptr;
        // An id without an object in the scene can't be attacked; for the rest TargetManager
        // decides.
        return object && earlier::TargetManager::checkIsTargetCanAttack(*object);
    }
    void updateNpcStatus(int npcId) override {
        if (Npc* npc = root() ? root()->getMap().getNpc(npcId) : nullptr) npc->updateTaskStatus();
    }
    void npcSay(int npcId, const std::string& markup, float seconds) override {
        if (Npc* npc = root() ? root()->getMap().getNpc(npcId) : nullptr) npc->say(markup, seconds);
    }

    // ---- the map
    int getCurMapId() const override { return root() ? root()->getMap().getMapId() : 0; }
    BattleDefine::MapType getCurMapType() const override {
        return root() ? root()->getMap().getMapType() : BattleDefine::MapType{};
    }
    Vec2 toWindow(Vec2 mapPoint) const override {
        // The point is taken as one in the scene layer, so scrolling or scaling of that layer is
        // included. Without a scene it comes back unchanged.
        return root() ? root()->getMap().getSceneLayer().convertToWorldSpace(mapPoint) : mapPoint;
    }
    void pushConfigJumpPoint(const SceneJump& place, int jumpIndex) override {
        if (root()) root()->getMap().pushConfigJumpPoint(place, jumpIndex);
    }

    void addSceneDrop(const DropData& drop) override {
        // Asks for the main player rather than just the scene, so drops that arrive before he
        // exists are not added.
        if (hero()) root()->addSceneDrop(drop);
    }

    // ---- pictures of the world
    void showGroundAlone(const Call<void(engine::Node&)>& use) override {
        // Switches the role layer and both effect layers together. The scene is fetched at each
        // call, so one that goes away while use runs isn't touched afterwards.
        auto showAllElse = [](bool on) {
            if (!root()) return;
            const earlier::Map& map = root()->getMap();
            for (Layer* layer : {&map.getRoleLayer(), &map.getFrontEffectLayer(), &map.getBackEffectLayer()})
                layer->setVisible(on);
        };
        showAllElse(false);
        // The callback gets the whole scene node, in which the ground is left visible while the
        // other layers are hidden.
        if (root()) guarded("the ground alone", [&] { use(*root()); });
        // Without this step actors and effects would stay invisible. It turns the layers on
        // without recalling how they were before, so a layer that was already hidden is visible
        // afterwards.
        showAllElse(true);
    }
    void keepNamesClearOf(std::span<const Rect> inWindow) override {
        if (root()) root()->getMap().getNames().setCovered(inWindow);
    }
};

}

// Callers see only the interface; the class stays private to this unit, and kept holds the
// instance they share.
SceneProxyInterface& earlierSceneProxy() { return kept<EarlierSceneProxy>(); }

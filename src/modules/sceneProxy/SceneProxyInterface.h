#pragma once
// How features reach the world: sceneProxy().talkNpc(101, 8001). Its events are in qkgame/SceneEvents.h. While the main
// player isn't on a map, commands do nothing, and queries return false, null or none.

#include "platform/base/Call.h"
#include "protocol/Ids.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/StateConsts.h"

#include <optional>
#include <span>
#include <string>

class ActorVo;
class MainPlayerVo;
struct DropData;
struct MonsterRow;
struct SceneJump;
struct SceneRow;
namespace engine {
class Node;
}

struct WalkOptions {
    float radius = 0;  // the player may stop this far from the point
    // true: flies, or walks and says why flying isn't allowed. false: just walks. nullopt: walks, and today's world
    // says why the player couldn't fly.
    std::optional<bool> fly = {};
    Call<void()> onArrive = {};  // what the player comes for. It ends auto-fight that he has started on the way
    bool queueWhenBusy = false;  // today's world: a flight to another map waits until the player is free, as walks do
};

class SceneProxyInterface {
public:
    virtual ~SceneProxyInterface() = default;

    // ---- commands to the main player. No map id means the current map.
    // Walks there, through the exits if it is another map. True: the player is on the way.
    virtual bool playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions options = {}) = 0;
    virtual void talkNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly = {}) = 0;
    virtual void playerRockerMove(Vec2 aim) = 0;  // aim: the point of the map to which the joystick points
    virtual void playerRockerStand() = 0;         // stops the player
    virtual void playerDoJump() = 0;
    virtual void playerUpRide() = 0;
    virtual void playerDownRide() = 0;
    virtual void playerUpdateDirection(Vec2 towards) = 0;
    virtual void playerFlyIntoMap(Call<void()> onEnd = {}) = 0;  // a new player's first appearance
    virtual void mazeJump(Vec2 /*to*/) {}                        // the server has sent the end of a jump in the maze

    virtual void useSkill(int skillId) = 0;  // attacks the target or the nearest enemy; walks into range first
    void useChariotSkill();                  // the skill of the player's transformed figure
    virtual void playerAutoCollect(ActorId thing) = 0;  // walks to it first
    virtual void setPlayerTargetId(ActorId id) = 0;
    virtual void resetPlayerTargetId() = 0;
    virtual void playerChangeTarget() = 0;  // selects the next enemy nearby
    virtual void playerRelive(ActorId id, Vec2 at, std::int64_t hp) = 0;
    virtual void playerRiseWhereHeLies() = 0;  // only if the player is dead
    virtual void playerUpdateTitle() = 0;      // redraws everything above the player's head
    virtual void playerShowEffect(int effectId) = 0;
    virtual void petSay(const std::string& text, float seconds) = 0;

    // ---- the main player's state
    virtual MainPlayerVo* getPlayer() const = 0;
    virtual std::optional<Vec2> getPlayerPosition() const = 0;
    virtual std::optional<StateConsts::States> getPlayerState() const = 0;
    bool getPlayerIsWait() const { return getPlayerState() == StateConsts::States::Idle; }
    bool getPlayerIsDead() const { return getPlayerState() == StateConsts::States::Died; }
    bool getPlayerIsCollecting() const { return getPlayerState() == StateConsts::States::Gather; }
    bool getPlayerIsJump() const { return getPlayerState() == StateConsts::States::Jump; }
    bool getPlayerIsFly() const { return getPlayerState() == StateConsts::States::Fly; }
    bool getPlayerIsConvoying() const;  // escorts a lady
    bool getPlayerIsInWater() const;
    virtual bool playerIsChangeMapIng() const = 0;
    virtual bool playerIsAutoFindPath() const = 0;
    virtual BattleDefine::RideState getPlayerRideState() const = 0;
    virtual bool getRideIsChanging() const = 0;
    virtual bool isInNpcTalk(int mapId, int npcId) const = 0;  // the player is near enough to talk
    // Why the player can't fly: a text, or 0 if it needs no message. targetMapId 0: any map
    virtual std::optional<int> whyNotFly(int targetMapId) const = 0;
    virtual std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId) const = 0;
    bool isCanFlyMapPreCheck(int targetMapId) const { return !whyNotFly(targetMapId); }
    bool isCanFlyTo(Vec2 to, std::optional<int> mapId) const { return !whyNotFlyTo(to, mapId); }
    bool mayFlyOrSay(int targetMapId) const;
    bool mayFlyToOrSay(Vec2 to, std::optional<int> mapId) const;
    virtual bool hasPet() const = 0;                          // a pet is visible beside the player
    virtual const engine::Node* getPlayerFigure() const = 0;  // its origin is at the feet; null while it isn't drawn
    std::optional<Vec2> getPlayerPositionInWindow() const;

    // ---- other actors
    virtual ActorId getPlayerTargetId() const = 0;
    ActorVo* getPlayerTarget() const { return getRoleByRoleId(getPlayerTargetId()); }
    virtual ActorVo* getRoleByRoleId(ActorId id) const = 0;
    static std::vector<ActorVo*> getOthers();               // all players and monsters except the main player
    static ActorId getRoleIdByTemplateId(int configId);     // a monster with that row
    static const MonsterRow* getMonsterConfig(ActorId id);  // null if it isn't a monster
    virtual bool isCanAttack(ActorId id) const = 0;         // by the main player
    Vec2 getDupBossPt() const;  // the place of a boss or an elite monster; if there is none, the main player's
    virtual void updateNpcStatus(int npcId) = 0;  // updates the quest mark above the NPC's head
    virtual void npcSay(int npcId, const std::string& markup, float seconds) = 0;

    // ---- the map
    virtual int getCurMapId() const = 0;
    virtual BattleDefine::MapType getCurMapType() const = 0;
    static const SceneRow& getMapConfigByeMapId(int mapId);  // throws if there is no such map
    virtual Vec2 toWindow(Vec2 mapPoint) const = 0;
    // Adds a place from which the player jumps, until the map changes. Only the earlier world's maze needs it.
    virtual void pushConfigJumpPoint(const SceneJump& /*place*/, int /*jumpIndex*/) {}
    virtual void addSceneDrop(const DropData& drop) = 0;  // it stays there until Event::RemoveSceneDrop

    // ---- pictures of the world
    virtual void showGroundAlone(const Call<void(engine::Node& world)>& use) = 0;  // hides all figures while `use` runs
    virtual void keepNamesClearOf(std::span<const Rect> inWindow) = 0;

    // ---- the animation before the next change of map: one of BattleDefine's MAP_CHANGE_EFFECT_TYPE_FLY_OUT_ values.
    // Only the earlier world uses it.
    void setChangeMapEffect(int effectType) { changeMapEffect_ = effectType; }
    void resetChangeMapEffect() { changeMapEffect_.reset(); }
    std::optional<int> getChangeMapEffect() const { return changeMapEffect_; }

private:
    std::optional<int> changeMapEffect_;
};

SceneProxyInterface& sceneProxy();

#pragma once
// The door through which features reach the world, whichever world that is: sceneProxy().talkNpc(101, 8001).
// What it tells them is in qkgame/SceneEvents.h. While the main player isn't on a map, orders do nothing and questions
// are answered with no, null or none.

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
    float radius = 0;              // he may stop so far from the point
    std::optional<bool> fly = {};  // true: with flying shoes, if he may. False: and it isn't said why he may not.
    Call<void()> onArrive = {};
    bool queueWhenBusy = false;  // a way to another map waits until he is free, as one on this map always does
};

class SceneProxyInterface {
public:
    virtual ~SceneProxyInterface() = default;

    // ---- orders to the main player. No map id means the current map; to another one he walks by its exits.
    // True: he is on his way.
    virtual bool playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions options = {}) = 0;
    virtual void talkNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly = {}) = 0;
    virtual void playerRockerMove(Vec2 aim) = 0;  // the point of the map at which the joystick points
    virtual void playerRockerStand() = 0;
    virtual void playerDoJump() = 0;
    virtual void playerUpRide() = 0;
    virtual void playerDownRide() = 0;
    virtual void playerUpdateDirection(Vec2 towards) = 0;
    virtual void playerFlyIntoMap(Call<void()> onEnd = {}) = 0;  // a newcomer's grand entrance
    virtual void mazeJump(Vec2 /*to*/) {}                        // the maze's server has told where his jump ends

    virtual void useSkill(int skillId) = 0;  // on his target or the nearest one; he walks into range first
    void useChariotSkill();                  // what the figure that he is changed into can do to his target
    virtual void playerAutoCollect(ActorId thing) = 0;
    virtual void setPlayerTargetId(ActorId id) = 0;
    virtual void resetPlayerTargetId() = 0;
    virtual void playerChangeTarget(bool showMsg) = 0;  // to the next one nearby
    virtual void playerRelive(ActorId id, Vec2 at, std::int64_t hp) = 0;
    virtual void playerRiseWhereHeLies() = 0;  // if he lies dead
    virtual void playerUpdateTitle() = 0;      // all that stands over his head
    virtual void playerShowEffect(int effectId) = 0;
    virtual void petSay(const std::string& text, float seconds) = 0;

    // ---- about him
    virtual MainPlayerVo* getPlayer() const = 0;
    virtual std::optional<Vec2> getPlayerPosition() const = 0;
    virtual std::optional<StateConsts::States> getPlayerState() const = 0;
    bool getPlayerIsWait() const { return getPlayerState() == StateConsts::States::Idle; }
    bool getPlayerIsDead() const { return getPlayerState() == StateConsts::States::Died; }
    bool getPlayerIsCollecting() const { return getPlayerState() == StateConsts::States::Gather; }
    bool getPlayerIsJump() const { return getPlayerState() == StateConsts::States::Jump; }
    bool getPlayerIsFly() const { return getPlayerState() == StateConsts::States::Fly; }
    bool getPlayerIsConvoying() const;  // he escorts a lady
    bool getPlayerIsInWater() const;
    virtual bool playerIsChangeMapIng() const = 0;
    virtual bool playerIsAutoFindPath() const = 0;
    virtual BattleDefine::RideState getPlayerRideState() const = 0;
    virtual bool getRideIsChanging() const = 0;                                 // he is getting on or off
    virtual bool isInNpcTalk(int mapId, int npcId) const = 0;                   // he is near enough
    virtual bool isCanFlyMapPreCheck(int targetMapId, bool showMsg) const = 0;  // 0: to no map in particular
    virtual bool isCanFlyTo(Vec2 to, std::optional<int> mapId, bool showMsg) const = 0;
    virtual bool hasPet() const = 0;                          // that is to be seen beside him
    virtual const engine::Node* getPlayerFigure() const = 0;  // stands at his feet; null while he isn't drawn
    std::optional<Vec2> getPlayerPositionInWindow() const;

    // ---- about others
    virtual ActorId getPlayerTargetId() const = 0;
    ActorVo* getPlayerTarget() const { return getRoleByRoleId(getPlayerTargetId()); }
    virtual ActorVo* getRoleByRoleId(ActorId id) const = 0;
    static std::vector<ActorVo*> getOthers();               // all players and monsters but the main player
    static ActorId getRoleIdByTemplateId(int configId);     // a monster of that row
    static const MonsterRow* getMonsterConfig(ActorId id);  // null for whoever isn't a monster
    virtual bool isCanAttack(ActorId id) const = 0;         // the main player may
    Vec2 getDupBossPt() const;                    // where a boss or an elite monster is; without one, the main player
    virtual void updateNpcStatus(int npcId) = 0;  // the mark of a quest over his head
    virtual void npcSay(int npcId, const std::string& markup, float seconds) = 0;

    // ---- about the map
    virtual int getCurMapId() const = 0;
    virtual BattleDefine::MapType getCurMapType() const = 0;
    static const SceneRow& getMapConfigByeMapId(int mapId);  // throws where there is no such map
    virtual Vec2 toWindow(Vec2 mapPoint) const = 0;          // where a point of the map is in the window
    // One more place from which he jumps, until the map changes. Only the earlier world asks the maze's server where
    // such a jump ends; here the map's own jumps throw him over.
    virtual void pushConfigJumpPoint(const SceneJump& /*place*/, int /*jumpIndex*/) {}
    virtual void addSceneDrop(const DropData& drop) = 0;  // it lies there, until Event::RemoveSceneDrop tells

    // ---- pictures of the world
    virtual void showGroundAlone(const Call<void(engine::Node& world)>& use) = 0;  // nobody is on it meanwhile
    virtual void keepNamesClearOf(std::span<const Rect> inWindow) = 0;

    // ---- how he flies out at the next change of map: one of BattleDefine's MAP_CHANGE_EFFECT_TYPE_FLY_OUT_ values.
    // The earlier world does as it is told here; the newer one chooses its flights by itself.
    void setChangeMapEffect(int effectType) { changeMapEffect_ = effectType; }
    void resetChangeMapEffect() { changeMapEffect_.reset(); }
    std::optional<int> getChangeMapEffect() const { return changeMapEffect_; }

private:
    std::optional<int> changeMapEffect_;
};

SceneProxyInterface& sceneProxy();

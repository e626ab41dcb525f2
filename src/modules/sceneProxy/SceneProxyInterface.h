#pragma once
// The door through which features reach the world, whichever world that is: sceneProxy().talkNpc(101, 8001).
// What it tells them is in qkgame/SceneEvents.h. While the main player isn't on a map, orders do nothing and questions
// are answered with no, null or none.

#include "platform/base/Call.h"
#include "protocol/Ids.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/StateConsts.h"

#include <optional>

class ActorVo;
class DisplayObject;
class MainPlayerVo;
struct SceneRow;

struct WalkOptions {
    float radius = 0;              // he may stop so far from the point
    std::optional<bool> fly = {};  // true: with flying shoes, if he may
    Call<void()> onArrive = {};
};

class SceneProxyInterface {
public:
    virtual ~SceneProxyInterface() = default;

    // ---- orders to the main player. No map id means the current map; to another one he walks by its exits.
    virtual void playerMoveTo(std::optional<int> mapId, Vec2 to, WalkOptions options = {}) = 0;
    virtual void talkNpc(std::optional<int> mapId, int npcId, std::optional<bool> fly = {}) = 0;
    virtual void playerRockerMove(Vec2 aim) = 0;  // the point of the map at which the joystick points
    virtual void playerRockerStand() = 0;
    virtual void playerDoJump() = 0;
    virtual void playerUpRide() = 0;
    virtual void playerDownRide() = 0;
    virtual void playerUpdateDirection(Vec2 towards) = 0;

    virtual void useSkill(int skillId) = 0;  // on his target or the nearest one; he walks into range first
    virtual void playerAutoCollect(ActorId thing) = 0;
    virtual void setPlayerTargetId(ActorId id) = 0;
    virtual void resetPlayerTargetId() = 0;
    virtual void playerChangeTarget(bool showMsg) = 0;  // to the next one nearby
    virtual void playerRelive(ActorId id, Vec2 at, std::int64_t hp) = 0;
    virtual void playerUpdateTitle() = 0;  // all that stands over his head

    // ---- about him
    virtual MainPlayerVo* getPlayer() const = 0;
    virtual std::optional<Vec2> getPlayerPosition() const = 0;
    virtual std::optional<StateConsts::States> getPlayerState() const = 0;
    bool getPlayerIsWait() const { return getPlayerState() == StateConsts::States::Idle; }
    bool getPlayerIsDead() const { return getPlayerState() == StateConsts::States::Died; }
    bool getPlayerIsCollecting() const { return getPlayerState() == StateConsts::States::Gather; }
    virtual bool playerIsChangeMapIng() const = 0;
    virtual bool playerIsAutoFindPath() const = 0;
    virtual BattleDefine::RideState getPlayerRideState() const = 0;
    virtual bool isInNpcTalk(int mapId, int npcId) const = 0;                   // he is near enough
    virtual bool isCanFlyMapPreCheck(int targetMapId, bool showMsg) const = 0;  // 0: to no map in particular

    // ---- about others
    virtual ActorId getPlayerTargetId() const = 0;
    ActorVo* getPlayerTarget() const { return getRoleByRoleId(getPlayerTargetId()); }
    virtual ActorVo* getRoleByRoleId(ActorId id) const = 0;
    virtual ActorId getRoleIdByTemplateId(int configId) const = 0;  // a monster of that row
    virtual Vec2 getDupBossPt() const = 0;  // where a boss or an elite monster is; without one, the main player

    // ---- about the map
    virtual bool hasScene() const = 0;
    virtual int getCurMapId() const = 0;
    virtual BattleDefine::MapType getCurMapType() const = 0;
    virtual bool isSafeGrid(Vec2 at) const = 0;
    static const SceneRow& getMapConfigByeMapId(int mapId);  // throws where there is no such map

    // ---- The next change of map is flown: one of BattleDefine's MAP_CHANGE_EFFECT_TYPE_FLY_OUT_ values. This world
    // chooses its flights by itself, and only keeps the wish.
    void setChangeMapEffect(int effectType) { changeMapEffect_ = effectType; }
    void resetChangeMapEffect() { changeMapEffect_.reset(); }
    std::optional<int> getChangeMapEffect() const { return changeMapEffect_; }

private:
    std::optional<int> changeMapEffect_;
};

SceneProxyInterface& sceneProxy();

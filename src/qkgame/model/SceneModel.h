#pragma once
// Everything on the current map, as records: sceneModel().getMonster(id). The controller adds and removes them,
// and the view is notified of each (SceneConsts::Events, which this model dispatches). Unknown ids are ignored, and a
// lookup returns null for them.
//     SceneModel.cpp    entering and leaving a map, the main player
//     SceneObjects.cpp  all others, coming and going
//     SceneQueries.cpp  who is near, and what the tables say

#include "core/base/EventDispatcher.h"
#include "qkgame/define/SceneConsts.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/model/vo/FixtureVo.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/model/vo/SceneGraphVo.h"
#include "qkgame/model/vo/SceneInfoVo.h"
#include "qkgame/model/vo/StatueVo.h"

namespace Event {
struct MapChange;
}

class SceneModel : public EventDispatcher {
public:
    using MapType = BattleDefine::MapType;
    using AoiIds = std::vector<AoiId>;
    template <class Key, class Vo> using Records = std::map<Key, Ref<Vo>>;

    // ---- the map
    // Returns the event that the world sends once it shows the map. isRelogin: after a lost connection.
    Event::MapChange enterScene(int mapId, Vec2 at, bool isRelogin = false);
    void leaveScene(bool keep = false);  // keep: the windows and the loaded pictures stay, as after a reconnect
    void noteNextMap(int mapId);         // when the change to that map begins
    void reset();                        // back to the title screen
    void update();                       // each frame: tells the AoiManager where players and monsters are

    SceneInfoVo* getSceneInfo() const { return sceneInfoVo_.get(); }  // null before the first map
    const SceneGraphVo& getSceneGraph();
    int getCurSceneId() const { return sceneInfoVo_ ? sceneInfoVo_->getSceneId() : 0; }
    bool isLeavingMap() const;  // the server has named the next map, but the old one is still shown
    MapType getCurMapType() const { return sceneInfoVo_ ? sceneInfoVo_->getMapType() : MapType{}; }
    // The current map: during a change, the one that is being left.
    int getOldSceneId() const { return getCurSceneId(); }
    MapType getOldMapType() const { return getCurMapType(); }
    BattleDefine::Direction getInitDirection() const;  // the main player looks this way when he arrives

    // The next change of map is a flight.
    bool getNeedChangeMapFly() const { return needChangeMapFly_; }
    void setNeedChangeMapFly() { needChangeMapFly_ = true; }
    void resetNeedChangeMapFly() { needChangeMapFly_ = false; }

    bool isSafeGrid(Vec2 at) const { return sceneInfoVo_ && sceneInfoVo_->isSafeGrid(at); }
    bool isSwimGrid(Vec2 at) const { return sceneInfoVo_ && sceneInfoVo_->isSwimGrid(at); }
    bool isShoalGrid(Vec2 at) const { return sceneInfoVo_ && sceneInfoVo_->isShoalGrid(at); }
    // Where the main player stands if he is put at `wanted`: a point from where he can walk on.
    Vec2 getStandingPlace(Vec2 wanted) const;

    // ---- the main player
    MainPlayerVo* getMainPlayer() const { return mainPlayerVo_.get(); }  // null until the server has sent his data
    // If the player is on the map already, he is removed (RemovePlayer) and added anew. Data for another map waits
    // until he enters it.
    void setMainPlayerData(const PlayerData& data);
    void initMainPlayerBuff(const std::vector<BuffData>& list);
    void addMainPlayerBuff(const BuffData& buff);
    void updateMainPlayerBuff(const BuffData& buff);
    void removeMainPlayerBuff(int buffId);

    // ---- the others
    void addPlayer(const SeenPlayer& data);
    void removePlayer(ActorId playerId);
    void updatePlayerGuildInfo(const SC_MAP_UPDATEGUILD& guild);

    void addMonster(const SeenMonster& data);  // ignores a monster without hit points
    void removeMonster(ActorId monId);
    void dieMonster(ActorId monId);

    void addStatue(const SeenStatue& data);
    void addCollectBuff(const SeenCollectBuff& data);
    void removeCollectBuff(int buffId, Vec2 at);

    // Ignores the main player, whose buffs have packets of their own.
    void addBuff(ActorId victimId, const BuffData& buff);
    void updateBuff(ActorId victimId, const BuffData& buff);
    void removeBuff(ActorId victimId, int buffId);

    // ---- who is there
    ActorVo* getActor(ActorId id) const;    // a player, or else a monster
    PlayerVo* getPlayer(ActorId id) const;  // the main player too
    MonsterVo* getMonster(ActorId id) const;
    MonsterVo* getMonsterByConfigId(int configId) const;
    NPCVo* getNpc(int configId) const;
    // While memory is low, all monsters of that type are drawn as this one.
    std::optional<int> getLowMomeryMonsterId(BattleDefine::MonsterType type);

    const Records<ActorId, PlayerVo>& getAllPlayers() const { return objects_.player; }
    // Also robots and things to gather.
    const Records<ActorId, MonsterVo>& getAllMonsters() const { return objects_.monster; }
    const Records<int, ExitVo>& getAllExits() const { return objects_.exits; }
    const Records<int, StatueVo>& getAllStatue() const { return objects_.statue; }

    // ---- who is near. The main player is never among them.
    AoiIds getTargetsMonsterInCircle(Vec2 centre, float radius) const;
    AoiIds getTargetsPlayerInCircle(Vec2 centre, float radius) const;
    AoiIds getSkillTargetsInCircle(Vec2 centre, float radius) const;
    AoiIds getSkillTargetsInSkewRect(Vec2 from, Vec2 to, float width) const;
    AoiIds getSkillTargetsInSector(Vec2 apex, Vec2 to, float degrees) const;

    // ---- the tables. The first three throw if there is no such row.
    static const SceneRow& getMapConfig(int mapId);
    static MapType getMapTypeById(int mapId) { return MapType(getMapConfig(mapId).maptype); }
    static const SceneNpc& getNpcConfig(int mapId, int npcId);
    static float getSkillPoseTime(int skillId);  // seconds; 0 for an unknown skill
    static bool getMapCanUseFlyShose(int mapId);
    static bool getMapCanFlyIn(int mapId);
    static bool getMapLevEnough(int mapId);
    const std::vector<int>& getChangingFigureSkillList() const;  // empty while the main player has his own figure
    // The first skill of that list, or the second one if the target is a tower.
    std::optional<int> getChangingFigureSkill(ActorId target) const;

private:
    struct Objects {
        Records<AoiId, ObjectVo> all;
        Records<ActorId, PlayerVo> player;
        Records<ActorId, MonsterVo> monster;
        Records<int, NPCVo> npc;
        Records<int, ExitVo> exits;
        Records<int, StatueVo> statue;
        Records<AoiId, CollectBuffVo> dropBuff;
    };

    void fillMainPlayer(const PlayerData& data);
    void initMainPlayer(Vec2 at);
    void initFixtures(const SceneRow& scene);
    template <class Vo, class... Args> Vo& addRecord(const Args&... args);
    void discard(ObjectVo& vo);

    Objects objects_;
    std::unique_ptr<SceneInfoVo> sceneInfoVo_;
    std::optional<SceneGraphVo> sceneGraphVo_;
    Ref<MainPlayerVo> mainPlayerVo_;
    std::optional<PlayerData> cacheMainPlayerData_;
    std::map<BattleDefine::MonsterType, int> lowMemoryMonsterIds_;
    std::vector<Ref<MoveableVo>> movers_;  // only used during update()
    bool isEntered_ = false, needChangeMapFly_ = false;
};

SceneModel& sceneModel();

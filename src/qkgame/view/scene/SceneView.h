#pragma once
// The view of the world. It makes a scene object for each record of the scene model, draws those near the camera,
// updates them, and follows the main player with the camera. It lives until the main scene
// ends. Points are pixels of the map.
//     SceneView.cpp       entering and leaving a map, the frame, the camera
//     SceneObjects.cpp    objects come, are seen, die and go
//     SceneEffects.cpp    effects at a point of the map
//     PlayerCommands.cpp  walk, fly, jump, attack, gather
//     ServerActions.cpp   what the server's packets make the actors do

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"
#include "platform/base/LiveList.h"
#include "platform/base/Scope.h"
#include "platform/engine/Node.h"
#include "protocol/Ids.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"

#include <map>
#include <memory>
#include <optional>
#include <vector>

class ActorSo;
class BaseSo;
class DropVo;
class EffectAnimation;
class EffectAnimationRo;
class Layer;
class MainPlayerMapMover;
class MainPlayerSo;
class MainPlayerVo;
class MapTouch;
class MapView;
class MonsterVo;
class NamePlates;
class NpcSo;
class ObjectVo;
class PlayerSo;
class SkillView;

class SceneView : public Counted {
public:
    static SceneView& create();  // makes it at the first call
    SceneView();

    // ---- who is there; null if there is nobody
    MainPlayerSo* getMainPlayer() const;
    ActorSo* getActor(ActorId id) const;       // a player, a monster or a robot
    BaseSo* getObject(ActorId id) const;       // a player, a monster, a robot, or something to gather
    BaseSo* getActorByAoiid(int aoiId) const;  // any object but a drop
    PlayerSo* getPlayer(ActorId id) const;
    ActorSo* getMonster(ActorId id) const;  // a monster or a robot
    NpcSo* getNpc(int configId) const;

    // ---- its layers
    Layer& rootLayer() const;  // the camera moves it; a shake sets its offset
    engine::Node& rootNode() const;
    engine::Node& backEffectLayer() const { return *backEffectLayer_; }
    engine::Node& sceneObjectLayer() const { return *sceneObjectLayer_; }
    engine::Node& frontEffectLayer() const { return *frontEffectLayer_; }
    engine::Node& textFlyLayer() const { return *textFlyLayer_; }
    NamePlates& namePlates() const;
    SkillView& skillView() const { return *skillView_; }

    // ---- drops and effects
    void addSceneDrop(Ref<DropVo> drop);
    void removeSceneDrop(int aoiId);
    void finishSceneDrops();
    void showSceneEffectAnimation(int effectId, Vec2 at, Call<void()> onEnd = {});
    void showChangeMapCucurbitEffect(int effectId, Vec2 at, Call<void()> onEnd, bool remove);
    void showTargetPointEffect(Vec2 at);

    // ---- the main player's commands. A walk may end `radius` short of its point; true: he is on his way.
    bool playerMoveTo(Vec2 to, Call<void()> onArrive = {}, float radius = 0);
    // Also to other maps:
    bool playerSnapMapMoveTo(std::optional<int> mapId, Vec2 to, Call<void()> onArrive = {}, float radius = 0);
    bool playerFlySnapMapMove(std::optional<int> mapId, Vec2 to, Call<void()> onArrive = {}, float radius = 0);
    void playerJumTo(Vec2 to, Call<void()> onEnd = {});
    void playerRideChange(bool up);
    void playerRockerMove(Vec2 aim);
    void playerRockerStand();
    // Walks or dashes into range first.
    void playerAttack(int skillId, ActorId targetId, IfGone = IfGone::attackNearest);
    void playerGather(ActorId targetId);
    MainPlayerMapMover& mapMover() const { return *mapMover_; }

    // ---- packets of the server
    void onServerPlayermove(const struct SC_MAP_PLAYERMOVE&);
    void onServerMonstermove(const struct SC_MAP_MONSTERMOVE&);
    void onServerMonstermovelist(const struct SC_MAP_MONSTERMOVELIST&);
    void playerFly(ActorId playerId, Vec2 to, Call<void()> onArrive = {});
    void onServerBattleSeeskill(const struct SC_BATTLE_SEESKILL&);
    void onServerBattleSing(const struct SC_BATTLE_SING&);
    void onServerBattleSkillresult(const struct SC_BATTLE_SKILLRESULT&);
    void onServerBattleTrapSkill(const struct SC_BATTLE_TRAP_SKILL&);
    void onServerBattleSeeExtKungSkill(const struct SC_BATTLE_SEEFBSKILL&);
    void onServerBattleSeePetSkill(const struct SC_BATTLE_SEEPETSKILL&);
    void doPlaySkillEffect(int skillId, ActorSo& caster, const std::vector<ActorId>& targets);

protected:
    ~SceneView() override;
    void onClear() override;

private:
    void makeLayers();
    void onEnterScene(int sceneId);
    void onInitMainPlayer(MainPlayerVo& record);
    void continueRoute();
    void onLeaveScene(bool keep);
    void onResetScene();
    void update(double dt);
    void updateScenePos(bool force = false);

    void listenToRecords();
    template <class Added, class So> void makeObjectOn(LiveList<BaseSo>* updates);
    template <class Removed> void removeObjectOn();
    void addObject(const Ref<BaseSo>& object, LiveList<BaseSo>* updates);
    void removeObject(const ObjectVo& record);
    void onDieMonster(MonsterVo& record);
    void destroyAllObjects();
    void tellOthers(void (BaseSo::*news)());
    void startWatching();
    void stopWatching();
    void onEnterView(int aoiId);
    void onLeaveView(int aoiId);
    void showDelayedEnters();
    void show(BaseSo& object);
    void createRenderObjectInScene(BaseSo& object);

    Scope scope_, untilMapIsLeft_;
    Ref<Layer> rootLayer_;
    Ref<engine::Node> backEffectLayer_, sceneObjectLayer_, frontEffectLayer_, textFlyLayer_;
    Ref<NamePlates> namePlates_;
    Ref<MapView> mapView_;  // none between maps
    std::unique_ptr<SkillView> skillView_;
    std::unique_ptr<MainPlayerMapMover> mapMover_;
    std::unique_ptr<MapTouch> touch_;

    // Both by AoiId. Dying objects aren't in them, but are still updated.
    std::map<int, Ref<BaseSo>> sceneObjects_, dropSceneObjects_;
    WeakRef<MainPlayerSo> mainPlayerSo_;
    LiveList<BaseSo> update1FrameObject_;                      // players
    LiveList<BaseSo> update2FrameObject_, update2FrameDrops_;  // others, updated in every second frame
    long currentFrame_ = 1;

    int watcherId_ = 0;                  // the grid's watcher for the rectangle in which objects are drawn
    std::vector<int> delayEnterAoiIds_;  // records that entered that rectangle before they had an object
    Vec2 oldRolePos_;                    // where the main player stood when the camera last moved

    Ref<EffectAnimation> sceneClickEffect_;
    std::map<int, Ref<EffectAnimationRo>> changeMapEffect_;
};

SceneView* sceneView();  // null before the first entry into the game

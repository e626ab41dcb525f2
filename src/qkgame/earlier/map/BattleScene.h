#pragma once
// The root of the earlier world: the map, the main player, and everybody else who is on show. It is made at the first
// entry into the game and lives as long as the main scene; battleScene() is null before that.
//
// It draws the records of the scene model. What those don't know of somebody (his state, his way, his direction) his
// actor knows.

#include "core/base/Control.h"
#include "qkgame/earlier/actors/HurtManager.h"
#include "qkgame/earlier/actors/Obj.h"
#include "qkgame/earlier/actors/StageScene.h"
#include "qkgame/earlier/map/Map.h"
#include "qkgame/view/scene/ObjectTap.h"

#include <set>

class MonsterVo;
class PlayerVo;
class SkillTP_Shake;
struct DropData;
namespace Event {
struct ChangeMountFigureShowState;
}

namespace earlier {

class Hero;
class Player;
class Statue;

class BattleScene : public Control, public StageScene {
public:
    BattleScene();  // on the scene model's map
    std::string_view uiType() const override { return "BattleScene"; }

    Map& getMap() const { return *map_; }
    Player* getPlayer() const;  // null until the server has told of him

    // ---- who is on show. Pets, magic weapons and escorted ladies come and go with their master.
    void addObj(Ref<Obj> object);  // onto the map
    void addFollower(Hero& master, Ref<Control> follower);
    // Who is flying across the map stays until he has landed, unless `force` is set.
    void removeRoleByRoleId(ActorId id, bool force = false);
    Obj* getObj(ActorId id) const;
    Role* getRoleByRoleId(ActorId id);
    const std::map<ActorId, Ref<Obj>>& getObjList() const { return objects_; }
    // ---- what its actors ask and tell
    MapGround* getGround() const override { return &map_->getGround(); }
    bool isInScreen(Vec2 point) const override { return map_->isInScreen(point, screenMargin, screenMargin); }
    engine::Node* getEffectLayer(EffectLayer layer) override;
    NamePlates* getNames() override { return &map_->getNames(); }
    void shake(int times, int range1, int range2) override;
    void showCloud(Vec2 way, float seconds) override;
    void removeCloud();
    void showBuffWord(int buffId) override;
    void enterSceneEffect();  // the name of the map that he has come to
    void sendPlayerUpAndDownHorse(BattleDefine::RideState state) override;
    void moveOnWhenFree(Vec2 to) override;
    bool checkIsTargetCanAttack(const Role& role) override;
    void onSafeAreaChanged(Role& role, bool isSafe) override;
    void onDied(Role& role) override;
    void onSkillEnd(Role& role) override;
    void addSceneDrop(const DropData& drop);    // to be seen for a moment
    HurtManager& getHurts() { return hurts_; }  // the numbers that fly off who is struck

    void clearMap();  // of all but the main player and those who follow him

    // ---- heroes who have left the view stay on the map unseen for a while, and are taken from here if they return
    void cacheHero(Hero& hero);
    Ref<Hero> takeCachedHero(ActorId id);
    void clearHeroCache();

    // ---- how many other players may be on show
    int getMaxHeroCount() const;

    // ---- changes of map: the model has entered the new one
    void changeMap();
    void resetPlayerPos(Vec2 at);

protected:
    void init() override;
    void onClear() override;

private:
    static constexpr float screenMargin = 10;
    struct CachedHero {
        Ref<Hero> hero;
        double since = 0;  // on the scene's clock
    };
    void createPlayer();
    void checkShowStatue();
    void onFrame(float seconds);
    void actInTurn();

    // others/Arrivals.cpp
    void hearOfOthers();
    void takeOnShow(PlayerVo& record);
    void onPlayerGone(PlayerVo& record);
    void perFrameToShow();
    void createHeroToScene(PlayerVo& record);
    void flyIn(Hero& hero);
    void onLanded(Hero& hero);
    void createMonsterToScene(MonsterVo& record);

    // others/Choices.cpp
    void hearOfChoices();
    void refreshLooks();
    void maskOthers();
    void showOrHideFigure(const Event::ChangeMountFigureShowState& change);
    void showMapEffects();

    // others/Drops.cpp
    void liftOldestDrop();
    void liftDrops();

    // others/Companions.cpp
    void createCompanions(Hero& hero);
    void renewCompanions(Hero& hero);  // what he owns has changed
    void addCompanions(Hero& hero);
    bool castOfHisWeapon(int skillId);
    void actFollowers(float seconds);

    // MapTaps.cpp
    void onTouchWorld(TouchRecord touch);
    void onTouchMap(const TouchRecord& touch);
    void onGroundTapped(Vec2 exact);
    bool checkClickMapCancelState();  // false: he has to tap once more
    void hearOfBars();
    void sweepHeroCache();
    void removeFollowersOf(ActorId master);
    void giveUpTarget(const Obj& gone);

    Ref<Map> map_;
    Ref<Player> player_;
    std::map<ActorId, Ref<Obj>> objects_;
    std::multimap<ActorId, Ref<Control>> followers_;
    int followerNumber_ = 0;  // siblings need names of their own
    std::map<ActorId, CachedHero> heroCache_;
    std::set<ActorId> inShow_;
    std::set<ActorId> leavesWhenLanded_;
    std::map<int, Ref<Statue>> statues_;
    std::deque<Ref<engine::Node>> drops_;  // on the ground, the oldest first
    Scope lying_;                          // they lie for a moment
    HurtManager hurts_;
    Ref<SkillTP_Shake> shake_;
    int sinceShown_ = 0;  // frames
    int arrivals_ = 0;    // of other players so far
    Ref<engine::Node> clouds_;
    std::optional<Vec2> beginTouchPos_;
    bool beganOnGround_ = false;
    ObjectTap objectTap_;
    double barUntil_ = 0;                   // he gathers or digs; on the scene's clock
    double nextBuffWord_ = 0;               // the one before is out of its way then
    std::array<double, 3> confirmUntil_{};  // a second tap counts, for each reason to ask for one
    std::vector<Ref<Obj>> turn_;            // of the last frame; its memory is kept
    ActorId lastInTurn_{};                  // who acted last, where there was too much to do for one frame
};

BattleScene* battleScene();

}

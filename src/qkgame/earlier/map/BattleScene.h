#pragma once
// The root of the earlier world: the map, the main player, and everybody else who is shown. battleScene() is null while
// the title screen shows.
//
// It shows the records of the scene model. An actor's state, route and direction aren't in its record, but in the Role.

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
    BattleScene();
    std::string_view uiType() const override { return "BattleScene"; }

    Map& getMap() const { return *map_; }
    Player* getPlayer() const;  // null until the server has sent the player's data

    // ---- the actors on show. Pets, magic weapons and escorted ladies come and go with their owner.
    void addObj(Ref<Obj> object);
    void addFollower(Hero& master, Ref<Control> follower);
    void removeRoleByRoleId(ActorId id);
    Obj* getObj(ActorId id) const;
    Role* getRoleByRoleId(ActorId id);
    const std::map<ActorId, Ref<Obj>>& getObjList() const { return objects_; }
    // ---- StageScene
    MapGround* getGround() const override { return &map_->getGround(); }
    bool isInScreen(Vec2 point) const override { return map_->isInScreen(point, screenMargin, screenMargin); }
    engine::Node* getEffectLayer(EffectLayer layer) override;
    NamePlates* getNames() override { return &map_->getNames(); }
    void shake(int times, int range1, int range2) override;
    void showCloud(Vec2 way, float seconds);
    void removeCloud();
    void showBuffWord(int buffId) override;
    void enterSceneEffect();  // shows the name of the new map
    bool checkIsTargetCanAttack(const Role& role) override;
    void onSafeAreaChanged(Role& role, bool isSafe) override;
    void onDied(Role& role) override;
    void addSceneDrop(const DropData& drop);
    HurtManager& getHurts() { return hurts_; }  // the damage numbers

    void clearMap();  // removes the other actors, the drops and the NPCs

    // ---- heroes out of view stay on the map invisibly for a while
    void cacheHero(Hero& hero);
    Ref<Hero> takeCachedHero(ActorId id);
    void clearHeroCache();

    int getMaxHeroCount() const;  // how many other players may be on show

    void changeMap();              // shows the scene model's new map
    void resetPlayerPos(Vec2 at);  // puts the player elsewhere on this map

protected:
    void init() override;
    void onClear() override;

private:
    static constexpr float screenMargin = 10;
    struct CachedHero {
        Ref<Hero> hero;
        double since = 0;  // when the hero went out of view, in timers().now()
    };
    void createPlayer();
    void checkShowStatue();
    void onFrame(float seconds);
    void updateChangedActors();

    // ../others/Arrivals.cpp
    void listenForActors();
    void showIfRoom(PlayerVo& record);
    void onPlayerGone(PlayerVo& record);
    void perFrameToShow();
    void createHeroToScene(PlayerVo& record);
    void flyIn(Hero& hero);
    void onLanded(Hero& hero);
    void createMonsterToScene(MonsterVo& record);

    // ../others/Choices.cpp
    void listenForSettings();
    void refreshLooks();
    void maskOthers();
    void showOrHideFigure(const Event::ChangeMountFigureShowState& change);
    void showMapEffects();

    // ../others/Drops.cpp
    void removeOldestDrop();
    void removeDrops();

    // ../others/Companions.cpp
    void createCompanions(Hero& hero);
    void renewCompanions(Hero& hero);  // call it when a companion has changed, come or gone
    void addCompanions(Hero& hero);
    bool castWeaponSkill(int skillId);
    void actFollowers(float seconds);

    // MapTaps.cpp
    void onTouchWorld(TouchRecord touch);
    void onTouchMap(const TouchRecord& touch);
    void onGroundTapped(Vec2 exact);
    bool checkClickMapCancelState();  // false: the player has to tap again
    void listenForProgressBars();

    void sweepHeroCache();  // ../others/Arrivals.cpp
    void removeFollowersOf(ActorId master);
    void clearTarget(const Obj& gone);

    Ref<Map> map_;
    Ref<Player> player_;
    std::map<ActorId, Ref<Obj>> objects_;
    std::multimap<ActorId, Ref<Control>> followers_;
    int followerNumber_ = 0;  // in the names of companions, as siblings need different ones
    std::map<ActorId, CachedHero> heroCache_;
    std::set<ActorId> shownPlayers_;
    std::set<ActorId> leavesWhenLanded_;
    std::map<int, Ref<Statue>> statues_;
    std::deque<Ref<engine::Node>> drops_;  // oldest first
    Scope dropTimers_;
    HurtManager hurts_;
    Ref<SkillTP_Shake> shake_;
    int framesSinceShown_ = 0;  // frames since the scene last looked for actors to add
    int arrivals_ = 0;          // numbers the players as they appear
    Ref<engine::Node> clouds_;
    std::optional<Vec2> beginTouchPos_;
    bool beganOnGround_ = false;
    ObjectTap objectTap_;
    double digsUntil_ = 0;                  // end of the player's digging, in timers().now()
    bool digsAfterStun_ = false;            // a stun has interrupted it
    double nextBuffWord_ = 0;               // when the next buff name may appear without covering the last one
    std::array<double, 3> confirmUntil_{};  // for each reason to ask: a second tap before this time counts as confirmed
    std::vector<Ref<Obj>> toAct_;           // used within one frame; a member only to reuse its memory
    ActorId lastInTurn_{};                  // the next frame begins with the actor after this one
};

BattleScene* battleScene();
Player* mainPlayer();  // nullptr: no map is shown

}

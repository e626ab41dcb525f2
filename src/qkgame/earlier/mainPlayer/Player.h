#pragma once
// The main player's actor. It is created at the login and again after each reconnect; a change of map only moves it.
// PlayerManager sets its way.
//     Player.cpp         state, target, direction and way
//     PlayerReports.cpp  reports to the server
//     PlayerJumps.cpp    jumps, dashes, and the sounds of his moves

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Clock.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/map/Map.h"

class NeikungRo;
class RomoRo;
namespace Event {
struct PlayerDataUpdate;
}

namespace earlier {

class Player : public Hero {
public:
    struct Arrival {
        int mapId = 0;
        Vec2 at;
        Call<void()> callback;
    };

    explicit Player(Ref<MainPlayerVo> vo);
    std::string_view uiType() const override { return "Player"; }
    bool isMainPlayerType() const override { return true; }
    MainPlayerVo& getVo() const { return static_cast<MainPlayerVo&>(Hero::getVo()); }

    // ---- state
    void setState(BattleDefine::RoleState state) override;
    bool getIsCanMove() const;
    void resetToStand() override;
    void standWithoutOrders();       // doesn't look for a waiting order, an exit or auto-fight
    void resetPlayerState(Vec2 at);  // call it after each arrival on a map
    void playerRelive(Vec2 at, std::int64_t hp);
    void placeAt(Vec2 at);  // also moves the camera and the light

    // ---- the target: to fight or to gather. It is marked with a ring.
    Obj* getTargetObj() const { return chosen_.get(); }
    void setTargetObj(Obj* target);
    bool getIsCollecting() const { return isCollecting_; }
    void setIsCollecting(bool gathers) { isCollecting_ = gathers; }

    // ---- the way
    void setMoveOverHandleData(Arrival arrival) { arrival_ = std::move(arrival); }
    void handleMoveOverData();
    // Takes the callback of a walk that was interrupted on this map, for the walk that continues it.
    Call<void()> takeArrival();
    bool getIsAutoFindPath() const { return isAutoFindPath_; }
    void startAutoFindPath() { setIsAutoFindPath(true); }
    void stopAutoFindPath();
    // requests to leave through the exit here; false: there is none
    bool checkPlayerChangeScene();
    // The joystick moves the player. Then only turnTo() turns him: he looks where it points, also while he slides along
    // a wall.
    bool isRockerMove = false;
    void turnTo(Vec2 aim);
    void updateDirection(Vec2 towards) override;
    // the direction of the next jump or attack, kept while the player can't turn
    void setRockerCacheDirection(Vec2 towards);
    void useRockerCacheDirection();

    // getIsChangeMapIng(): he flies out of a map or into the next one. getIsFlyMap(): he flies across this map.
    bool getIsChangeMapIng() const { return isChangeMapIng_; }
    void setIsChangeMapIng(bool changes) { isChangeMapIng_ = changes; }
    bool getIsFlyMap() const override { return isFlyMap_; }
    void setIsFlyMap(bool flies);
    void breakOffFlight();
    Call<void()> onLandedFromFlight;          // called once, at the end of the flight across the map
    void setFlightOffset(Vec2 fromHisPlace);  // moves only the figure, not the position

    // ---- reports to the server
    void synchronizePlayerPosition();
    void synchronizePlayerMove(std::span<const MovePoint> way);  // reports the first one or two points
    std::optional<Vec2> getLastSynchronizePoint() const { return reportedWayEnd_; }

    // ---- jumps and dashes
    std::optional<BattleDefine::RoleMoveType> jumpTo(Vec2 to, bool fixedLength = false,
                                                     BattleDefine::JumpTimes extra = {0, 0}) override;
    bool isCanJump() const;                          // false during an escort, with a message
    void leapTo(Vec2 to, bool fixedLength = false);  // also reports the jump to the server
    void mazeJump(Vec2 to);
    bool isCanFastMove() const;

    void refreshLooks() override;

protected:
    void init() override;
    void onClear() override;
    void update(float seconds) override;
    bool updatesAlways() const override { return true; }
    void buildPieces() override { buildAtOnce(); }
    void heightChanged() override;
    void updateChangingFigure() override;
    void updateRideState() override;
    BattleDefine::ModelAction nextAttackPose() override;
    void skillEnded() override;
    void dizzy() override;
    void wait() override;
    void move() override;
    void die() override;
    void movePointOver() override;
    void onRoleFrameMove(float seconds) override;
    void startMove() override;
    void landed() override;
    void swimmingChanged() override;
    void safeAreaChanged() override;
    void moveAcross(Vec2 step, bool arrives) override;
    void onLeap(float rising, float falling) override;
    void onDash() override;
    void splash() override;
    void changeRideState(BattleDefine::RideState state) override;

private:
    void onHpAdd();
    void onDataUpdate(const Event::PlayerDataUpdate& update);
    void onLevelChange();
    void updateGuild();
    void checkStartAutoBattle();
    void setIsAutoFindPath(bool autoFind);
    bool checkConfigJump();  // also starts the jump
    void adaptMountToSkyArea();
    void showSprayEffect();
    void showShoalEffect();
    void updateRomo();
    void updateNeikung();
    void playMoveAudioEffect();
    void stopMoveAudioEffect();

    WeakRef<Obj> chosen_;
    std::optional<int> chosenType_;  // monster type of the target; none: it isn't a monster
    bool isCollecting_ = false;

    std::optional<Arrival> arrival_;
    bool isAutoFindPath_ = false, isChangeMapIng_ = false, isFlyMap_ = false;
    BattleDefine::Direction rockerCacheDir_{};

    float synDistance_ = 0;  // pixels since the last report to the server
    std::optional<std::pair<MapPoint, BattleDefine::RoleMoveType>> reportedPosition_;
    std::optional<Vec2> reportedWayEnd_, lastSpray_, lastShoal_;

    bool isConfigJump_ = false;  // the map itself makes the player jump
    bool isInSky_ = false, isInHighSky_ = false;
    int jumps_ = 0;              // jumps in a row so far
    double doubleJumpFrom_ = 0;  // when a second jump becomes possible, in timers().now()
    ServerTime fastMoveNextTime_;
    SoundLoop steps_;
    Ref<engine::Action> startAutoBattleAct_, safeMessage_;
    bool shownSafe_ = false;  // what the player was told last about the safe area

    Ref<RomoRo> romo_;
    Ref<NeikungRo> neikung_;
    int romoModel_ = 0, neikungFigure_ = 0;  // the ones that are shown now
};

}

#pragma once
// The main player's actor in the earlier world. It is made once, and changes of map only put it elsewhere. It walks the
// way that PlayerManager gives it, and tells the server: where he is, and to which one or two points he goes next.
//     Player.cpp         his states, where he arrives, what the map does to him
//     PlayerReports.cpp  what the server is told
//     PlayerJumps.cpp    jumps, dashes, and the sounds of his moves

#include "core/managers/AudioEngineManager.h"
#include "core/utils/Clock.h"
#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/earlier/map/Map.h"

namespace Event {
struct PlayerDataUpdate;
}

namespace earlier {

class Player : public Hero {
public:
    // What he does once he has come to a place.
    struct Arrival {
        int mapId = 0;
        Vec2 at;
        Call<void()> callback;
    };

    explicit Player(Ref<MainPlayerVo> vo);
    std::string_view uiType() const override { return "Player"; }
    bool isMainPlayerType() const override { return true; }
    MainPlayerVo& getVo() const { return static_cast<MainPlayerVo&>(Hero::getVo()); }

    // ---- his state
    void setState(BattleDefine::RoleState state) override;
    bool getIsCanMove() const;
    void resetToStand() override { resetToStand(true); }
    void resetToStand(bool shows);   // otherwise nothing follows from his standing
    void resetPlayerState(Vec2 at);  // he has arrived on a map
    void playerRelive(Vec2 at, std::int64_t hp);
    void placeAt(Vec2 at);  // with the camera and the light that follow him

    // ---- whom he has chosen: to fight, or to gather. A ring lies under it.
    Obj* getTargetObj() const { return chosen_.get(); }
    void setTargetObj(Obj* target);
    bool getIsCollecting() const { return isCollecting_; }
    void setIsCollecting(bool gathers) { isCollecting_ = gathers; }

    // ---- where he goes
    void setMoveOverHandleData(Arrival arrival) { arrival_ = std::move(arrival); }
    void handleMoveOverData();
    Call<void()> takeArrival();  // on this map: who is stopped on his way takes it along when he goes on
    bool getIsAutoFindPath() const { return isAutoFindPath_; }
    void startAutoFindPath() { setIsAutoFindPath(true); }
    void stopAutoFindPath();
    bool checkPlayerChangeScene();     // asks to leave by the exit in which he stands. False: there is none
    bool isRockerMove = false;         // the joystick drives him
    bool isResetMoveToStand = true;    // he stands still at the end of his way, as he doesn't under the joystick
    bool lockChangeDirection = false;  // while he slides along a wall he looks where the stick points
    void updateDirection(Vec2 towards) override;
    bool checkIsInShowSwim() override;
    void setRockerCacheDirection(Vec2 towards);  // for his next jump or hit, as he can't turn now
    void useRockerCacheDirection();

    // He is on his way to another map, or flies across this one.
    bool getIsChangeMapIng() const { return isChangeMapIng_; }
    void setIsChangeMapIng(bool changes) { isChangeMapIng_ = changes; }
    bool getIsFlyMap() const override { return isFlyMap_; }
    void setIsFlyMap(bool flies);
    void breakOffFlight();
    Call<void()> onLandedFromFlight;          // once, at the end of a way that he flies
    void setFlightOffset(Vec2 fromHisPlace);  // of his figure

    // ---- what the server is told
    void synchronizePlayerPosition();
    void synchronizePlayerMove(std::span<const MovePoint> way);  // its first one or two points
    std::optional<Vec2> getLastSynchronizePoint() const { return lastSyncPoint_; }

    // ---- jumps and dashes
    std::optional<BattleDefine::RoleMoveType> jumpTo(Vec2 to, bool fixedLength = false,
                                                     BattleDefine::JumpTimes extra = {0, 0}) override;
    bool isCanJump() const;                          // why not, he is told
    void leapTo(Vec2 to, bool fixedLength = false);  // the server is told
    void mazeJump(Vec2 to);
    bool isCanFastMove() const;

protected:
    void init() override;
    void wait() override;
    void move() override;
    void die() override;
    void movePointOver() override;
    void onRoleFrameMove(float seconds) override;
    void startMove() override;
    void landed() override;
    void fastMoveChangeRideState() override;
    void changeRideState(BattleDefine::RideState state) override;

private:
    void onHpAdd();
    void onDataUpdate(const Event::PlayerDataUpdate& update);
    void onLevelChange();
    void takeGuild();  // the server tells him apart from the rest of his record
    void checkStartAutoBattle();
    void setIsAutoFindPath(bool autoFind);
    bool checkConfigJump();
    void rideAsTheSkyAllows();
    void showSprayEffect();
    void playMoveAudioEffect();
    void stopMoveAudioEffect();

    WeakRef<Obj> chosen_;
    std::optional<int> chosenType_;  // of a monster
    bool isCollecting_ = false;

    std::optional<Arrival> arrival_;
    bool isAutoFindPath_ = false, isChangeMapIng_ = false, isFlyMap_ = false;
    BattleDefine::Direction rockerCacheDir_{};

    float synDistance_ = 0;  // pixels since the server has last been told
    std::optional<std::pair<MapPoint, BattleDefine::RoleMoveType>> lastSync_;
    std::optional<Vec2> lastSyncPoint_, lastSpray_;

    bool isConfigJump_ = false;  // thrown by the map itself
    bool isInSky_ = false, isInHighSky_ = false;
    int jumps_ = 0;              // in a row
    double doubleJumpFrom_ = 0;  // on the scene's clock
    ServerTime fastMoveNextTime_;
    SoundLoop steps_;
    Ref<engine::Action> startAutoBattleAct_;
};

}

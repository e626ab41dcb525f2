#pragma once
// The figure that the player controls. It reports each of its moves to the server; other players follow the server's
// packets. An order that comes while the figure is busy waits until it is free. Each map makes a new figure.
//     MainPlayerSo.cpp      creation, drawing, the order that waits, death, flights between maps
//     MainPlayerMoves.cpp   walking, the joystick, jumping, rushing
//     MainPlayerFights.cpp  attacking, gathering, the target
//     MainPlayerMount.cpp   getting on and off
//     MainPlayerLooks.cpp   what only he shows: name plate, aura, sword spirit, afterimages

#include "core/base/Motion.h"
#include "core/managers/AudioEngineManager.h"
#include "core/utils/Clock.h"
#include "qkgame/view/scene/mainPlayer/FootEffects.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

class MainPlayerVo;

class MainPlayerSo : public PlayerSo {
public:
    explicit MainPlayerSo(Ref<MainPlayerVo> vo);
    void init() override;
    void update(double dt) override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer, engine::Node* backLayer) override;
    void destroyRenderObject() override;
    void onTouch(const TouchRecord&) override {}

    // ---- being busy, and free again
    bool getCanChangeToMove() const { return getStates().canChangeTo(StateConsts::States::Move); }
    bool getCanChangeToAttack() const { return getStates().canChangeTo(StateConsts::States::Attack); }
    bool mayJumpOrSay() const;
    bool doWaitingCommand();        // true: the waiting order has begun
    bool doWaitingCommandOrIdle();  // the same
    void doForceIdle() override;
    void doDizzy() override;
    void stopDizzy() override;  // continues what the stun has interrupted
    void forgetInterruptedWalk() { interruptedWalk_.reset(); }
    void doDied(Completion onComplete = {}) override;
    void doRelive() override;

    // ---- moving
    void doMove(Vec2 point, Completion onComplete = {}) override;
    void doJump(Vec2 point, JumpOrder order = JumpOrder::first, Completion onComplete = {}) override;
    void doRush(Vec2 point, Completion onComplete = {}) override;
    void doSkill2Rush(Vec2 point, Completion onComplete = {}) override;
    // The player walks to `destination` and looks at `rawTarget`. They differ while he slides along a wall.
    void doRockerMove(Vec2 destination, std::optional<Vec2> rawTarget = {});
    void doRockerStand();
    std::optional<Vec2> getRockerDirection() const { return rockerTargetDirection_; }  // while the joystick is held
    void forceSyncMove();      // tells the server that the player stands here
    void forceSyncMoveStep();  // tells the server where the player is on his way

    // The player walks automatically. False during an attack or a jump on the way.
    bool getIsAutoFindingState() const { return autoFind_ && isMoveState() && !getPath().empty(); }
    void setIsAutoFindingState(bool autoFind, bool force = false);
    bool getIsOnHisWay() const;  // the same, but also during a jump, and in any flight

    bool getCanFastMove(Vec2 target, float targetVolume) const;  // by a dash
    bool getFastMoveIsCd() const { return gameClock().getServerTime() < fastMoveNextTime_; }
    bool getSkill2RushIsCd() const { return gameClock().getServerTime() < skill2RushNextTime_; }
    bool getSkill2RushFlag() const { return skill2RushFlag_; }  // the current attack will end in a rush
    void setSkill2RushFlag(bool willRush) { skill2RushFlag_ = willRush; }

    // ---- fighting and gathering
    // False: the attack waits. After an attack the player keeps attacking his target until another order comes.
    bool doAttack(int skillId, std::optional<Vec2> aim = {}, Completion onComplete = {}) override;
    // Call it before the attack completes: then no other attack or order follows.
    void noteAttackInterrupted() { attackIsInterrupted_ = true; }
    void gather(ActorId objectId);  // sends the request; the server's answer begins the gathering
    void doMovePathAndGather(MovePath path, ActorId objectId);
    struct GatherInfo {
        int singTime = 0;  // seconds
        std::string singDescribe;
    };
    GatherInfo getGatherInfo() const;  // empty unless the player gathers
    void setTargetID(ActorId id) override;
    void resetTargetID();  // without an event

    // ---- the mount
    void doPlayerRideChange(bool wantUp, Completion onComplete = {}, Motion how = Motion::animated);
    // Before a fight: makes the player stand up on his mount, as nobody can attack from the saddle.
    void doPlayerRideStand(Completion onComplete = {}, Motion how = Motion::animated);
    void doForcePlayerRideStand(Completion onComplete = {}, Motion how = Motion::animated);

    // ---- between maps
    void doChangeMapFlyUp(int mapId, StateConsts::ChangeMapFlyType flyType);  // ends with Event::FlyMapUpComp
    void doChangeMapFlyDown(Completion onDone = {});  // `onDone`: called unless an order has waited for the landing
    void doFlyIntoMap(Completion onDone = {});
    static bool getHasChangeMapFly();  // from the take-off for another map until the landing begins
    static void forgetChangeMapFly();

    // ---- looks and sounds
    void updateTitleRenderObject() override;
    void updateStatePositionHandler(std::optional<int> markerState = {}) override { footEffects_.show(markerState); }
    void doShowGhost(int opacity = StateConsts::GhostTransparent);
    void hideKnifelight();
    void setOwnPartsVisible(bool visible);  // the aura and the sword spirit

protected:
    void onClear() override;
    void onLevelChange() override;
    void onRomoFigureChange() override;
    void onNeiKungFigureChange() override;
    void onHpAdd() override;
    void onHpChange() override;
    void onIsRideChange() override {}  // the figure itself has sent the change
    void onTitleChange() override;
    void onSettingChange() override {}  // it only hides other players
    void showCamp(bool changed) override;
    void showUnion(std::optional<int> oldUnion) override;
    void createPlayerParts() override;
    bool walksAtOnce() const override { return true; }
    bool isFigureMasked() const override { return false; }
    bool keepsPartsInDeath() const override { return true; }
    bool takeTicket(DrawTicket&, int&, int) override { return true; }

private:
    void afterAttack();
    void resetPreTarget();  // takes the ring off the target, but keeps the target
    void onTargetGone();
    void onPlayerSkillUseHandler();
    void changeMountAndReport(StateConsts::RideState to, Completion onComplete, Motion how);
    void recordMountState();
    void reportBehaviour();
    void checkShowHorse();
    float getNextMoveDis(float enough) const;
    std::string soundOfSteps() const;
    void playMovementSounds();
    void createRomo();
    void createNeikung();

    ServerTime fastMoveNextTime_, skill2RushNextTime_;
    bool skill2RushFlag_ = false, attackIsInterrupted_ = false, autoFind_ = false;
    struct InterruptedWalk {
        Vec2 to;
        Completion onArrive;
        bool autoFind;
    };
    std::optional<InterruptedWalk> interruptedWalk_;  // interrupted by the current stun
    bool hasInterruptedFight_ = false;                // the same
    std::optional<Vec2> rockerTargetDirection_;
    Completion afterAttack_, keepWalking_;  // made once, as each attack and each step of the joystick needs one
    Completion afterJump_;                  // the first jump's completion, which a second jump in the air takes over

    std::optional<int> targetType_;  // monster type of the target; none: it isn't a monster
    WeakRef<BaseSo> markedTarget_;
    Scope whileTargeting_, whileDrawn_;

    FootEffects footEffects_{*this};
    SoundLoop steps_, shallows_;
};

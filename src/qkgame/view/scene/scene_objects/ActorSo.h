#pragma once
// A living thing on the map: a player, a monster, a pet. An actor does one thing at a time: its state. Commands change
// the state.
//
// After a command its completion runs; if it has none, the actor stands idle. If the current state refuses a command,
// nothing happens, and the completion never runs.

#include "platform/base/Loop.h"
#include "qkgame/view/scene/scene_objects/BaseSo.h"
#include "qkgame/view/scene/states/ActorState.h"
#include "qkgame/view/scene/states/common/DirectionState.h"
#include "qkgame/view/scene/states/common/MapRegionState.h"

#include <utility>
#include <vector>

class ActorVo;

// A point of a path, and how it is reached from the one before.
struct MovePoint {
    Vec2 point;
    StateConsts::RoleMoveType moveType = StateConsts::MoveType::Move;
};
using MovePath = std::vector<MovePoint>;

enum class JumpOrder : bool { first, second };  // a second jump begins in the air

class ActorSo : public BaseSo {
public:
    using Direction = StateConsts::Direction;
    using ModelAction = StateConsts::ModelAction;
    using RideState = StateConsts::RideState;

    explicit ActorSo(Ref<ActorVo> vo);
    void init() override;
    void update(double seconds) override;
    void createRenderObject(engine::Node& layer, engine::Node* frontLayer = nullptr,
                            engine::Node* backLayer = nullptr) override;
    void destroyRenderObject() override;
    ActorVo& getVo() const;

    // ---- commands
    void doIdle();
    virtual void doMove(Vec2 point, Completion onComplete = {});
    virtual void doJump(Vec2 point, JumpOrder order = JumpOrder::first, Completion onComplete = {});
    void doFly(Vec2 point, Completion onComplete = {});
    virtual void doRush(Vec2 point, Completion onComplete = {});
    virtual void doSkill2Rush(Vec2 point, Completion onComplete = {});  // a plain rush for all but players
    // Without `aim` the actor attacks straight ahead. Returns whether the attack has begun.
    virtual bool doAttack(int skillId, std::optional<Vec2> aim = {}, Completion onComplete = {});
    void doGather(int skillId, Completion onComplete = {});
    void doHurt(Completion onComplete = {});
    void doBeatBack(Vec2 to, Completion onComplete = {});
    void doBeatFly(Vec2 from, Completion onComplete = {}, double delay = StateConsts::BeatFlyCompleteDelayTime);
    void doDizzy() override;
    void stopDizzy() override;
    virtual void doDied(Completion onComplete = {});  // like doRelive(), never refused by a state
    virtual void doRelive();

    // ---- paths. Another command ends the path, and its completion never runs.
    void doMovePath(MovePath path, Completion onComplete = {});
    void doMovePathAndAttack(MovePath path, int skillId, ActorId target, std::optional<Vec2> aim,
                             Completion onComplete = {});
    void doAttackMove(const MovePath& path);  // slides to the path's end while attacking
    const MovePath& getPath() const { return path_; }
    // Index of the point after the one that the actor is heading for.
    std::size_t getPathIndex() const { return pathIndex_; }
    bool isOnLastPathPoint() const { return pathIndex_ >= path_.size(); }
    std::optional<Vec2> getCurMoveTargetPt() const;  // none while the actor doesn't walk

    // ---- what it is doing
    ActorStates& getStates() { return states_; }
    const ActorStates& getStates() const { return states_; }
    int getStatesConsts() const { return states_.getCurStateID(); }
    bool isIdleState() const override { return isIn(StateConsts::States::Idle); }
    bool isMoveState() const override { return isIn(StateConsts::States::Move); }
    bool isJumpState() const { return isIn(StateConsts::States::Jump); }
    bool isAttackState() const { return isIn(StateConsts::States::Attack); }
    bool isFlyState() const { return isIn(StateConsts::States::Fly); }
    bool isRushState() const { return isIn(StateConsts::States::Rush); }
    bool isGatherState() const { return isIn(StateConsts::States::Gather); }
    bool isDizzyState() const { return isIn(StateConsts::States::Dizzy); }
    bool isDiedState() const override { return isIn(StateConsts::States::Died); }
    bool isHurtState() const { return isIn(StateConsts::States::Hited); }
    bool isBeatBackState() const { return isIn(StateConsts::States::BeatBack); }
    bool isBeatFlyState() const { return isIn(StateConsts::States::BeatFly); }
    bool isJumpClassfyState() const override { return isJumpState() || isFlyState(); }
    bool isChangeMapFlyState() const override {
        return isIn(StateConsts::States::ChangeMapUp) || isIn(StateConsts::States::ChangeMapDown);
    }

    // ---- animation
    // Plays it in the actor's direction. `onEnd` runs when the body's animation ends; never without a render object.
    void playStateAnimation(ModelAction action, Loop loop, Completion onEnd = {}, bool force = false);
    void replayAnimation();  // starts the last animation again, if it loops
    // Lets the states update a render object that is new, or has new parts.
    virtual void triggerStateCreateRo();
    // An actor who stands on a mount stays still, whatever the mount does.
    ModelAction getActionByMount(ModelAction onFoot, ModelAction seated) const;

    // ---- facing
    DirectionState& getDirState() { return dirState_; }
    Direction getDirStateConst() const { return dirState_.getDir(); }
    Direction getViewDirStateConst() const { return dirState_.getViewDir(); }
    void setDirState(Direction dir) { dirState_.setState(dir); }
    void setDirToTarget(const BaseSo& target) { updateDirection(target.getPosition()); }
    void updateDirection(Vec2 towards);
    Vec2 getDirectionVector(float length = 1) const { return dirState_.getDirectionVector(length); }
    Vec2 getTargetVector(Vec2 towards, float length) const;  // zero if `towards` is its own position
    Vec2 getFrontAttackPoint() const;

    // ---- the ground
    MapRegionState& getRegionState() { return regionState_; }
    bool getIsInWalkableArea() const { return regionState_.isWalkable(); }
    bool getIsInSafeArea() const override { return regionState_.isInSafe(); }
    bool getIsInSwimArea() const { return regionState_.isInSwim(); }
    bool getIsInShoalArea() const { return regionState_.isInShoal(); }
    bool getIsInSkyArea() const { return regionState_.isInSky(); }
    bool getIsInHightSkyArea() const { return regionState_.isInHighSky(); }
    bool getIsSwimState() const override { return getIsInSwimArea() && getIsRideDown(); }

    // ---- its size
    Rect getLocalBoundingBox() const override;
    Vec2 getLocalHitPosition() const;  // where hits are shown

    // ---- its target
    ActorId getTargetID() const { return targetID_; }
    virtual void setTargetID(ActorId id) { targetID_ = id; }
    BaseSo* getTarget() const;

    // ---- set by states and skills
    int getCurrentSkillID() const { return currentSkillID_; }
    void setBeatFlyPoint(Vec2 from) { beatFlyPoint_ = from; }  // where the killing hit came from
    std::optional<Vec2> getBeatFlyPoint() const { return beatFlyPoint_; }
    void setCurJumpTime(double seconds) { curJumpTime_ = seconds; }
    double getCurJumpTime() const { return curJumpTime_; }
    void setGatherId(ActorId id) { gatherId_ = id; }
    ActorId getGatherId() const { return gatherId_; }

    // ---- only for riders; all others are on foot
    virtual RideState getMountStatesConsts() const { return StateConsts::MountStates::Down; }  // the current state
    bool getIsRideUp() const override { return getMountStatesConsts() == StateConsts::MountStates::Up; }
    bool getIsRideDown() const { return getMountStatesConsts() == StateConsts::MountStates::Down; }
    bool getIsRideStand() const { return getMountStatesConsts() == StateConsts::MountStates::Stand; }
    virtual float getMountStandHeight() const { return 0; }
    virtual bool isInSwim() const { return false; }  // drawn swimming, with a lower name plate
    virtual void updateWingPostionByJumpState() {}
    virtual void updateTitlePositionByJumpState(float /*dy*/) {}

    // ---- only for monsters: has a thrown monster come down in water?
    virtual bool checkFallIntoSwimShoalAreaEffect() const { return false; }

protected:
    void onClear() override;
    void changeState(StateConsts::States to, const ActorEnter& enter = {});  // unless the current state refuses
    // Hands this walk's completion to another walk.
    Completion takeArrival() { return std::exchange(moveCompleteCallback_, {}); }
    Completion orIdle(Completion onComplete) const { return onComplete ? onComplete : goIdle_; }
    int figureOpacity() const override;  // lower if the actor is behind something, or in front of the main player
    virtual bool walksAtOnce() const { return false; }  // a new path doesn't wait for the end of an attack or a jump
    float getPoseTime() const;                          // how many seconds the current attack lasts; 0: no attack

    void createBuffRenderObject();
    void onAddBuff(const ObjectConsts::Events::AddBuff& added);
    void onRemoveBuff(const ObjectConsts::Events::RemoveBuff& removed);

private:
    void addBuffEffect(int buffId);
    bool isIn(int state) const { return states_.getCurStateID() == state; }
    ActorState* getCurState() const { return static_cast<ActorState*>(states_.getCurState()); }
    void initStates();
    void walkNextPoint();
    void updateOpacity();
    bool coversMainPlayer() const;

    ActorStates states_;
    DirectionState dirState_;
    MapRegionState regionState_;

    ModelAction currentAction_ = StateConsts::Actions::Stand;
    Loop currentLoop_ = Loop::no;
    bool coversMainPlayer_ = false;

    MovePath path_;
    std::size_t pathIndex_ = 0;
    Completion moveCompleteCallback_;
    Completion goIdle_, walkOn_;  // made once, as nearly every command needs one of them
    Vec2 currentMoveTargetPt_;

    ActorId targetID_{}, gatherId_{};
    int currentSkillID_ = 0;
    double curJumpTime_ = 0;
    std::optional<Vec2> beatFlyPoint_;
};

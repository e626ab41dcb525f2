#pragma once
// An actor that moves and fights: a hero, monster or pet. In a scene it has a state, and walks, jumps, swims and dies
// according to it. Without a scene, its caller moves it and plays its actions.

#include "platform/base/Loop.h"
#include "qkgame/earlier/actors/Figure.h"
#include "qkgame/earlier/actors/Obj.h"
#include "qkgame/view/render/EffectAnimationRo.h"

class BubbleRo;
class BuffRo;

namespace earlier {

struct MovePoint {
    Vec2 at;
    BattleDefine::RoleMoveType type = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    bool reached = false;
};

class Role : public Obj {
public:
    struct MovePathComplete {};

    using Obj::Obj;

    // ---- direction
    BattleDefine::Direction getDirection() const { return direction_; }
    virtual void setDirection(BattleDefine::Direction direction);
    virtual void updateDirection(Vec2 towards);
    // The direction in which that action is drawn now
    virtual BattleDefine::Direction shownDirection(BattleDefine::ModelAction) const { return direction_; }

    virtual void setHp(std::int64_t hp);  // 0: the role is dead, and stays so

    // ---- actions. Those of standing, moving, dashing and jumping are looped.
    void playStand();
    void playMove(BattleDefine::RoleMoveType type = BattleDefine::ROLE_MOVE_TYPE_NORMAL);
    void playFastMove();
    bool isPlayFastMove(BattleDefine::ModelAction action) const;  // whether the figure is shown dashing
    void playJump();
    void playDie(Call<void()> onEnd = {});
    void playAttack(Call<void()> onEnd = {});           // the next attack pose: heroes have five
    void playAttackWithBlade(Call<void()> onEnd = {});  // the same with the weapon's trail of light
    void playAction(BattleDefine::ModelAction action, Loop loop, Call<void()> onEnd = {});
    void playDaoguangAudioEffect(int number);  // a blade's sound, 1 to 4

    float getHurtPosition() const override;
    Rect getLocalBoundingBox() const override;  // around the figure, relative to its feet
    Rect getBoundingBox() const override;       // on the map; never begins below the feet
    void playHitEffect();
    void hurtShader();  // highlights the figure for a moment
    void say(int textId);
    float getStandHeight() const { return standHeight_; }  // how far a mount lifts the role
    Figure& figure() const { return *figure_; }

    virtual Role* getTarget() const { return target_.get(); }
    void setTarget(Role* target) { target_ = target; }
    virtual Role* getMaster() const { return nullptr; }  // a pet's owner
    Role* getPet() const { return pet_.get(); }
    void setPet(Role* pet) { pet_ = pet; }

    // ---- state (RoleMoves.cpp). A new state shows when the scene calls act().
    BattleDefine::RoleState getState() const { return state_; }
    virtual void setState(BattleDefine::RoleState state) { state_ = state; }
    void setDirty(bool dirty = true) { dirty_ = dirty; }
    bool act() override;
    virtual void resetToStand();

    // ---- the way: the point that the role walks to, and those after it
    const MovePoint& getTargetPoint() const { return targetPoint_; }
    void setTargetPoint(const MovePoint& point) { targetPoint_ = point; }
    const std::vector<MovePoint>& getMovePointList() const { return way_; }
    void setMovePointList(std::vector<MovePoint> way) { way_ = std::move(way); }
    void resetMovePointList() { way_.clear(); }
    BattleDefine::RoleMoveType getMoveType() const { return moveType_; }
    void setMoveType(BattleDefine::RoleMoveType type) { moveType_ = type; }
    void walk(std::vector<MovePoint> way);
    void removeMoveFrameEvent() { setWalking(false); }
    float getSpeed() const { return getVo().getSpeed() + jumpSpeed_; }
    void updateMoveSpeed();
    virtual bool getIsFlyMap() const { return false; }  // whether the role crosses the map in long jumps

    // ---- jumps (RoleJumps.cpp): two in a row, then a landing. jumpTo() returns none if no jump is possible.
    virtual std::optional<BattleDefine::RoleMoveType> jumpTo(Vec2 to, bool fixedLength = false,
                                                             BattleDefine::JumpTimes extra = {0, 0});
    void interruptJump();
    Vec2 getJumpTargetPoint() const;        // the landing point of the jump button
    Vec2 getJumpPoint(Vec2 towards) const;  // the same, towards a point
    bool isJumping() const { return bool(jumpAct_); }

    // ---- the ground below (RoleRegions.cpp)
    void putAt(Vec2 at);       // without a walk
    void checkIsInShowSwim();  // updates getIsSwimState()
    void checkInAndOutSafeArea();
    bool isInSafeArea() const { return isSafe_; }
    virtual void updateAlpha();   // half transparent behind scenery
    bool playDieInShoalEffect();  // false: the role didn't die in water

    // ---- skills and buffs
    void useSkill(int skillId);  // only the skill's pose; class Skill shows the effects
    void updateBuffListShow();
    void removeAllBuff();         // hides them; the record keeps them
    void updateBuffVisibility();  // call it after hiding or showing the figure

    bool isDiedState() const override { return state_ == BattleDefine::ROLE_STATE_DIE || getVo().isDead(); }
    bool isIdleState() const override { return state_ == BattleDefine::ROLE_STATE_WAIT; }
    bool isMoveState() const override { return state_ == BattleDefine::ROLE_STATE_MOVE; }
    bool isJumpClassfyState() const override { return state_ == BattleDefine::ROLE_STATE_JUMP; }
    bool getIsRideUp() const override { return figure_->ride == BattleDefine::ROLE_RIDE_STATE_UP; }
    bool getIsSwimState() const override { return figure_->swims; }
    bool getIsChangingFigure() const override { return figure_->isTransformed; }
    float getCurActionTotalTime() const override { return figure_->attackSeconds; }
    void doDizzy() override;
    void stopDizzy() override;

protected:
    void init() override;
    void onClear() override;
    void update(float seconds) override;

    void listenToRecord();
    void setStandHeight(float height);
    void updateHeight();           // call it when the height of the mount or of a jump has changed
    virtual void heightChanged();  // moves the name and the effects to it

    void showDirection();  // while the current action is a looped one
    virtual BattleDefine::ModelAction nextAttackPose() { return BattleDefine::MODEL_RES_ACTION_ATT1; }
    virtual void playBlade() {}

    // ---- the actions of each state
    virtual void wait();
    virtual void move();
    virtual void skill();
    virtual void dizzy();
    virtual void jump();
    virtual void die();
    virtual void doDie();

    virtual void startMove();
    virtual void onRoleFrameMove(float seconds);
    virtual void moveAcross(Vec2 step, bool arrives);
    virtual void movePointOver();
    virtual void landed() {}
    virtual void skillEnded();
    virtual void swimmingChanged() {}
    virtual void safeAreaChanged() {}
    virtual void changeRideState(BattleDefine::RideState) {}  // when the ground demands it, such as deep water
    virtual void onLeap(float /*rising*/, float /*falling*/) {}
    virtual void splash() {}  // at both ends of a jump
    virtual void onDash() {}
    virtual bool updatesAlways() const { return false; }  // update() is called even while the role stands

    float jumpHeight_ = 0;

private:
    void action();
    void setWalking(bool walking);
    void startArc();
    void turnAtTop();
    void land();
    void addGhost();
    Vec2 landingPoint(Vec2 way) const;
    void showBuff(const BuffVo& buff);

    std::unique_ptr<Figure> figure_;
    BattleDefine::Direction direction_ = BattleDefine::DIRECTION_RIGHT_DOWN;
    float standHeight_ = 0;
    WeakRef<Role> target_, pet_;
    Ref<EffectAnimationRo> hitEffect_;
    Ref<BubbleRo> bubble_;
    Ref<BuffRo> buffs_;

    BattleDefine::RoleState state_ = BattleDefine::ROLE_STATE_WAIT;
    bool dirty_ = false, walking_ = false;
    MovePoint targetPoint_{.reached = true};
    std::vector<MovePoint> way_;
    BattleDefine::RoleMoveType moveType_ = BattleDefine::ROLE_MOVE_TYPE_NORMAL;
    Vec2 velocity_;  // pixels per second
    float jumpSpeed_ = 0;
    Ref<engine::Action> skillResetAct_;

    struct Leap {
        float distance = 0, height = 0, rising = 0, falling = 0;
        bool startedInWater = false, startedInSky = false;  // where the first of several jumps in a row began
    };
    Leap leap_;
    int jumpCount_ = 0;
    Ref<engine::Action> jumpAct_;

    float ghostTime_ = 0, sinceAlpha_ = 0, sinceZOrder_ = 0;
    bool isSafe_ = false;
};

}

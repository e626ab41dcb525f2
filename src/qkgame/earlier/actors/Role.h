#pragma once
// Somebody on a stage who moves and fights: heroes, monsters, pets.

#include "qkgame/earlier/actors/Figure.h"
#include "qkgame/earlier/actors/Obj.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

class Role : public Obj {
public:
    using Obj::Obj;

    // ---- where he looks
    BattleDefine::Direction getDirection() const { return direction_; }
    virtual void setDirection(BattleDefine::Direction direction);
    void updateDirection(Vec2 towards);

    virtual void setHp(std::int64_t hp);  // 0: he is dead for good

    // ---- what he does. Standing, moving and dashing go on and on.
    void playStand();
    void playMove(BattleDefine::RoleMoveType type = BattleDefine::ROLE_MOVE_TYPE_NORMAL);
    void playFastMove();
    void playJump();
    void playDie(Call<void()> onEnd = {});
    void playAttack(Call<void()> onEnd = {}, bool blade = false);  // the next of five; `blade`: with its trail of light
    void playAction(BattleDefine::ModelAction action, bool loop, Call<void()> onEnd = {});
    void playDaoguangAudioEffect(int number);  // a blade's sound, 1 to 4

    float getHurtPosition() const override;
    Rect getLocalBoundingBox() const override;             // what he fills as he stands, from the middle of his feet
    void playHitEffect();                                  // the spark of a blow
    void hurtShader();                                     // lights him up for a moment
    float getStandHeight() const { return standHeight_; }  // by which his mount lifts him
    Figure& figure() const { return *figure_; }

    virtual Role* getTarget() const { return target_.get(); }
    void setTarget(Role* target) { target_ = target; }
    virtual Role* getMaster() const { return nullptr; }  // whose pet he is; null: his own man

    bool isDiedState() const override { return getVo().isDead(); }
    bool getIsRideUp() const override { return figure_->ride == BattleDefine::ROLE_RIDE_STATE_UP; }
    bool getIsSwimState() const override { return figure_->swims; }
    bool getIsChangingFigure() const override { return figure_->isChanged; }
    float getCurActionTotalTime() const override { return figure_->blowTime; }

protected:
    void init() override;
    void onClear() override;

    void setStandHeight(float height);
    void updateHeight();             // after that, or a jump, has changed
    virtual void heightChanged() {}  // names and lights follow

    virtual BattleDefine::ModelAction nextBlow() { return BattleDefine::MODEL_RES_ACTION_ATT1; }
    virtual void playBlade() {}

    float jumpHeight_ = 0;

private:
    std::unique_ptr<Figure> figure_;
    BattleDefine::Direction direction_ = BattleDefine::DIRECTION_RIGHT_DOWN;
    float standHeight_ = 0;
    WeakRef<Role> target_;
    Ref<EffectAnimationRo> hitEffect_;
};

}

#pragma once
// A hero's magic weapon, which hangs in the air beside him. A scene moves it with onFrame(): it circles while he
// stands, catches up when he goes, and casts its skill where he fights. Where nobody calls that, it stays as it is put.

#include "core/base/Control.h"
#include "qkgame/model/vo/CompanionVo.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

class Hero;

class ExtKung : public Control {
public:
    enum class Status { none, wait, chase, rotate };

    ExtKung(int figure, Hero& owner);
    std::string_view uiType() const override { return "ExtKung"; }

    void onFrame(float seconds);
    void setActive(bool active);  // inactive: hidden, and still
    void updateAnimation(int figure);
    void updatePosition() { setPosition(getDestLocation()); }
    void updateStandHeight();  // its owner has got on or off his mount

    Status getStatus() const { return status_; }
    int getSkillId() const { return vo_.getSkillID(); }  // 0: none
    Vec2 getDestLocation() const;                        // where it rests

    // Where a scene sends the cast: false, and it tries again with the next frame.
    Call<bool(int skillId)> onCast;

protected:
    void init() override;
    void onClear() override;

private:
    Vec2 getBaseLocation() const;
    bool checkRange() const;  // it is still near its orbit
    void chase(float seconds);
    void startLap();
    void blink();
    void checkSkill(float seconds);

    ExtKungVo vo_;
    WeakRef<Hero> owner_;
    Ref<EffectAnimationRo> animation_;
    Status status_ = Status::none;
    float statusTime_ = 0, sinceCast_;
    bool active_ = true;
};

}

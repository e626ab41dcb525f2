#pragma once
// A hero's magic weapon, which floats beside him. A scene updates it with onFrame(): it now and then flies a lap
// while he stands, follows him, and casts its skill in fights.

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
    void setActive(bool active);  // inactive: hidden, and doesn't move
    void updateAnimation(int figure);
    void updatePosition() { setPosition(getDestLocation()); }
    void updateStandHeight();  // ends the lap; call it when the owner has mounted or dismounted

    Status getStatus() const { return status_; }
    int getSkillId() const { return vo_.getSkillID(); }  // 0: none
    Vec2 getDestLocation() const;                        // where the weapon rests between two laps

    // Set by the scene, to send the cast to the server. False: the weapon tries again in the next frame.
    Call<bool(int skillId)> onCast;

protected:
    void init() override;
    void onClear() override;

private:
    Vec2 getBaseLocation() const;
    bool checkRange() const;  // whether the weapon is still near its orbit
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

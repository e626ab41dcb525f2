#pragma once
// A monster. A tap selects and attacks it. When it dies, its record is removed at once; the figure stays until its
// death animation has ended.

#include "platform/engine/DrawNode.h"
#include "qkgame/earlier/actors/Role.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace earlier {

class Monster : public Role {
public:
    explicit Monster(Ref<MonsterVo> vo);
    std::string_view uiType() const override { return "Monster"; }
    MonsterVo& getVo() const { return static_cast<MonsterVo&>(Role::getVo()); }

    void setState(BattleDefine::RoleState state) override;
    void updateDirection(Vec2 towards) override;
    void updateAlpha() override;
    void attack(int skillId);      // does nothing if it is busy or out of view
    void beatBackAction(Vec2 to);  // a hit throws it back
    void playHit();                // it flinches, if it is idle
    void setAttackedFrom(Vec2 at) { attackedFrom_ = at; }
    void updateSide();  // call it when the monster or the main player has changed sides

    Rect getLocalBoundingBox() const override;
    bool isBossType() const override { return getVo().isBoss(); }

protected:
    void init() override;
    void onClear() override;
    void onRoleFrameMove(float seconds) override;
    void die() override;
    void doDie() override;

private:
    void initTitle();
    void updateName();
    void updateHpBar();
    void standDie();
    void flyDie(Vec2 from);
    void fadeAway();
    void leave();
    void checkShowAttRange();
    void removeAttRange();

    Ref<EffectAnimationRo> halo_;  // the ring of light under a boss
    // The monster's range, drawn on the ground around its first position while the main player is near.
    Ref<engine::DrawNode> range_;
    std::optional<Vec2> attackedFrom_;
    Ref<engine::Action> beatBack_, flinch_;
    Vec2 origin_;
    bool isGone_ = false;  // its record is removed
    float fadedIn_ = 1;    // below 1 while it appears
};

}

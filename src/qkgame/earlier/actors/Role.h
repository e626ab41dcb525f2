#pragma once
// Somebody on a stage who moves and fights: heroes, monsters, pets.

#include "core/base/Control.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/ActorOwner.h"

namespace earlier {

class StageScene;

class Role : public Control, public ActorOwner {
public:
    Role(BattleDefine::ObjType type, Ref<ActorVo> vo);

    ActorVo& getVo() const { return *vo_; }
    BattleDefine::ObjType getObjType() const { return type_; }
    ActorId getObjId() const { return vo_->getObjId(); }

    // The scene that he belongs to. Without one he only does what he is told to.
    StageScene* getScene() const { return scene_; }
    void setScene(StageScene* scene) { scene_ = scene; }

    BattleDefine::Direction getDirection() const { return direction_; }
    virtual void setDirection(BattleDefine::Direction direction);
    void updateDirection(Vec2 towards);

    std::int64_t getHp() const { return vo_->getHp(); }
    void setHp(std::int64_t hp);  // 0: he is dead for good

    // ---- what he does. Standing, moving and dashing go on and on.
    void playStand();
    void playMove(BattleDefine::RoleMoveType type = BattleDefine::ROLE_MOVE_TYPE_NORMAL);
    void playFastMove();
    void playJump();
    void playDie(Call<void()> onEnd = {});
    void playAttack(Call<void()> onEnd = {}, bool blade = false);  // the next of five; `blade`: with its trail of light
    virtual void playAction(BattleDefine::ModelAction action, bool loop, Call<void()> onEnd = {});
    void playDaoguangAudioEffect(int number);  // a blade's sound, 1 to 4

    float getHurtPosition() const { return vo_->getHurtOffsetY(); }  // where he is struck, over his feet
    float getStandHeight() const { return standHeight_; }            // by which his mount lifts him

    virtual Role* getTarget() { return target_.get(); }
    void setTarget(Role* target) { target_ = target; }

protected:
    int attack_ = 1;  // the next one

private:
    const BattleDefine::ObjType type_;
    const Ref<ActorVo> vo_;
    StageScene* scene_ = nullptr;
    BattleDefine::Direction direction_ = BattleDefine::DIRECTION_RIGHT_DOWN;
    float standHeight_ = 0;
    WeakRef<Role> target_;
};

}

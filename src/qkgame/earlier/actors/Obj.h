#pragma once
// Anything that stands on a stage and has a record of the world: gathered things and escorted beauties as they are,
// and those who move (Role).

#include "core/base/Control.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/actors/HeadTitle.h"
#include "qkgame/model/vo/ActorVo.h"
#include "qkgame/view/render/ActorOwner.h"

namespace earlier {

class StageScene;

class Obj : public Control, public ActorOwner {
public:
    Obj(BattleDefine::ObjType type, Ref<ActorVo> vo);

    ActorVo& getVo() const { return *vo_; }
    BattleDefine::ObjType getObjType() const { return type_; }
    ActorId getObjId() const { return vo_->getObjId(); }
    std::int64_t getHp() const { return vo_->getHp(); }

    // The scene that it belongs to. Without one it only does what it is told to.
    StageScene* getScene() const { return scene_; }
    void setScene(StageScene* scene);
    using Control::setPosition;
    void setPosition(Vec2 position) override;

    // The scene asks when it has time for him: does what his state calls for, if that has changed. True: he did.
    virtual bool act() { return false; }

    void updateZOrder();  // who stands lower is drawn in front
    bool checkSkillRange(int skillId, const Obj& target) const;
    virtual float getHurtPosition() const { return vo_->getHurtOffsetY(); }  // where it is struck, over its feet

    bool isPlayerType() const override { return type_ == BattleDefine::OBJ_TYPE_HERO; }
    bool isMonsterType() const override { return type_ == BattleDefine::OBJ_TYPE_MONSTER; }
    bool isOtherType() const override {
        return type_ == BattleDefine::OBJ_TYPE_STATUE || type_ == BattleDefine::OBJ_TYPE_BEAUTY;
    }

protected:
    void onClear() override;
    void setVo(Ref<ActorVo> vo) { vo_ = std::move(vo); }  // of the same one, told anew
    HeadTitle title_;

private:
    const BattleDefine::ObjType type_;
    Ref<ActorVo> vo_;
    StageScene* scene_ = nullptr;
};

}

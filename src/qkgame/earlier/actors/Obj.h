#pragma once
// An actor, shown from its record: a thing to gather, or one that can move (Role).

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

    // Null: in no scene. Then water doesn't affect the actor, and its moves aren't reported.
    StageScene* getScene() const { return scene_; }
    void setScene(StageScene* scene);
    using Control::setPosition;
    void setPosition(Vec2 position) override;

    // Called by the scene when the frame has time: shows the actor's new state. Returns whether there was one.
    virtual bool act() { return false; }

    void updateZOrder();  // actors lower on the screen are drawn in front
    bool checkSkillRange(int skillId, const Obj& target) const;
    virtual float getHurtPosition() const { return vo_->getHurtOffsetY(); }  // where hits show, above the feet

    bool isPlayerType() const override { return type_ == BattleDefine::OBJ_TYPE_HERO; }
    bool isMonsterType() const override { return type_ == BattleDefine::OBJ_TYPE_MONSTER; }
    bool isOtherType() const override {
        return type_ == BattleDefine::OBJ_TYPE_STATUE || type_ == BattleDefine::OBJ_TYPE_BEAUTY;
    }

protected:
    void onClear() override;
    // Call it when the server has sent the same object again, with a new record.
    void setVo(Ref<ActorVo> vo) { vo_ = std::move(vo); }
    HeadTitle title_;

private:
    const BattleDefine::ObjType type_;
    Ref<ActorVo> vo_;
    StageScene* scene_ = nullptr;
};

}

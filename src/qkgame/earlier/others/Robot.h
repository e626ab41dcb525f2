#pragma once
// A monster that represents and looks like a player.

#include "qkgame/earlier/actors/Hero.h"
#include "qkgame/model/vo/MonsterVo.h"

namespace earlier {

class Robot : public Hero {
public:
    explicit Robot(Ref<RobotVo> record);
    std::string_view uiType() const override { return "Robot"; }
    RobotVo& getRobotVo() const { return *record_; }

protected:
    void init() override;
    void doDie() override;

private:
    const Ref<RobotVo> record_;
};

}

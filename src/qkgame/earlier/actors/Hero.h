#pragma once
// A player's figure on a stage, with all that he wears.

#include "qkgame/earlier/actors/Role.h"
#include "qkgame/model/vo/PlayerVo.h"

class FigureShow;

namespace earlier {

class ExtKung;

class Hero : public Role {
public:
    explicit Hero(Ref<PlayerVo> vo);
    std::string_view uiType() const override { return "Hero"; }
    PlayerVo& getVo() const { return static_cast<PlayerVo&>(Role::getVo()); }

    void setDirection(BattleDefine::Direction direction) override;
    void playAction(BattleDefine::ModelAction action, bool loop, Call<void()> onEnd = {}) override;
    void setCurrentAttackAction(int number) { attack_ = number; }  // 1 to 5: of his next blow

    // He is shown whatever the player has chosen to see of others: masked, a part is hidden.
    void maskFigure(bool masked);
    void maskWing(bool masked);
    void maskHorse(bool masked);
    Control& getTitleLayer() const { return *titleLayer_; }  // his name and hit points

protected:
    void init() override;

private:
    Ref<FigureShow> figure_;
    Ref<Control> titleLayer_;
};

}

#include "qkgame/earlier/actors/Hero.h"

#include "qkgame/view/FigureShow.h"

using namespace BattleDefine;

namespace earlier {

Hero::Hero(Ref<PlayerVo> vo) : Role(OBJ_TYPE_HERO, std::move(vo)) {}

void Hero::init() {
    Role::init();
    figure_ = createFigureShow();
    figure_->setAnchorPoint(0.5f, 0);
    addChild(figure_);
    titleLayer_ = create<Control>();
    addChild(titleLayer_);
    figure_->updateFigure(getVo().getDressId(), getVo().getArms(), getVo().getWing());
    figure_->setDirection(getDirection());
}

void Hero::setDirection(Direction direction) {
    Role::setDirection(direction);
    figure_->setDirection(direction);
}

void Hero::playAction(ModelAction action, bool loop, Call<void()> onEnd) {
    for (auto [name, number] : MODEL_RES_ACTION_NAME) {
        if (number == action) figure_->playAction(name, loop, std::move(onEnd));
    }
}

void Hero::maskFigure(bool masked) { figure_->setVisible(!masked); }
void Hero::maskWing(bool) {}
void Hero::maskHorse(bool) {}

}

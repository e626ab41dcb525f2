/*
 * Draws an exit's looping gate effect and its name, which is shifted sideways near the map's
 * edges.
 */
#include "qkgame/earlier/map/Portal.h"

#include "core/ui/Label.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

// The row gives the radius in cells.
float Portal::getRadius() const { return float(row_.radius * BattleDefine::GRID_LENGTH); }

void Portal::init() {
    constexpr Color nameColor{255, 236, 170};
    constexpr float nameSize = 22;
    Control::init();
    setName("portal_" + std::to_string(row_.id));
    gate_ = make<EffectAnimationRo>(row_.cid);
    gate_->setParent(this);
    gate_->playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);

    Ref<Label> name = Label::createWithText("nameLabel", row_.title, nameSize, nameColor);
    name->enableStroke(Color::BLACK);
    name->setAnchorPoint(0.5f, 0.5f);
    name_ = name.get();
    addChild(name);
}

// Keeps the name away from the map's edge, where half of it would be cut off.
void Portal::addToStageCallback() {
    constexpr float nameHeight = 80, rim = 8;
    float half = name_->getContentSize().width / 2 + rim, x = getPositionX();
    // The name's x is relative to the gate: with half = 60 and a gate at x = 20 it moves 40 to the
    // right. The inner max keeps the upper bound from falling below the lower one, which
    // std::clamp requires, when the name is wider than the map.
    name_->setPosition(std::clamp(x, half, std::max(half, mapWidth_ - half)) - x, nameHeight);
}

}

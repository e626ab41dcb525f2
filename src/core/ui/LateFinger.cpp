/*
 * Lays an invisible layer of the button's size over its place in the world, above the rest of the
 * UI layer. The layer keeps nothing of the button and removes itself.
 */
#include "core/ui/LateFinger.h"

#include "core/base/Layer.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"

void catchLateFinger(Control& button, const std::function<void()>& onTapped) {
    constexpr float secondsOfAFinger = 0.5f;
    constexpr int overScreens = 1000;
    Vec2 corner = button.convertToWorldSpace({0, 0});
    Size size = button.getContentSize();
    auto shield = make<LayerColor>("lateFinger", Color{0, 0, 0, 0}, size.width, size.height);
    shield->setPosition(corner.x, corner.y);
    shield->touchEnabled = true;
    // Without a callback the shield still takes the touch.
    if (onTapped) onTap(*shield, onTapped);
    shield->runAction(engine::sequence(engine::delay(secondsOfAFinger), engine::removeSelf()));
    mainScene().uiLayer().addChild(shield, overScreens);
}

/*
 * Finds the deepest node under a point, and the node that handles its touches.
 */
#include "core/base/TouchedAt.h"

#include "core/base/Stage.h"

DisplayObject& touchedAt(Scene& scene, Vec2 point) {
    Control* parent = &scene;
    // A disabled control, or one with touchChildren off, takes the hit itself.
    while (DisplayObject* hit = parent->enabled && parent->touchChildren ? parent->getTouchedChild(point) : nullptr) {
        auto* control = dynamic_cast<Control*>(hit);
        if (!control) return *hit;
        parent = control;
    }
    return *parent;
}

DisplayObject* touchHandlerOf(DisplayObject& touched) {
    DisplayObject* node = &touched;
    while (node && !node->answersTouches()) node = node->getParent();
    if (!node) return nullptr;
    Size size = node->getContentSize();
    // Anything over a quarter of the stage's area counts as background; its parents aren't tried.
    return size.width * size.height <= stage().width() * stage().height() / 4 ? node : nullptr;
}

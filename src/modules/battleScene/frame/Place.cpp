/*
 * Computes a node's position from its home and separate offsets, and its visibility from separate
 * reasons. Slides change one offset step by step, and put() adds them all up each time.
 */
#include "modules/battleScene/frame/Place.h"

#include "core/scene/MainScene.h"

Place& Place::of(DisplayObject& node) {
    Place& place = node.ext<Place>();
    // Home is read only once, before any offset has moved the node.
    if (!place.node_) {
        place.node_ = &node;
        place.home_ = node.getPosition();
    }
    return place;
}

void Place::put() {
    Vec2 at = home_;
    for (const Shift& shift : shifts_) at += shift.by;
    node_->setPosition(at);
}

void Place::shift(Offset which, Vec2 to, const Slide& slide) {
    Shift& shift = shifts_[std::size_t(which)];
    // Stops only the slide of this offset; others go on. The new one starts from the offset
    // reached so far, so a reversal does not jump.
    if (shift.slide) node_->stopAction(shift.slide.get());
    auto step = [this, &shift, from = shift.by, to](float part) {
        shift.by = from * (1 - part) + to * part;
        put();
    };
    if (slide.seconds <= 0) {
        step(1);
        slide.then();
        return;
    }
    auto move = engine::eased(slide.ease, engine::progress(slide.seconds, 0, 1, step));
    shift.slide = node_->runAction(engine::sequence(move, engine::call(slide.then))).get();
}

void Place::hide(Hidden reason, bool hidden) {
    reasons_[std::size_t(reason)] = hidden;
    node_->setVisible(reasons_.none());
}

void Place::slideAway(Offset which, Hidden reason, Vec2 by, float seconds) {
    if (seconds > 0) mainScene().tapGuard().appeared(*node_, seconds);  // a tap there may be meant for another button
    shift(which, by, {.seconds = seconds, .then = [this, reason] { hide(reason, true); }});
}

void Place::slideBack(Offset which, Hidden reason, float seconds) {
    // Shown first, so that the node is visible while it slides in, unless another reason hides it.
    hide(reason, false);
    shift(which, {}, {.seconds = seconds});
}

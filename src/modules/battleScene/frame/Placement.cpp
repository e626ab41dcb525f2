/*
 * Every change to an offset ends in put(), which adds all offsets to the home anew, so slides of
 * different offsets can overlap without disturbing one another. of() must come first, because it
 * supplies the node and the home that the other methods use. slideAway() hides the node only when
 * its slide ends, while slideBack() lifts that reason before its slide starts.
 */
#include "modules/battleScene/frame/Placement.h"

#include "core/scene/MainScene.h"

Placement& Placement::of(DisplayObject& node) {
    Placement& place = node.ext<Placement>();
    if (!place.node_) {
        place.node_ = &node;
        place.home_ = node.getPosition();
    }
    return place;
}

void Placement::put() {
    Vec2 at = home_;
    for (const Shift& shift : shifts_) at += shift.by;
    node_->setPosition(at);
}

void Placement::setOffset(Offset which, Vec2 to, const Slide& slide) {
    Shift& shift = shifts_[std::size_t(which)];
    // The replaced slide never reaches its then. So slideBack() in the middle of slideAway() also
    // cancels the late hide().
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

void Placement::hide(Hidden reason, bool hidden) {
    reasons_[std::size_t(reason)] = hidden;
    node_->setVisible(reasons_.none());
}

void Placement::slideAway(Offset which, Hidden reason, Vec2 by, float seconds) {
    if (seconds > 0) mainScene().tapGuard().appeared(*node_, seconds);  // refuses taps while the node moves
    setOffset(which, by, {.seconds = seconds, .then = [this, reason] { hide(reason, true); }});
}

void Placement::slideBack(Offset which, Hidden reason, float seconds) {
    hide(reason, false);
    setOffset(which, {}, {.seconds = seconds});
}

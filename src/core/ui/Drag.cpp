/*
 * Feeds a finger's position to a callback in each frame, records positions for the speed on
 * release, and passes a pager's touches on to its content.
 */
#include "core/ui/Drag.h"

#include "core/Platform.h"
#include "platform/engine/Input.h"

void Drag::begin(engine::Node& node, int finger, Vec2 at, Call<void(Vec2)> follow) {
    end();
    start_ = at;
    samples_.assign(1, {at, milliseconds()});
    Vec2 offset = at - input().at(finger).value_or(at);  // not 0 if TapGuard has corrected the touch's place
    following_ = node.runAction(engine::repeatForever(engine::call([finger, follow, offset] {
        if (auto now = input().at(finger)) follow(*now + offset);  // also while the finger rests: then the speed is 0
    })));
}

Vec2 Drag::moveTo(Vec2 at) {
    // Needs the sample that begin() stored.
    Vec2 step = at - samples_.back().at;
    // With kept_ at 4, the fifth position pushes out the first.
    if (samples_.size() == kept_) samples_.erase(samples_.begin());
    samples_.push_back({at, milliseconds()});
    return step;
}

void Drag::end() {
    if (following_) std::exchange(following_, nullptr)->clear();
}

bool routeTouch(Control& pager, Control& content, TouchRecord& touch, bool endOfSwipe) {
    pager.dispatch(Event::TouchEvent{touch, pager});
    // Changed only now, so the pager's own listeners still get the real phase.
    if (endOfSwipe) touch.etype = TouchPhase::out;
    bool handled = !pager.enabled || pager.dead() || content.touch(touch);
    return (handled || endOfSwipe) && pager.touchParent;
}

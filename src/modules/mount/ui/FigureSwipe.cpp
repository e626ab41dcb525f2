/*
 * Turns a horizontal drag over a control into browsing by one, or into sliding back if it was too
 * short.
 */
#include "modules/mount/ui/FigureSwipe.h"

static constexpr float longestTap = 5, swipeAtOnce = 80, swipeOnRelease = 50;

void FigureSwipe::watch(Control& place) {
    place.touchChildren = false;
    place.on<Event::TouchEvent>([this, &place](const Event::TouchEvent& event) {
        const TouchRecord& touch = event.touch;
        if (touch.etype == TouchPhase::began && mayBegin()) {
            hasMoved_ = false;
            drag_.begin(place, touch.id, touch.p, [this](Vec2 at) { pull(at.x - drag_.start().x); });
        }
        // Once pull() has browsed, the drag is over, so the release that follows doesn't browse
        // again.
        if (!drag_.active()) return;
        if (touch.etype == TouchPhase::ended) release(touch.p.x - drag_.start().x);
        if (touch.etype == TouchPhase::out) release(0);
    });
}

void FigureSwipe::pull(float pulled) {
    // Stays set for the rest of the drag, so returning to the start doesn't make it a tap.
    hasMoved_ |= std::abs(pulled) > longestTap;
    if (!hasMoved_) return;
    if (std::abs(pulled) <= swipeAtOnce) return follow(pulled);
    if (pulled > 0 && isFirst()) return;
    drag_.end();
    browse(pulled < 0 ? 1 : -1);
}

void FigureSwipe::release(float pulled) {
    drag_.end();
    if (!hasMoved_) return;
    // Released at -60 it browses by 1, at 30 it slides back.
    if (std::abs(pulled) > swipeOnRelease) browse(pulled < 0 ? 1 : -1);
    else slideBack();
}

/*
 * Places popups inside the window and closes them at a tap. placeBeside() picks a corner in window
 * coordinates; placeInWindow() then shrinks a box that is too large and moves it within the edges.
 */
#include "core/dialogs/Popup.h"

#include "core/base/Stage.h"

static constexpr float edge = 12;

void placeInWindow(DisplayObject& box, Vec2 corner) {
    Size size = box.getContentSize(), room{stage().width() - edge * 2, stage().height() - edge * 2};
    // At most 1, so small boxes keep their size; a height of 1392 with 696 of room gives 0.5.
    float scale = std::min({1.0f, room.width / size.width, room.height / size.height});
    corner.x = std::max(edge, std::min(corner.x, edge + room.width - size.width * scale));
    corner.y = std::max(edge, std::min(corner.y, edge + room.height - size.height * scale));
    box.setAnchorPoint(0, 0);
    box.setScale(scale);
    box.setPosition(box.parentNode()->convertToNodeSpace(corner));
}

void placeBeside(DisplayObject& box, const DisplayObject* anchor, Vec2 offset) {
    Size size = box.getContentSize();
    Vec2 corner{(stage().width() - size.width) / 2, (stage().height() - size.height) / 2};
    if (anchor) {
        Vec2 low = anchor->convertToWorldSpace({0, 0}), high = anchor->convertToWorldSpace(anchor->innerPoint(1, 1));
        // Without room for the box and two edges on the right, it goes to the anchor's left.
        bool right = high.x + size.width + edge * 2 <= stage().width();
        corner = {right ? high.x + edge : low.x - edge - size.width, high.y - size.height};
    }
    placeInWindow(box, corner + offset);
}

void closeAtTap(Panel& popup, DisplayObject& part) {
    constexpr float maxMove = 5.5f;
    // The start is kept between events. Moving too far clears it, so a drag that comes back
    // doesn't close the popup.
    part.on<Event::TouchEvent>([&popup, from = std::optional<Vec2>()](const Event::TouchEvent& event) mutable {
        const TouchRecord& touch = event.touch;
        if (touch.etype == TouchPhase::began) from = touch.p;
        else if (from && (touch.p - *from).length() > maxMove) from.reset();
        else if (touch.etype == TouchPhase::ended && std::exchange(from, {})) popup.closeUI();
    });
}

#pragma once
// An event of a finger on its way through the display tree. The record is passed by reference: a list may change
// "ended" to "out", and its parents see that.

#include "platform/base/Geometry.h"

class DisplayObject;

enum class TouchPhase {
    began,
    moved,
    ended,
    over,     // moved onto this object
    out,      // left this object; also what follows a cancelled touch
    through,  // hit nothing inside this click-through object
};

struct TouchRecord {
    TouchPhase etype = TouchPhase::began;
    Vec2 p;                  // in the window, design units
    int id = 0;              // of the finger
    Vec2 delta;              // since the finger's last event, even if Scene dropped it
    bool cancelled = false;  // ends without a tap, as when a call comes in
    bool operator==(const TouchRecord&) const = default;
};

namespace Event {

// Dispatched on the object that handles the touch, then on its parents.
struct TouchEvent {
    TouchRecord& touch;
    DisplayObject& target;
};

}

#pragma once
// One touch on its way through the display tree. The record travels by reference: a list may turn an "ended" into an
// "out", and its ancestors see the change.

#include "platform/base/Geometry.h"

class DisplayObject;

enum class TouchPhase {
    began,
    moved,
    ended,
    over,     // moved onto this object
    out,      // left this object; also what follows a cancelled touch
    through,  // nothing was hit in a click-through object
};

struct TouchRecord {
    TouchPhase etype = TouchPhase::began;
    Vec2 p;                  // in the window, design units
    int id = 0;              // of the finger
    Vec2 delta;              // moves: since the one before
    bool cancelled = false;  // taken away: the window lost its focus, a call came in
    bool operator==(const TouchRecord&) const = default;
};

namespace Event {

// Each phase that an object handles, on the object and on its ancestors in turn.
struct TouchEvent {
    TouchRecord& touch;
    DisplayObject& target;
};

}

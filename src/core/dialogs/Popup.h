#pragma once
// Places small windows, and closes them. A window is kept completely on the screen, and shrunk if it is too large.

#include "core/base/Panel.h"

void placeInWindow(DisplayObject& box, Vec2 corner);  // corner: the box's lower left corner, in the window
void placeBeside(DisplayObject& box, const DisplayObject* anchor,
                 Vec2 offset = {});  // without an anchor: in the middle

// Closes the pop-up when `part` is tapped, but not when the finger moves, as for scrolling.
void closeAtTap(Panel& popup, DisplayObject& part);

#pragma once
// Where small windows stand, and how they go. They stay wholly in the window; one that is too large for it is made
// smaller.

#include "core/base/Panel.h"

void placeInWindow(DisplayObject& box, Vec2 corner);  // its lower left one, in the window
void placeBeside(DisplayObject& box, const DisplayObject* anchor, Vec2 offset = {});  // none: in the middle

// A tap on this part of it closes the pop-up. A finger that moves, as if to scroll its list, doesn't.
void closeAtTap(Panel& popup, DisplayObject& part);

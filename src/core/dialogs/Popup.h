#pragma once
// Where small windows stand. They stay wholly in the window; one that is too large for it is made smaller.

#include "core/base/DisplayObject.h"

void placeInWindow(DisplayObject& box, Vec2 corner);  // its lower left one, in the window
void placeBeside(DisplayObject& box, const DisplayObject* anchor, Vec2 offset = {});  // none: in the middle

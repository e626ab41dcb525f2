#pragma once
// Small windows stay completely on the screen, and shrink if they are too large.

#include "core/base/Panel.h"

void placeInWindow(DisplayObject& box, Vec2 corner);  // corner: the box's lower left one, on the screen
// Without an anchor, the box stands in the middle.
void placeBeside(DisplayObject& box, const DisplayObject* anchor, Vec2 offset = {});

// Closes the pop-up when `part` is tapped, but not when the finger moves.
void closeAtTap(Panel& popup, DisplayObject& part);

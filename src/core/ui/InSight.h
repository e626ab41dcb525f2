#pragma once
// Whether the player can see something at present, or a window or a show lies over it.

#include "core/base/Control.h"

// What flies to a node is seen only while the node is: not over a window that hides its goal, nor over a show.
void showWhileInSight(DisplayObject& flying, DisplayObject& goal);

// What plays over all screens, though it belongs to the world, is hidden and stands still while a window is open.
void playOutsideWindows(engine::Node& show);

#pragma once
// Hides nodes while a window or a presentation covers what they belong to.

#include "core/base/Control.h"

// Shows a flying node only while its goal is visible: not if a window covers the goal, nor during a presentation.
void showWhileInSight(DisplayObject& flying, DisplayObject& goal);

// For an effect of the world that is drawn over all screens: it is hidden and paused while a window is open.
void playOutsideWindows(engine::Node& show);

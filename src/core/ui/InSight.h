#pragma once

#include "core/base/Control.h"

// Shows a flying node only while its goal is visible: neither under a window nor during a presentation.
void showWhileInSight(DisplayObject& flying, DisplayObject& goal);

// For an effect of the world that is drawn over all screens: it is hidden and paused during windows and presentations.
void playOutsideWindows(engine::Node& effect);

#pragma once

#include "core/base/Control.h"

// For a button that is about to go away by itself: for half a second a finger that was on its way to it doesn't land on
// what lies behind, and does what it came for, if that still can be done.
void catchLateFinger(Control& button, const std::function<void()>& onTapped = {});

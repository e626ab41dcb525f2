#pragma once

#include "core/base/Control.h"

// Runs `refresh`, which shows the same page of `window` again, for example on a new day. The lists stay where the player
// has scrolled them, though each page scrolls to the top when it is shown.
void keepScrolled(Control& window, const Call<void()>& refresh);

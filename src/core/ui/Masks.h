#pragma once
// The layer behind a screen: it takes the touches outside the screen, and darkens what is behind a window. Only the
// front dark mask is drawn.

#include "core/base/Panel.h"

namespace Event {
// Sent on the screen when a touch has ended on its mask.
struct TouchUIMask {
    const TouchRecord& touch;
};
}

struct MaskUse {
    unsigned effects = 0;            // what the screen's uiEffect() asks for
    bool isOfWindow = false;         // true: a tap on the window's own frame doesn't count as outside
    bool isClickAndThrough = false;  // touches also reach what is below
};

void addMask(Panel& screen, const MaskUse& use);  // if the effects ask for one; later calls do nothing
DisplayObject* maskOf(Panel& screen);
bool hasDarkMask(Panel& screen);

void drawFrontWindowsOnly(const Control& uiLayer, const Call<bool(Panel&)>& isWindow);

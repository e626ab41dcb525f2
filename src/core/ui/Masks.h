#pragma once
// What lies behind a screen: a mask that takes the touches beside it, and is dark behind a window. Only the front-most
// dark one shows, and no window is drawn behind a large one.

#include "core/base/Panel.h"

namespace Event {
// On the screen: a touch ended on its mask.
struct TouchUIMask {
    const TouchRecord& touch;
};
}

struct MaskUse {
    unsigned effects = 0;         // what the screen's uiEffect() asks for
    bool isOfWindow = false;      // a tap on a window's own frame isn't one beside it
    bool isClickThrough = false;  // touches reach what lies below as well
};

void addMask(Panel& screen, const MaskUse& use);  // once, where it asks for one
DisplayObject* maskOf(Panel& screen);
bool hasDarkMask(Panel& screen);

void drawFrontWindowsOnly(const Control& uiLayer, const Call<bool(Panel&)>& isWindow);

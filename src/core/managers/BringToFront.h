#pragma once

#include "core/managers/UIManager.h"

// Puts an open screen in front of the others, without showing it anew. Returns false if it isn't open.
template <class A> bool bringToFront(ScreenName<A> screen) {
    Panel* open = uiManager().getOpenedUI(screen);
    if (!open) return false;
    open->setTop();
    uiManager().updateZOrder();
    return true;
}

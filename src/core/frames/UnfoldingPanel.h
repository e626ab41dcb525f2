#pragma once
// A window that grows out of the button that opened it, and shrinks back into it. All nodes of its layout are in "ui".

#include "core/base/Panel.h"

class UnfoldingPanel : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    void growFrom(const WeakRef<DisplayObject>& anchor);  // without an anchor: from the window's middle
    void shrink();                                        // closes the window after the animation

    Child<Control> ui{this, "ui"};
};

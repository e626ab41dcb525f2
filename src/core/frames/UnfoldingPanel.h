#pragma once
// A window that grows out of the button which asked for it, and shrinks back into it. Its layout has all in "ui".

#include "core/base/Panel.h"

class UnfoldingPanel : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    void growFrom(const WeakRef<DisplayObject>& anchor);  // none: out of its own middle
    void shrink();                                        // it closes at the end

    Child<Control> ui{this, "ui"};
};

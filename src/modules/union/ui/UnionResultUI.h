/*
 * Declares the window with the result of a war, whose award button leads to the task window.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/union/UnionDefine.h"

// Closing the window leaves the map.
class UnionResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_GVG_RESULT& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
    // Runs the exit button's handler from build, so both ways out send the same request.
    void onBackKey() override { btExit->onClick(); }

private:
    void build() override;
    void showText(const char* path, std::string text);
    void showBest(const SC_GVG_RESULT& result);

    Child<Control> model{this, "left/model"};
    Child<Button> btnAward{this, "award/btnAward"}, btExit{this, "exit/btExit"};
};

#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

// A scroll of the story. It unrolls from its middle, and goes by itself or at a touch; then the main line goes on.
class ScrollUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    void build() override;
    void onHide() override;
    void paint(int place);              // where in the world it is about: ui/task/place<n>.png
    void unroll(int secondsToClosing);  // which are counted once it is open

    Child<Control> inner{this, "scissor/inner"};

private:
    void unrollTo(float part);
    void startCountdown(int seconds);

    Child<Control> left{this, "left"}, right{this, "right"}, scissor{this, "scissor"};
    Child<Image> picture{this, "scissor/inner/picture"};
    Child<Control> tag{this, "tag"};
    Child<Label> countdowntxt{this, "tag/countdowntxt"};
};

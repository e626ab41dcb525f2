#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

// A scroll of the story, which unrolls from the middle.
class PaperScrollUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    void build() override;
    void onHide() override;
    void paint(int place);              // the picture of the place: ui/task/place<n>.png
    void unroll(int secondsToClosing);  // counted from when it is fully open

    Child<Control> inner{this, "scissor/inner"};

private:
    void unrollTo(float part);
    void startCountdown(int seconds);

    Child<Control> left{this, "left"}, right{this, "right"}, scissor{this, "scissor"};
    Child<Image> picture{this, "scissor/inner/picture"};
    Child<Control> tag{this, "tag"};
    Child<Label> countdowntxt{this, "tag/countdowntxt"};
};

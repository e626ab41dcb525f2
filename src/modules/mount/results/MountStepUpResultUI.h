#pragma once

#include "modules/mount/results/CelebrationUI.h"

// Presents a growth line's new step: what the big step has opened, and what the next one will open. After a new star,
// at the last big step, or if nothing was opened, it shows the line's attributes with their gains.
class MountStepUpResultUI : public CelebrationUI {
public:
    using CelebrationUI::CelebrationUI;
    void onShow(const Event::MountUIStepChange& rise);

protected:
    void onButton() override;

private:
    struct AttributeRow;
    struct OpenedPanel;
    void showStars(int stars);
    void showAttributes(const LineAttributes& old, const LineAttributes& now);

    Child<Control> starInfo{this, "result/starInfo"}, attrGroup{this, "result/attrGroup"};
    Child<Image> specialName{this, "result/attrGroup/attr8/attImage"};
    Child<Control> nowOpen{this, "result/nowOpen"}, doubleOpen{this, "result/doubleOpen"};
    Child<Control> now{this, "result/doubleOpen/now"}, next{this, "result/doubleOpen/next"};
    Awards rewards_;  // of the big step
};

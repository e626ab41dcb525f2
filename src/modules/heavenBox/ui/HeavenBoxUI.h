#pragma once

#include "core/ui/Label.h"
#include "modules/battleScene/CornerPanel.h"
#include "modules/item/ui/ItemGrid.h"

// Shown in the place of the quests while boxes fall.
class HeavenBoxUI : public CornerPanel {
public:
    explicit HeavenBoxUI(Skin skin)
        : CornerPanel(std::move(skin),
                      {"mainUI", {"mainUI/pan", "mainUI/pan/btnHide", "mainUI/btnShow"}, "btnTransform"}) {}
    void onShow();

    void refreshPanInfo();   // updates the number of opened boxes
    void refreshNextTime();  // counts down to the next boxes, or says that they fall

private:
    void build() override;
    void showTimeLeft();

    Child<Label> rtTimeValue{this, "mainUI/pan/rtTimeValue"}, rtRewardGetInfo{this, "mainUI/pan/rtRewardGetInfo"};
    Child<Label> txtPlace1{this, "mainUI/pan/btnPlace1/txtPlace1"}, txtPlace2{this, "mainUI/pan/btnPlace2/txtPlace2"};
    Child<Button> btnPlace1{this, "mainUI/pan/btnPlace1"}, btnPlace2{this, "mainUI/pan/btnPlace2"};
    Child<Button> btnReward{this, "mainUI/pan/btnReward"}, btnHelp{this, "mainUI/pan/btnHelp"};
    Child<DisplayObject> imgFinalAwardFlag{this, "mainUI/pan/imgFinalAwardFlag"};
    Child<ItemGrid> icon1{this, "mainUI/pan/icon1"}, icon2{this, "mainUI/pan/icon2"}, icon3{this, "mainUI/pan/icon3"};
};

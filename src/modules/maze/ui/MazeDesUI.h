#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/Image.h"

// The maze's map on old paper, with the player's figure at his present place.
class MazeDesUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int stageId);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void showPassAward();

    Child<Control> bgFrame{this, "bg/bgFrame"}, paper{this, "bg/paper"};
    Child<DisplayObject> tint{this, "bg/tint"};
    Child<Label> txtTip{this, "txtTip"};
    Child<Button> box{this, "box"};
};

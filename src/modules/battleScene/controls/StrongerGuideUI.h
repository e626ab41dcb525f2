#pragma once

#include "config/PromoteRow.h"
#include "core/base/Panel.h"
#include "core/ui/ListView.h"

namespace StrongerGuideDefine {
std::vector<const PromoteRow*> getLevelUpList();  // all that the player can improve now, in the table's order
}

// A small menu beside the get-stronger button.
class StrongerGuideUI : public Panel {
public:
    using Panel::Panel;
    void onShow(WeakRef<DisplayObject> anchor);
    void refresh();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    struct Row;
    void onHide() override;
    void fitTo(int rows);

    WeakRef<DisplayObject> anchor_;  // the button
    std::vector<const PromoteRow*> rows_;
    Child<Control> panel{this, "panel"};
    Child<DisplayObject> bg{this, "panel/bg"}, titleTxt{this, "panel/titleTxt"};  // titleTxt: for an empty list
    Child<ListView> guideList{this, "panel/guideList"};
};

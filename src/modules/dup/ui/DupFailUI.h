#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// Shown after a lost dungeon, with ways to grow stronger. A tap on one leaves the dungeon and goes there. The button
// only leaves, and so does the countdown of ten seconds.
class DupFailUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::vector<int>& promptIds);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void leave();
    void follow(int promptId);

    Child<ListView> itemList{this, "itemList"};
    Child<Button> exit{this, "exit"};
    Child<Label> exitTxt{this, "exitTxt"};
};

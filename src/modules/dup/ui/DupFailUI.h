#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"

// Shown when a dungeon is lost, with ways to grow stronger. A tap on one leaves the dungeon and goes there; the button,
// or ten seconds, only leave it.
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

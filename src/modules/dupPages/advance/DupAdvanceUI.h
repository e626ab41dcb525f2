#pragma once

#include "modules/dupPages/advance/Advance.h"

// All advance dungeons side by side, each with its figure, its awards and one button: sweep, fight, or buy another
// attempt. Nothing opens it: the dungeon window has DupAdvanceMainUI instead.
class DupAdvanceUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onRefreshUI();
    void showNext();
    void showColumns();
    void checkNewGuide();
    void checkPoolGuide();

    Child<ListView> itemList{this, "itemList"};
    Child<Label> resetTip{this, "resetTip"};
};

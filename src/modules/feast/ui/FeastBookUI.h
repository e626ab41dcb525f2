/*
 * Declares the panel of booked feasts. After onShow it stays blank until updateShow finds a list
 * from the server to lay out.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"

// The player's bookings.
class FeastBookUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }
    void updateShow();

private:
    void setShown(bool on);
    void fitTo(int rows);

    Child<DisplayObject> panelbg{this, "panelbg"};
    Child<Control> paneltitle{this, "paneltitle"};
    Child<ListView> itemlist{this, "itemlist"};
};

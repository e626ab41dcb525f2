/*
 * A page with the hand-out hours, the amount and icon of the current slot, and either a claim
 * button or a countdown in the same panel.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"

// Stamina at certain hours of the day.
class WelfarePowerGiveOutUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void refreshView();
    void take();
    Child<Label> amount{this, "right/amount"}, countdown{this, "right/countdown"};
    Child<RichText> slots{this, "right/slots"};
    Child<ItemGrid> power{this, "right/power"};
    Child<Button> get{this, "right/get"};
};

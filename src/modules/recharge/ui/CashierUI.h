/*
 * A window that takes one order, lets the player choose the amount if the order has no fixed
 * price, and reports whether he paid.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/CountPicker.h"
#include "core/ui/Label.h"
#include "modules/recharge/Recharge.h"
#include "modules/sdk/WebLogic.h"

// Replaces a phone's payment, with play money.
class CashierUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const PayOrder& order);
    unsigned uiEffect() override { return UI_EFFECT_SCALE; }
    static PayOrder example();

private:
    void build() override;
    void onHide() override;
    void showPrice();
    void pay();

    Child<Label> name{this, "name"}, price{this, "price"}, number{this, "amount/number"}, gets{this, "gets"};
    Child<Control> amount{this, "amount"}, field{this, "amount/field"};
    Child<Button> dec{this, "amount/dec"}, add{this, "amount/add"}, max{this, "amount/max"}, btnPay{this, "btnPay"};

    // A copy, so the window doesn't depend on the caller's order while it is open.
    PayOrder order_;
    std::int64_t gold_ = 0;  // the gold that the player gets for a fixed price
    bool paid_ = false;
    // Its callback reads the chosen amount back from the picker, so price and gold follow each
    // change.
    CountPicker money_{[this] { showPrice(); }};
};

#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// The countdown until the player leaves a battlefield.
class AttackCityCDUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;

    Child<Label> txtCD{this, "txtCD"};
};

#pragma once

#include "core/base/Panel.h"
#include "core/ui/Label.h"

// Counts down to the moment at which the player leaves the map.
class AttackCityCDUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;

    Child<Label> txtCD{this, "txtCD"};
};

#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// The conditions for an attack on the city, each marked as met or not, and the button to apply.
class AttackCityApplyUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TRANSPARENT; }
    void onGuildReputationChange();

private:
    void build() override;
    void apply();

    Child<Control> con1{this, "panCondition/con1"}, con2{this, "panCondition/con2"};
    Child<Control> con3{this, "panCondition/con3"}, con4{this, "panCondition/con4"};
    Child<Button> btnApply{this, "btnApply"}, btnCancel{this, "btnCancel"};
};

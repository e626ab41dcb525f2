/*
 * A panel driven by one result message: onShow takes it and passes it on to showAwards, which
 * fills svAward through cells_.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ScrollView.h"
#include "modules/item/ui/AwardUI.h"
#include "protocol/AttackCityProtocol.h"

// The result of a siege, and the player's earnings in it.
class AttackCityAccountUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_ATTACK_CITY_RESULT& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onHide() override;
    void showAwards(const SC_ATTACK_CITY_RESULT& result);

    Child<Button> qurey{this, "qurey"};  // closes the window
    Child<Label> txtCountDown{this, "txtCountDown"};
    // At most one of these is visible. Each text lies under its background in the node tree, so it
    // is hidden together with it.
    Child<DisplayObject> successBg{this, "successBg"}, failedBg{this, "failedBg"};
    Child<Label> txtSuccess{this, "successBg/txtSuccess"}, txtFail{this, "failedBg/txtFail"};
    Child<ScrollView> svAward{this, "svAward"};
    AwardCells cells_;
};

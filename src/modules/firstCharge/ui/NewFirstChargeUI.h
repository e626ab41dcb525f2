#pragma once

#include "config/FirstChargeRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/item/ui/ItemGrid.h"

// The gift for the first recharge: five items, and the two best ones also large and animated.
class NewFirstChargeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void redraw();
    void showBest(const ChargeAward& award);
    void showButtons();
    void claimOrRecharge();
    void onRefresh(const Event::FirstChargeRefresh&);

    static constexpr int cellCount = 5;
    std::vector<ItemGrid*> cells_;
    Child<Control> awardGroup{this, "middle/awardGroup"};
    Child<Control> modelLeft{this, "left/modelLeft"}, modelRight{this, "right/modelRight"};
    Child<Label> fightLeft{this, "left/fight/fightNumber"}, fightRight{this, "right/fight/fightNumber"};
    Child<DisplayObject> raysLeft{this, "left/rays"}, raysRight{this, "right/rays"};
    Child<Button> btnCharge{this, "middle/btnCharge"}, btnGet{this, "middle/btnGet"}, btnClose{this, "top/btnClose"};
    bool asked_ = false;  // the server hasn't answered the claim yet
};

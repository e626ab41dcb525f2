#pragma once

#include "config/FirstChargeRow.h"
#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"

// A bubble below the first recharge's icon that shows the gift for ten seconds. A tap on the bubble opens the gift; any
// other tap closes it.
class GuideFirstRechargeUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    void showSword(const ChargeAward&);
    void placeAtIcon();

    Child<Control> panel{this, "panel"}, contentCon{this, "panel/contentCon"};
    Child<Control> showcase{this, "panel/contentCon/showcase"};
    Child<DisplayObject> arrow{this, "panel/contentCon/arrow"};
    Child<Label> fightTxt{this, "panel/contentCon/fightTxt"};
    Child<Button> closeBtn{this, "panel/closeBtn"};
};

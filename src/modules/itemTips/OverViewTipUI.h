#pragma once

#include "config/EquipRow.h"
#include "core/base/Panel.h"
#include "core/ui/FightNumber.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"

struct DressTipRow;

// The tip of an item that changes the player's look. Shows the costume on his own figure, the title, or the growth
// line's new figure.
class OverViewTipUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int itemTId);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    // Each returns the attributes of what it shows.
    EquipAttribs showCostume(int dressId, const DressTipRow& tip);
    EquipAttribs showTitle(const DressTipRow& tip);
    EquipAttribs showIllusion(const DressTipRow& tip);
    void showName(int itemTId);
    void showAttributes(const EquipAttribs& attributes);

    Child<Control> ui{this, "ui"}, model{this, "ui/model"}, bottom{this, "ui/info/bottom"};
    Child<Image> titleBg{this, "ui/title/titleBg"};
    Child<Label> lblTitle{this, "ui/title/lblTitle"}, explain{this, "ui/info/bottom/explain"};
    FightEffect fight_;
};

#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountLogic.h"

class PillTipUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

protected:
    int show(const PillTip& tip, Mount::Pill pill);  // returns the pill's item; 0: the line has no such step

private:
    Child<ItemGrid> cell{this, "ui/com.img.goods2"};
    Child<Label> itemname{this, "ui/itemname"}, ownnum{this, "ui/ownnum"}, used{this, "ui/used"},
        nextuse{this, "ui/nextuse"};
    Child<RichText> desc{this, "ui/desc"};
};

// Growth pills, with a link to their shop.
class MountGrowUpTips : public PillTipUI {
public:
    using PillTipUI::PillTipUI;
    void onShow(const PillTip& tip) { item_ = show(tip, Mount::USE_PILL_TYPE_CZ); }

private:
    void build() override;
    int item_ = 0;
    Child<Button> button1{this, "ui/button1"};
};

// Aptitude pills, with links to their dungeons.
class MountQualificationTips : public PillTipUI {
public:
    using PillTipUI::PillTipUI;
    void onShow(const PillTip& tip) { show(tip, Mount::USE_PILL_TYPE_ZZ); }

private:
    void build() override;
    Child<Button> button1{this, "ui/button1"}, button2{this, "ui/button2"}, button3{this, "ui/button3"};
};

// A tip for either kind, with the ways to get the pill.
class MountPropTip : public PillTipUI {
public:
    using PillTipUI::PillTipUI;
    void onShow(Mount::Pill pill, const PillTip& tip);

private:
    Child<Control> card{this, "ui"};
};

#pragma once

#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/equipSuite/Suites.h"

// One kind of set: its current bonus, and the next one.
class EquipSuiteUI : public Panel {
public:
    using Panel::Panel;
    void onShow(EquipSuiteType type);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    struct Group;
    void build() override;
    void showGains(const std::optional<SuiteLevel>& now, const SuiteLevel& next);
    void showReward(const std::optional<SuiteLevel>& level);
    void closeGaps();

    Child<Control> tips{this, "tips"}, curGroup{this, "tips/curGroup"}, nextGroup{this, "tips/nextGroup"};
    Child<DisplayObject> bgsize{this, "tips/bgsize"};
    Child<Label> lblTitle{this, "tips/lblTitle"};
    Child<RichText> rtExtReward{this, "tips/rtExtReward"};
    Child<Label> lblPowerDt{this, "tips/nextGroup/lblPowerDt"};
    Child<Label> lblAttrValueDt[3]{{this, "tips/nextGroup/lblAttrValueDt1"},
                                   {this, "tips/nextGroup/lblAttrValueDt2"},
                                   {this, "tips/nextGroup/lblAttrValueDt3"}};
    std::map<DisplayObject*, float> lifted_;  // how far each part is above its place in the layout
};

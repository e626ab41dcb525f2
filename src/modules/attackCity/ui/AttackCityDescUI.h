/*
 * Binds the texts and the map panel of the siege's rules window to their paths in the skin, and
 * declares one call that takes the list of towers, both for the first drawing of the map and for
 * later changes.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "protocol/AttackCityProtocol.h"

// The siege's rules, and a small map of the towers.
class AttackCityDescUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }
    void initMiniMap(const std::vector<SiegeTower>& towers);  // also updates it

private:
    void build() override;

    Child<Control> panBg{this, "bg/panBg"}, panArrowTower{this, "miniMap/panArrowTower"};
    Child<Label> txtOpenLv{this, "txtOpenLv"}, txtOpenConTitle{this, "txtOpenConTitle"};
    Child<Label> txtPlayDes{this, "panDesTitle/txtPlayDes"};
    Child<RichText> rtOpenCon{this, "rtOpenCon"}, rtDes{this, "rtDes"};
};

/*
 * Declares two small panels, each filled through its own onShow: one presents a unit beside an
 * optional earlier unit, the other a list for a level. The strings given to the children name the
 * parts of the panel they stand for.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

// An upgraded piece, with its new power and the difference.
class RoleEquipUpgradeUI : public Panel {
public:
    using Panel::Panel;
    // `before` may be empty, so a piece without a predecessor can be shown too.
    void onShow(const BagUnit& unit, const std::optional<BagUnit>& before);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;

    Child<RichText> rtname{this, "rtname"};
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> power{this, "power"}, deltapower{this, "deltapower"}, txtcountdown{this, "txtcountdown"};
    Child<DisplayObject> rise{this, "rise"};
    Child<Button> confirm{this, "confirm"};
};

class MeltingAttrUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int level);
    unsigned uiEffect() override { return UI_EFFECT_MELTING; }

private:
    Child<ListView> properties{this, "properties"};
};

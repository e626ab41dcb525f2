#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/union/Union.h"

// In the factions' war, a dead player revives in his camp: after a tap or a while, or at once if he has chosen that.
class UnionDeadUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const std::string& killerName);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void relive();

    Child<RichText> title{this, "title"};
    Child<Control> feature{this, "feature"}, unionlayer{this, "unionlayer"};
    Child<Label> gohomelabel{this, "unionlayer/gohomelabel"};
    Child<Button> unionhome{this, "unionlayer/unionhome"}, power{this, "unionlayer/power"};
};

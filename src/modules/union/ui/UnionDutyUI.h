#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "modules/union/UnionInfo.h"

// The officers of a faction, five at most. The flag button shows those of the other faction.
class UnionDutyUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refreshFaction();
    void showOfficer(Control& slot, const GvgOfficer* officer);

    Child<Button> flag{this, "flag"}, help{this, "tips/help"};
    Child<DisplayObject> just{this, "flag/just"}, evil{this, "flag/evil"};
    Child<Label> tipsLable{this, "tips/tipsLable"}, timeTips{this, "tips/timeTips"};
    int faction_ = 0;
};

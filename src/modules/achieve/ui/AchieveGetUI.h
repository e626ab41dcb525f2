#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/RichText.h"
#include "modules/achieve/Achieve.h"
#include "modules/item/ui/ItemGrid.h"

// A pop-up for a new achievement or a FactionAward, with a button that claims it. After five seconds the pop-up closes;
// an achievement's award then waits in the achievement window.
class AchieveGetUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int achieveId, const FactionAward& faction);

private:
    void build() override;
    void onHide() override { claimFactionAward(); }
    void onReceive();
    void onAchieveAward(const Event::AchieveAward& award);
    void claimFactionAward();
    void leaveWhenSeen();
    void acceptLateTap();
    void leave();
    Vec2 cellCentre() const { return good->convertToWorldSpace(good->centerInner()); }

    Child<Control> tips{this, "tips"};
    Child<ItemGrid> good{this, "tips/good"};
    Child<RichText> infotxt{this, "tips/infotxt"};
    Child<Button> receive{this, "tips/receive"};
    Child<Image> title{this, "tips/title"};

    int achieveId_ = 0;
    FactionAward faction_;
    bool isFaction_ = false, isClaiming_ = false, isLeaving_ = false;
};

/*
 * Declares the page that owns the four parts of the sword pool and coordinates them. A box's spark
 * is announced by awaitSpark() and must be followed by onSpark(), or the vessel stays still until
 * the page is opened again.
 */
#pragma once

#include "core/ui/FightNumber.h"
#include "core/ui/Helpers.h"
#include "modules/swordpool/ui/PoolBoxes.h"
#include "modules/swordpool/ui/PoolEvents.h"
#include "modules/swordpool/ui/PoolSwords.h"
#include "modules/swordpool/ui/PoolVessel.h"
#include "modules/swordpool/ui/SwordPoolUI.h"

class SwordPoolPage : public Panel {
public:
    using Panel::Panel;
    void onShow();

    void awaitSpark();  // a spark flies from a box to the vessel: both change when it arrives
    void onSpark();     // it has arrived
    bool delaysLevelUp() const { return delaysLevelUp_; }  // until the water has risen
    void updateAfterLevelup(int levelBefore) { swords.showNewest(levelBefore); }

    PoolVessel vessel;
    PoolSwords swords;
    // Events and boxes keep to this page and are built with it, so they are its members rather
    // than separate windows.
    PoolEvents events{*this};
    PoolBoxes boxes{*this};

private:
    void build() override;
    void onHide() override;
    void onFrame(double) override;
    void refresh();
    void refreshNumbers();
    void onActivity();
    void showDailyGuide();
    void toggleTips();

    Child<Label> powertxt{this, "powertxt"};
    Child<Control> nextpro{this, "nextpro"}, tips{this, "tips"};
    Child<Label> proname{this, "nextpro/proname"}, prochange{this, "nextpro/prochange"},
        prolevel{this, "nextpro/prolevel"};
    Child<Button> btnTips{this, "btnTips"};
    Child<ListView> attList{this, "tips/attList"};
    Child<Label> noAttribute{this, "tips/noAttribute"};

    FightEffect power_;
    // Both start with the spark, but the first ends at its arrival and the second only when the
    // water has risen.
    bool awaitsSpark_ = false, delaysLevelUp_ = false;
};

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

    // A box was taken. Nothing changes until its spark has reached the vessel. A new level is presented after the water
    // has risen.
    void awaitSpark();
    void onSpark();
    bool delaysLevelUp() const { return delaysLevelUp_; }
    void updateAfterLevelup(int levelBefore) { swords.showNewest(levelBefore); }

    PoolVessel vessel;
    PoolSwords swords;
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
    bool awaitsSpark_ = false, delaysLevelUp_ = false;
};

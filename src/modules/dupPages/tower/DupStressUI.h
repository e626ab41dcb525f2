#pragma once

#include "modules/dupPages/PageParts.h"
#include "modules/dupPages/tower/DupPage.h"

// The dungeon window's page of the tower: one chapter of four floors at a time. Floors that were passed on an earlier
// day can be swept.
class DupStressUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;
    void refresh();
    void updatePage(Control& slot, int chapter);
    void showArrows();

    void checkNewGuide();
    void checkPoolGuide();

    Child<Control> bg{this, "bg"}, model{this, "page"};
    // rewardLeft: the arrow to the previous chapter
    Child<Button> rewardLeft{this, "rewardLeft"}, rightAwwow{this, "rightAwwow"}, sweep{this, "sweep"},
        rank{this, "rank"};
    Child<Label> resetNotice{this, "resetNotice"};
    Ref<DupPage> dupPage_;
    int reached_ = 0;    // the player's chapter when the page was last drawn
    int guidedDup_ = 0;  // a guide's arrow points at this dungeon's button; 0: none
};

#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/playHall/PlayHallDefine.h"

// A page about one activity: its level, hours and awards, and a button that leads there. Each layout uses the macro
// `activityhall` (../content/hall.layout). If the player came from the hall's daily page, closing returns there.
class ActivityHallUI : public Panel {
public:
    void onShow(ClosesTo next) { returnsToHall_ = next == ClosesTo::hall; }

protected:
    ActivityHallUI(Skin skin, int activity, int rulesRow)  // rulesRow: of time_table, with the text for the help
        : Panel(std::move(skin)), activity_(activity), rulesRow_(rulesRow) {}
    virtual bool isOpen() = 0;
    virtual void onTapWhileClosed() = 0;  // the button is grey then
    virtual void goToActivity() = 0;
    void go();

private:
    void build() override;
    void onHide() override;
    void showButton();

    const int activity_, rulesRow_;
    Child<Label> txtOpenLv{this, "txtOpenLv"}, txtActivityTime{this, "txtActivityTime"};
    Child<Label> txtOpenTime{this, "txtOpenTime"}, txtRules{this, "txtRules"};
    Child<ItemGrid> grid1{this, "grid1"}, grid2{this, "grid2"}, grid3{this, "grid3"}, grid4{this, "grid4"};
    Child<ItemGrid> grid5{this, "grid5"};
    Child<Button> btnHelp{this, "btnHelp"}, btnFight{this, "btnFight"};
    bool returnsToHall_ = false;
};

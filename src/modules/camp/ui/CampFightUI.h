/*
 * Declares the panel that shows the two groups' scores, the boss, the player's own stage and the
 * time left. Other code opens it through onShow() and reports gained points through addGain(); the
 * rest is driven by events, a timer and the buttons.
 */
#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "core/ui/ScoreGains.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/PlayerDataUpdate.h"

// On the battlefield of two groups, replaces the quest panel.
class CampFightUI : public TracePanel {
public:
    explicit CampFightUI(Skin skin) : TracePanel(std::move(skin), {"fight", "fight/bg/btnHide", "btnShow"}) {}
    void onShow();

    // Hands the gain to gains_ with the label it belongs to; the total itself is written by
    // updateUI().
    void addGain(std::int64_t score) { gains_.add(*txtScore, score); }
    void startOnHook();
    void onFlyToBag() { flyToBag(cells()); }

private:
    void build() override;
    void onHide() override;

    void updateUI();
    // Looks the cells up on each call, for showStage() to fill and for onFlyToBag() to animate.
    ItemCells cells() const { return cellsOf(*this, "fight/bg/grid"); }
    void showStage();
    void showBoss();
    void showGroupIcon();
    void showTimes();
    void goToBoss();
    void askToLeave();

    Child<Button> btnExit{this, "btnExit"};
    Child<Label> txtTime{this, "btnExit/txtTime"};
    Child<Label> txtTitle{this, "fight/txtTitle"};
    Child<Image> part{this, "fight/part"};  // the group's icon
    Child<Label> txtGoodScore{this, "fight/txtGoodScore"}, txtBadScore{this, "fight/txtBadScore"};
    Child<Progress> progressGood{this, "fight/progressGood"}, progressBad{this, "fight/progressBad"};
    Child<Label> txtState{this, "fight/txtState"}, txtRank{this, "fight/btnRank/txtRank"};
    Child<Button> monster{this, "fight/monster"}, btnRank{this, "fight/btnRank"}, btnHelp{this, "fight/btnHelp"};
    Child<DisplayObject> imgGetAward{this, "fight/imgGetAward"};
    Child<Label> txtTips{this, "fight/bg/txtTips"}, txtScoreTitle{this, "fight/bg/txtScoreTitle"};
    Child<Label> txtScore{this, "fight/bg/txtScore"}, txtScoreAward{this, "fight/bg/txtScoreAward"};
    Child<Label> txtMonsterName{this, "fight/bg/txtMonsterName"};

    ScoreGains gains_;
    // Set once the closing countdown was due, and cleared by onShow() or when more than ten
    // seconds are left.
    bool hasWarnedOfEnd_ = false;
    // The stage whose awards are drawn; empty until showStage() has run after opening.
    std::optional<int> shownStage_;
};

#pragma once

#include "core/frames/WindowUI.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Progress.h"
#include "modules/CrossServerArena/CrossServerArena.h"
#include "modules/playHall/PlayHall.h"

class CrossServerArenaWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
};

// The lobby's page: the player's stage, the search for an opponent, and the chests for wins in a row.
class CrossServerArenaUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void onHide() override;

    void updateUI();
    void updateWinRewardList();
    void updateMatchBtn();
    void updateRankRedDoc();
    void checkDoubleActivity();

    // ---- the search
    void onMatch();
    void startMatch();
    void cancelMatch();
    void pauseWhileCovered();
    void updateMatch(bool searching);
    void showSearch();  // each second: the time, and another random face

    void onChest(int number);
    void showAward(const WinAward& award, DisplayObject& chest);
    void openRank();

    struct Chest : Bound {
        Child<Control> box{this, "box"};
        Child<DisplayObject> imgGet{this, "imgGet"}, imgGot{this, "imgGot"};
        Child<Label> winText{this, "winText"};
    };
    static constexpr int chestCount = 3;

    Child<Label> titleText{this, "titleText"}, openLvTitle{this, "openLvTitle"}, txtOpenLv{this, "txtOpenLv"};
    Child<Label> txtTimeTitle{this, "txtTimeTitle"}, txtTime{this, "txtTime"};
    // txtActivityTimeTitle: the hours; txtActivityTime: their caption
    Child<Label> txtActivityTimeTitle{this, "txtActivityTimeTitle"}, txtActivityTime{this, "txtActivityTime"};
    Child<Label> fightTimeText{this, "fightTimeText"}, rankName{this, "rank/rankName"}, rankExp{this, "rank/rankExp"};
    Child<Image> rankIcon{this, "rank/rankIcon"};
    Child<Progress> currExpPro{this, "rank/currExpPro"};
    Child<Control> namebg1{this, "namebg1"}, figure{this, "figure"};
    Child<Button> rankAward{this, "rankAward"}, gotoshop{this, "gotoshop"}, btnHelp{this, "btnHelp"};
    Child<Button> match{this, "match"};
    Child<Label> matchCaption{this, "match/btnName"}, openTime{this, "openTime"};
    Child<Label> rewardText{this, "rewardBox/rewardText"};
    Child<Progress> rewardProgress{this, "rewardBox/rewardProgress"};
    Child<Control> reward1{this, "rewardBox/reward1"}, reward2{this, "rewardBox/reward2"};
    Child<Control> reward3{this, "rewardBox/reward3"};
    const std::array<Child<Control>*, chestCount> chests_{&reward1, &reward2, &reward3};

    Child<Control> matching{this, "matching"};
    Child<Label> matchText{this, "matching/matchText"}, matchTime{this, "matching/matchTime"};
    Child<Image> playeravater{this, "matching/playeravater"};
    Child<Button> cancelButton{this, "matching/cancelMatch"};

    Scope search_;
    Cooldown searchCooldown_{1};
    int seconds_ = 0;
    bool isPaused_ = false;      // the search goes on when no window covers this one
    PlayHall::Refusal refusal_;  // why the player can't search now
    bool firstShow_ = false;     // the chests haven't popped up yet
    bool doubleAward_ = false;
    WeakRef<DisplayObject> light_;  // around the search button
};

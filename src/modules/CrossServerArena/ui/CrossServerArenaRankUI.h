/*
 * Declares the ranking window and the list of stages that its help button opens. Controls are
 * bound to their paths in the layout as Child members, so a path changed there has to be changed
 * here too. build prepares what stays the same, onShow what each opening needs; the ranking data
 * itself is kept in duelInfo().
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/ListView.h"
#include "core/ui/RankLine.h"
#include "core/ui/TableView.h"
#include "modules/CrossServerArena/CrossServerArena.h"

// The ranking, page by page, and the day's reward for yesterday's stage.
class CrossServerArenaRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateRankList();
    void updateInfo();
    void updateRewardbtn();
    void checkDoubleActivity();

    Child<TableView> rankList{this, "rankList"};
    Child<Label> emptytxt{this, "emptytxt"};
    Child<Label> rank{this, "count/rank"}, name{this, "count/name"}, grade{this, "count/grade"};
    Child<Label> score{this, "count/score"}, yesterDayTitlle{this, "yesterDayTitlle"}, rankTxt{this, "rankTxt"};
    Child<Label> rankrewardText{this, "rankrewardText"}, rankTitle{this, "selfRank/rankTitle"};
    Child<Label> myRank{this, "selfRank/myRank"}, refreshTitle{this, "selfRank/refreshTitle"};
    Child<Image> rankIcon{this, "rankIcon"};
    Child<Button> getReward{this, "getReward"}, help{this, "help"};
    // Weak, as the window doesn't own the effect; test it before use.
    WeakRef<DisplayObject> light_;  // around the button for the reward
    // True from onShow until the first page is listed, so that only this page scrolls the list to
    // the top.
    bool jumpsToTop_ = false;
};

// The daily reward of each stage, and the points needed for the next one.
class CrossServerArenaRankInfoUI : public Panel {
public:
    using Panel::Panel;
    // Takes the control to be placed beside, so whoever opens this window has to pass one to
    // openUI.
    void onShow(const WeakRef<DisplayObject>& anchor);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;
    Child<Control> rankInfo{this, "rankInfo"};
    Child<Label> rank{this, "rankInfo/count/rank"}, featReward{this, "rankInfo/count/featReward"};
    Child<Label> nextPoint{this, "rankInfo/count/nextPoint"};
    Child<ListView> InfoVector{this, "rankInfo/InfoVector"};
};

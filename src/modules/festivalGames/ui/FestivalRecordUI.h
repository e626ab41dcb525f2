/*
 * Declares two windows that get their content through onShow and keep no copy as a member, so new
 * data means another onShow.
 */
#pragma once
// Two lists of the games: the latest winners, and all prizes.

#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/festivalGames/FestivalGames.h"

class FestivalRecordUI : public Panel {
public:
    using Panel::Panel;
    // A game page calls this first with isAsked set and no winners, then again with the list from
    // the answer.
    void onShow(const DrawRecords& records);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    Child<Label> title{this, "title"};
    Child<ListView> award{this, "award"};
    Child<DisplayObject> none{this, "none"};
};

class FestivalPreviewUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const PrizeList& all);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    Child<Label> title{this, "title"};
    Child<ListView> rewardList{this, "rewardList"};
};

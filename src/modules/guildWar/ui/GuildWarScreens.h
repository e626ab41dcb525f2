/*
 * Declares three panels of the guild war: buffs, ranking and result. Each sets its fixed texts in
 * build() and its data in onShow(); the first two have a refreshUI() for later events, the result
 * doesn't change once shown.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "modules/item/ui/AwardUI.h"
#include "protocol/GuildWarProtocol.h"

// The buffs of the player's guild and of the strongest other.
class GuildWarBossUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refreshUI();

    Child<Label> title{this, "title"}, txtTip{this, "txtTip"};
    // Both hold the same set of children, bound as one row type, so a change in one half of the
    // skin is needed in the other too.
    Child<Control> left{this, "left"}, right{this, "right"};
    Child<Button> btnRes{this, "btnRes"};
};

// The guilds by score, in the current war or the last one.
class GuildWarRankUI : public Panel {
public:
    using Panel::Panel;
    // Expects one of the RANK_OF_ values of GuildWarDefine.
    void onShow(int type);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void refreshUI();

    Child<Label> title{this, "title"}, txtRankHead{this, "txtRankHead"}, txtNameHead{this, "txtNameHead"};
    Child<Label> txtScoreHead{this, "txtScoreHead"}, ownTitle{this, "myRank/ownTitle"};
    Child<TableView> list{this, "list"};
    Child<Label> empty{this, "empty"};
    Child<Control> myRank{this, "myRank"};
    // Kept from onShow() because the events that redraw the list don't tell which ranking was
    // asked for.
    int type_ = 0;
};

class GuildWarResultUI : public Panel {
public:
    using Panel::Panel;
    // The result is used only during the call; no reference to it is kept.
    void onShow(const GuildWarResult& result);
    unsigned uiEffect() override { return kGray; }

private:
    void build() override;

    Child<Label> txtFirst{this, "txtFirst"}, txtRank{this, "txtRank"}, txtAward{this, "txtAward"};
    // Takes the place of awards when there is nothing to show.
    Child<Label> awardsEmpty{this, "awardsEmpty"};
    Child<ScrollView> awards{this, "awards"};
    Child<Button> btnConfirm{this, "btns/btnConfirm"}, btnRank{this, "btns/btnRank"};
    AwardCells cells_;
};

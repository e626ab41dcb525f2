#pragma once

#include "core/ui/ListView.h"
#include "core/ui/RankLine.h"
#include "core/ui/TableView.h"
#include "modules/arena/Arena.h"

// The best hundred players, and below them the player's own rank. The first five can be challenged from here.
class ArenaRankingUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onPanelUpdate();
    void updateRanking();
    void updateMyRanking();

    Child<TableView> ranking{this, "ranking"};
    Child<Control> myranking{this, "bottombg"};
    int rowCount_ = 0;
};

// The best five players.
class ArenaTopUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateTop();

    Child<ListView> top{this, "top"};
};

// The player's last duels.
class ArenaLogUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void updateLog();

    Child<ListView> log{this, "log"};
    Child<Label> emptytxt{this, "emptytxt"};
};

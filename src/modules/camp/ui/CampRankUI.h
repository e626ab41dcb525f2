/*
 * Declares the ranking window, which is opened with a chart that has already arrived and has one
 * line for the player himself above or beside the scrolling list.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/TableView.h"
#include "protocol/CampProtocol.h"

// The players' points on the battlefield. Requests new ones every five seconds.
class CampRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_TRI_PLAYER_CHART& chart);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;

    Child<Label> title{this, "title"}, titlerankingtxt{this, "titlerankingtxt"}, titlenametxt{this, "titlenametxt"};
    Child<Label> titlescoretxt{this, "titlescoretxt"}, titlepartytxt{this, "titlepartytxt"};
    Child<Label> ownTitle{this, "myRank/ownTitle"};
    Child<TableView> toplist{this, "toplist"};
    // Filled as a CampRankLine, so it needs the same children as a line of the list.
    Child<Control> myRank{this, "myRank"};
    Child<Button> close{this, "close"};
};

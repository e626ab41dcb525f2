#pragma once

#include "core/ui/TableView.h"
#include "modules/dupPages/PageParts.h"

// The ranking of the tower, and the player's own rank.
class DupStressRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onRankInfo(const Event::StressDupRankInfo& ranking);
    void showOwn(int rank, int floor);

    Child<TableView> rankList{this, "rankList"};
    // rankCount, playerCount and waveCount are headings
    Child<Label> title{this, "title"}, emptyNotice{this, "emptyNotice"}, rankCount{this, "countGroup/rankCount"};
    Child<Label> playerCount{this, "countGroup/playerCount"}, waveCount{this, "countGroup/waveCount"};
    Child<Label> rankTitle{this, "myRank/rankTitle"}, ownName{this, "myRank/name"};
    Child<Label> rankNum{this, "myRank/rankNum"};  // the highest floor
    Child<Control> myRank{this, "myRank"};
};

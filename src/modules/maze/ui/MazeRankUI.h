/*
 * Declares the ranking screen, which keeps no ranking of its own: each refresh reads mazeInfo()
 * again and redraws all four parts.
 */
#pragma once

#include "core/ui/Helpers.h"
#include "core/ui/RankLine.h"
#include "modules/item/ui/ClaimRow.h"
#include "modules/maze/MazeInfo.h"

class MazeRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    /* The row types are only named here; their definitions stay in the .cpp file, which is the
       sole user of them. */
    struct Runner;
    struct Guild;

    void build() override;
    void refresh();
    void updateRankList();
    void updateGuildRankList();
    void initParticipateAward();
    void initPersonalAward();

    Child<ListView> lvRank{this, "playerRank/lvRank"}, lvGuildRank{this, "lvGuildRank"};
    Child<Control> ownRow{this, "playerRank/own"}, guildRankItem{this, "guildRankItem"},
        personalAward{this, "personalAward"};
    Child<DisplayObject> imgNoRank{this, "playerRank/imgNoRank"}, guildsWait{this, "guildsWait"};
    Child<Button> help{this, "help"};
};

/*
 * Declares the guild war's side panel: its skin nodes as Child members bound by path, and the
 * little state it keeps between two refreshes. The public entry is onShow(), which must run before
 * the refresh methods have anything sensible to compare with; the rest is reached through clicks,
 * events and the timer that it sets up.
 */
#pragma once

#include "core/frames/TracePanel.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/Progress.h"
#include "core/ui/RichText.h"
#include "core/ui/ScoreGains.h"
#include "modules/guildWar/GuildWarInfo.h"
#include "modules/item/ui/ItemGrid.h"

// Shown instead of the quests during the guild war.
class GuildWarBattleUI : public TracePanel {
public:
    explicit GuildWarBattleUI(Skin skin) : TracePanel(std::move(skin), {"panel", "panel/btnHide", "open"}) {}
    void onShow();

private:
    void build() override;
    void onHide() override;
    void setTagIndex(int tag);
    void refreshBoss();
    void refreshHp();
    // The only refresh that depends on its former run, since it reports gains and reached awards.
    void refreshCurAward();
    void refreshRank();
    void refreshGoto();
    void refreshTime();
    void showBanner();
    void onWarUpdate(const Event::GuildWarInfoUpdate& news);  // a banner when the boss has a new owner
    // Looked up on each call; the same cells hold the former award until refreshCurAward() fills
    // them anew.
    ItemCells cells() const { return cellsOf(*this, "panel/whole/grid"); }
    void askToLeave();

    Child<Button> tabWhole{this, "panel/tabWhole"}, tabRank{this, "panel/tabRank"};
    Child<Image> imgTabWhole{this, "panel/tabWhole/image"}, imgTabRank{this, "panel/tabRank/image"};
    // setTagIndex() keeps just one of whole and rank visible. The banner lies beside "panel" in
    // the skin, not inside it.
    Child<Control> whole{this, "panel/whole"}, rank{this, "panel/rank"}, banner{this, "remind"};
    Child<DisplayObject> bannerDefend{this, "remind/defend"}, bannerAttack{this, "remind/attack"};
    Child<Button> bossHead{this, "panel/whole/bossHead"}, btnBuff{this, "panel/whole/btnBuff"};
    Child<Button> btnRes{this, "panel/whole/btnRes"}, btnHelp{this, "panel/btnHelp"};
    Child<Button> btnMore{this, "panel/rank/btnMore"}, btnQuit{this, "btnQuit"};
    Child<Label> txtHolder{this, "panel/whole/txtHolder"}, txtHp{this, "panel/whole/txtHp"};
    Child<Label> txtBossTitle{this, "panel/whole/txtBossTitle"}, txtRankTitle{this, "panel/rank/txtRankTitle"};
    Child<Image> imgState{this, "panel/whole/imgState"};
    Child<Progress> hpBar{this, "panel/whole/hpBar"};
    Child<RichText> txtGoto{this, "panel/whole/txtGoto"};
    Child<Label> txtScoreTitle{this, "panel/whole/txtScoreTitle"}, txtScore{this, "panel/whole/txtScore"};
    Child<Label> txtTarget{this, "panel/whole/txtTarget"}, txtTime{this, "btnQuit/txtTime"};
    Child<DisplayObject> imgGot{this, "panel/whole/imgGot"};
    Child<ListView> rankList{this, "panel/rank/rankList"};
    Child<Control> ownLine{this, "panel/rank/ownLine"};

    // Gets the difference between two scores, never the total; cleared on each show.
    ScoreGains gains_;
    // The score at the last refresh; empty from onShow() until the first refreshCurAward(), which
    // then reports no gain.
    std::optional<std::int64_t> lastScore_;
    std::optional<int> lastReward_;  // the award that the player was collecting points for; none: not shown yet
};

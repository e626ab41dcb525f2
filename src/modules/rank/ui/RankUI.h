/*
 * The page behind all leaderboard tabs. It keeps the current kind, the number of rows shown and
 * the choice, while the players themselves stay in RankInfo. The choice is held both as row and as
 * id: the row finds the player in the list, and the id finds him again when a new ranking has
 * moved him.
 */
#pragma once

#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "core/ui/RankLine.h"
#include "core/ui/TableView.h"
#include "modules/rank/RankInfo.h"
#include "qkgame/view/FigurePortrait.h"

// A leaderboard: its players, the player's own row, and the figure of the chosen player or of his growth line.
class RankUI : public Panel {
public:
    using Panel::Panel;
    void onShow(ViewRankType view);

private:
    // Used for the cells of the list and for the player's own row below the same titles.
    struct Row : RankLine {
        Child<Label> txtPlayerName{this, "txtPlayerName"}, txtGuildName{this, "txtGuildName"};
        Child<Label> txtFight{this, "txtFight"};
        Child<Image> imgCampIcon{this, "imgCampIcon"};
        void show(const RankVo& player, const RankKind& kind, int unionId);
    };

    void build() override;
    void showList();
    void showRow(DisplayObject& cell, int number);
    void addBatch();
    void onRankDataInit();
    void refreshMyRank();

    void choose(int number);  // 0: nobody
    void onRowTapped(int number, Vec2 at);
    void showChosen();
    // `change` runs later, when the old figure has faded, so it must not capture references to
    // short-lived data.
    void changeFigure(Call<void()> change);
    void onPlayerDataReady(const Event::PlayerDataReady& looks);
    void showLineFigure(int step);

    void inspect();
    void befriend();
    void showFriendship();
    const RankVo* chosen() const;

    // The fade and the floating act on `model`, the parent of `figure` and `line`, of which one is
    // visible at a time.
    Child<Control> left{this, "left"}, model{this, "left/model"}, figure{this, "left/model/figure"};
    Child<Control> line{this, "left/model/line"}, place{this, "left/place"}, lvName{this, "left/lvName"};
    Child<Control> chosenInfo{this, "left/chosen"};
    Child<Label> playerName{this, "left/chosen/playerName"}, fight{this, "left/chosen/fight"};
    Child<Image> levelName{this, "left/lvName/levelName"};
    Child<Button> gotoJingjie{this, "left/gotoJingjie"};  // to the growth lines
    Child<Button> btnInfo{this, "left/btnInfo"}, btnAddFriend{this, "left/btnAddFriend"};
    Child<Button> btnCompare{this, "left/btnCompare"};
    Child<Label> txtTitleRank{this, "rankList/listTitle/txtTitleRank"};
    Child<Label> txtTitleName1{this, "rankList/listTitle/txtTitleName1"};
    Child<Label> txtTitleName2{this, "rankList/listTitle/txtTitleName2"};
    Child<Label> txtTitleType{this, "rankList/listTitle/txtTitleType"};
    Child<TableView> list{this, "rankList/list"};
    Child<Control> myRank{this, "rankList/myRank"};
    Child<Label> myRankTitle{this, "rankList/myRank/myRank"}, refreshInfo{this, "rankList/refreshInfo"};

    // Points to a valid kind even before the first onShow.
    const RankKind* kind_ = &RankDefine::RANK_LIST[0];
    // rowCount_ is how many rows the table has so far, at most the length of the list; it grows as
    // the player scrolls to the bottom.
    int rowCount_ = 0, chosenRow_ = 0;  // 0: none
    PlayerId chosenId_{};
    bool isPlayerModel_ = true;  // false: a growth line's figure was shown last
    // Made in build() as a child of `figure`, and given new looks for each chosen player.
    Ref<FigurePortrait> figureShow_;
    FightEffect fightNumber_;
};

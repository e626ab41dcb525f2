/*
 * Declares the windows around a fight in the tower, each filled through an onShow whose argument
 * carries what the caller knows: a result, a ranking or a layer. They keep no data of their own
 * beyond the bound parts of their skins, so showing one again replaces its contents.
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RichText.h"
#include "core/ui/TableView.h"
#include "modules/item/Award.h"
#include "protocol/SwordCompareProtocol.h"

// The result of a battle in the tower, shown after the player has left it.
class SwordCompareAccountUI : public Panel {
public:
    using Panel::Panel;
    // Shows the result's numbers as given, but works out the awards from them with sumOf.
    void onShow(const TowerResult& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    // Needs no window, so the sum can be checked alone. isDouble doubles layer and grade awards
    // but not the prize for rank 1. The list is empty when nothing was earned.
    static Awards sumOf(const TowerResult& result, bool isDouble);  // each item once, the best first

private:
    void build() override;

    Child<Label> txtRankTitle{this, "content/txtRankTitle"}, txtRank{this, "content/txtRank"};
    Child<Label> txtScoreTitle{this, "content/txtScoreTitle"}, txtScore{this, "content/txtScore"};
    Child<Label> txtLayer{this, "content/txtLayer"};
    Child<Button> btnConfirm{this, "content/btnConfirm"}, btnRank{this, "content/btnRank"};
    Child<Button> btnShop{this, "content/btnShop"};
    // Hidden as a whole when there are no awards.
    Child<TableView> tvAward{this, "tvAward"};
};

// The ranking, with the player's own line apart from the list. That line is filled even if he
// isn't ranked, and a text takes the place of an empty list.
class SwordCompareRankUI : public Panel {
public:
    using Panel::Panel;
    // The order of the lines is that of the given ranking; it isn't sorted here.
    void onShow(const std::vector<TowerLogRow>& ranking);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;

    Child<Label> title{this, "title"}, ownTitle{this, "myRank/ownTitle"};
    Child<Label> titlerankingtxt{this, "titlerankingtxt"}, titlenametxt{this, "titlenametxt"};
    Child<Label> titlekilltxt{this, "titlekilltxt"}, titlemultikillltxt{this, "titlemultikillltxt"};
    Child<Label> titlescoretxt{this, "titlescoretxt"};
    Child<ListView> rankList{this, "rankList"};
    Child<Label> emptytxt{this, "emptytxt"};
    Child<Control> myRank{this, "myRank"};
    Child<Button> close{this, "close"};
};

// The awards of a layer, and those at the top.
class SwordCompareAwardUI : public Panel {
public:
    using Panel::Panel;
    // The layer only decides the first group. The awards for reaching the top and from the chest
    // are the same for every layer.
    void onShow(int layer);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    void build() override;

    Child<RichText> txtTitle{this, "txtTitle"}, txtTitle1{this, "txtTitle1"};
    Child<RichText> txtTitle2{this, "txtTitle2"}, txtTitle3{this, "txtTitle3"};
    // From first to last: the layer's award, the one for reaching the top, and the chest's.
    Child<Control> reward1{this, "reward1"}, reward2{this, "reward2"}, reward3{this, "reward3"};
};

/*
 * These panels show the player's military rank with the next one, and the outcome of a promotion.
 * The first asks the server for the promotion and, when the event for it comes, opens the second
 * with a MilitaryRise.
 */
#pragma once

#include "config/UnionRow.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/union/UnionDefine.h"

// Promotion needs prestige, but doesn't spend it.
class UnionMilitaryRankUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refresh();
    // `rank` may be null, and `fight` is then ignored.
    void showRank(Control& card, const MilitaryRankRow* rank, std::int64_t fight);

    // The present rank is on the left, the next one on the right.
    Child<Control> left{this, "left"}, right{this, "right"};
    Child<RichText> money{this, "cost/money"};
    Child<Button> btnUpgrade{this, "btnUpgrade"};
};

// Closes after a tap or ten seconds.
class UnionMilitaryResultUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const MilitaryRise& rise);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void fillIn(const MilitaryRise& rise);
    // Can run again on a panel shown before, as it stops old actions and resets the starting scale
    // and opacity.
    void showPartsInTurn();

    Child<DisplayObject> caption{this, "caption"};
    Child<Control> title{this, "title"}, fight{this, "fight"}, att{this, "att"}, talent{this, "talent"};
    Child<Label> levelBefore{this, "title/levelBefore"}, levelAfter{this, "title/levelAfter"};
    Child<Label> fightNow{this, "fight/fight"}, fightRaise{this, "fight/fightRaise"},
        FontNumber{this, "talent/FontNumber"};
    Child<Label> lblTips{this, "lblTips"};
};

/*
 * Declares the card that shows one difficulty of an advance dungeon. Its owner calls show again
 * when the data changes, sets isChosen, and can hang its own tap handler on top.
 */
#pragma once

#include "core/ui/Pieces.h"
#include "modules/dupPages/advance/Advance.h"

class DifficultyCard : public Bound {
public:
    void show(const AdvanceDup& dup);
    Call<bool()> isChosen;  // a tap on an award explains it only if this returns true

    Child<Control> top{this, "top"};

private:
    void showHead(const AdvanceDup& dup, const DupRow& row);
    void showAwards(const AdvanceDup& dup, const DupRow& row);
    void showThreeStarAwards(const DupRow& row);
    void showCells(std::optional<IntervalItem>& cells, Control& first, const Awards& awards);

    Child<Image> dupbg{this, "dupbg"}, emblem{this, "top/icon"}, sprName{this, "top/sprName"};
    Child<DisplayObject> imgRecommend{this, "top/imgRecommend"}, imgFight{this, "top/imgFight"}, lock{this, "lock"};
    Child<Label> lblFight{this, "top/lblFight"}, lblTip{this, "lock/lblTip"};
    Child<Label> awardCaption{this, "middle/lblName"}, lblCnt{this, "middle/lblCnt"};
    Child<Label> starCaption{this, "bottom/title/lblName"};
    Child<Control> awardCell{this, "middle/icon"}, starCell{this, "bottom/icon"};
    // Empty until the first show, which builds them from awardCell and starCell; later shows reuse
    // them.
    std::optional<IntervalItem> awardCells_, starCells_;
};

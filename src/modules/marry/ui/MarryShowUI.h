/*
 * Declares the introduction page, whose children are found by name and whose texts are set in
 * build(). Ring, title, costume and power are filled in at each onShow().
 */
#pragma once

#include "core/ui/FightNumber.h"
#include "modules/marry/ui/MarryPage.h"
#include "qkgame/view/FigurePortrait.h"

// For unmarried players: explains how to marry and what it brings.
class MarryShowUI : public MarryPage {
public:
    using MarryPage::MarryPage;
    void build() override;
    void onShow() override;

private:
    void goToNpc();

    Child<Label> flowTitle{this, "flowTitle"}, welfareTitle{this, "welfareTitle"};
    Child<Label> conditionTitle{this, "conditionTitle"};
    Child<RichText> flow{this, "flow"}, conditions{this, "conditions"};
    Child<Label> ringName{this, "ringName"}, dressName{this, "dressName"}, fightLabel{this, "fight"};
    Child<ItemGrid> ring{this, "ring"};
    Child<Image> title{this, "titleplace/title"};
    Child<Control> figurePlace{this, "figure"};
    Child<Button> go{this, "go"};

    // This and fight_ are created in build(), which must therefore run before the first onShow().
    Ref<FigurePortrait> figure_;
    FightEffect fight_;
};

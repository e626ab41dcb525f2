#pragma once

#include "modules/marry/ui/MarryPage.h"
#include "qkgame/view/FigurePortrait.h"

// The couple in their wedding costumes, with their ring, and their title if the player wears it.
class MarryResultUI : public MarryPage {
public:
    using MarryPage::MarryPage;
    void build() override;
    void onShow() override;

private:
    MarryPartner partner() const;
    void showTitle();

    Child<Image> ownHead{this, "own/head"}, mateHead{this, "other/head"}, title{this, "titleplace/title"};
    Child<Label> ownName{this, "own/name"}, mateName{this, "other/name"};
    Child<Control> ownPlace{this, "own/figure"}, matePlace{this, "other/figure"};
    Child<ItemGrid> ring{this, "ring"};

    Ref<FigurePortrait> ownFigure_, mateFigure_;
};

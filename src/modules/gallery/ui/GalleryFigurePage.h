/*
 * Declares a page that shows one figure with its fight number and eleven buttons, whose handlers
 * are set in build().
 */
#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/FightNumber.h"
#include "qkgame/view/FigureShow.h"

class GalleryFigurePage : public Panel {
public:
    using Panel::Panel;
    /* Nothing is reset here, so the page keeps its last dress and number when it is shown again. */
    void onShow() {}

private:
    void build() override;
    void dress();
    std::vector<Ref<DisplayObject>> cards() const;

    Child<Control> ground{this, "ground"};
    Child<Label> power{this, "ground/power"};
    Child<Button> btnDress{this, "btnDress"}, btnTurn{this, "btnTurn"}, btnEffect{this, "btnEffect"};
    Child<Button> btnWord{this, "btnWord"}, btnFly{this, "btnFly"}, btnSkill{this, "btnSkill"};
    Child<Button> btnGold{this, "btnGold"}, btnDoor{this, "btnDoor"}, btnFlowers{this, "btnFlowers"};
    Child<Button> btnShuffle{this, "btnShuffle"}, btnFlip{this, "btnFlip"};
    Ref<FigureShow> figure_;
    FightEffect fight_;
    /* Both grow without wrapping; the remainder is taken where they index a table. */
    std::size_t dress_ = 0, effect_ = 0;
};

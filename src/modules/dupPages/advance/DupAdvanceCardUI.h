#pragma once

#include "core/ui/Motions.h"
#include "core/ui/RichText.h"
#include "modules/dupPages/PageParts.h"

// Ends a won advance dungeon: it shows the stars, shuffles the cards and lets the player pick one. The server has
// chosen the award before, so whichever card he picks turns out to hold it. The result screen follows.
class DupAdvanceCardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_DUP_FLOP& flop);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void showStars();
    void deal();
    void drawCard(DisplayObject& card);
    void turnOver(const Cards& cards);

    void playOpening();
    void count(int secondsLeft);
    void pick(DisplayObject& card);
    void jumpToSummary();

    Child<Control> title{this, "title"}, model{this, "card"}, table{this, "cards"};
    Child<RichText> rtDes{this, "rtDes"};

    SC_DUP_FLOP flop_;
    Cards cards_;
    int stars_ = 0;
    std::size_t granted_ = 0;  // its place among the cards' awards
    bool acceptsPick_ = false;
};

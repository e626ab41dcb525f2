#pragma once

#include "core/ui/Motions.h"
#include "core/ui/RichText.h"
#include "modules/dupPages/PageParts.h"

// The end of a won advance dungeon: shows the stars, shuffles the cards and lets the player pick one. The server has
// already chosen the award, so any card that he picks shows it.
class DupAdvanceCardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const SC_DUP_FLOP& flop);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void showStars();
    void deal();
    void paintCard(DisplayObject& card);
    void turnOver(const Cards& cards);

    void playOpening();
    void onCountdown(int secondsLeft);
    void pick(DisplayObject& card);
    void jumpToSummary();

    Child<Control> title{this, "title"}, cardTemplate{this, "card"}, table{this, "cards"};
    Child<RichText> rtDes{this, "rtDes"};

    SC_DUP_FLOP flop_;
    Cards cards_;
    int stars_ = 0;
    std::size_t granted_ = 0;  // index in flop_.cardAwardList
    bool acceptsPick_ = false;
};

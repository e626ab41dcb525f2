#pragma once

#include "core/ui/Drag.h"
#include "modules/dupPages/advance/Advance.h"

// The difficulties of one kind of advance dungeon, as cards that the player drags sideways. The button fights the
// middle one.
class DupAdvanceLevelUI : public Panel {
public:
    using Panel::Panel;
    void onShow(DupType kind);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    void onPanelOpen() override;
    void onHide() override;
    void goBack();

    void showDifficulties(DupType kind);
    void makeCards();
    void showCards();
    int defaultSelection() const;
    void refreshBottom();
    void onBtnFight();

    void onListTouch(const TouchRecord& touch);
    void follow(float pulled);
    void scrollEnd(int number, float seconds = 0.5f);  // selects that card, and moves it to the middle
    void placeCards(float centre);

    Child<Control> bg{this, "bg"}, tbList{this, "tbList"}, item{this, "item"}, times{this, "bottom/times"};
    Child<Image> imgTitle{this, "top/imgTitle"};
    Child<Label> rtDes{this, "bottom/rtDes"}, lblFirstTip{this, "bottom/lblFirstTip"};
    Child<Label> lblDes{this, "bottom/times/lblDes"}, lblTimes{this, "bottom/times/lblTimes"};
    Child<Button> btnColse{this, "top/btnColse"}, btnFight{this, "bottom/btnFight"}, btnHelp{this, "bottom/btnHelp"};
    Child<Button> btnAdd{this, "bottom/times/btnAdd"};
    Child<Button> btnArrowLeft{this, "btnArrowLeft"}, btnArrowRight{this, "btnArrowRight"};

    std::vector<AdvanceDup> dups_;  // the easiest first
    std::vector<Ref<Control>> cards_;
    int selected_ = 1;
    float centre_ = 1;  // the number of the card in the middle; a fraction while the cards move

    Drag drag_;
    float centreBefore_ = 1;  // centre_ when the finger touched down
    bool hasMoved_ = false;   // the finger, since then
    bool isDragging() const { return drag_.active() && hasMoved_; }
};

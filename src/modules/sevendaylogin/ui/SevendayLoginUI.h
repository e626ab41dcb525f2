#pragma once

#include "core/ui/Button.h"
#include "core/ui/Drag.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/sevendaylogin/SevendayLoginInfo.h"
#include "modules/sevendaylogin/SevendayLoginInterface.h"

// The seven days as cards in a ring: the chosen one large, its neighbours small. A swipe, an arrow or a tap on a
// neighbour turns the ring by a day.
class SevendayLoginUI : public Panel {
public:
    using Panel::Panel;
    void onShow(int day);
    unsigned uiEffect() override { return kGray; }

private:
    struct Card;
    void build() override;
    void onHide() override;

    void setCurSelectedPage(int day);
    void setAwardInfo();
    void refreshGetBtnState();
    void onGetClickHandler();
    void flyAwardsIcon(const Event::SevenDayLoginFlyAward& taken);
    void autoSelectDay();

    // ---- the ring. Three cards are visible, at the places -1 to 1. The fourth one waits at -2 or 2, hidden.
    void refreshMiddle();
    void showCard(Card& card, int place);
    void moveItems(float turned);  // in card distances, positive to the right
    void onScrollItem(const TouchRecord& touch);
    void dragTo(Vec2 finger);
    void turn(int way);  // -1: to the next day
    void moveItemsToDest(int way, float seconds);
    void arrive(int way);
    void prepareSpare(int way);
    void onBigIconTouchHandler();

    Child<Control> middle{this, "middle"}, bottom{this, "bottom"};
    Child<Button> left{this, "left"}, right{this, "right"}, get{this, "bottom/get"}, close{this, "close"};
    Child<Image> dayflag{this, "bottom/dayflag"};
    Child<Control> home{this, "middle/bigitem"}, leftHome{this, "middle/smallitemleft"};

    std::vector<Card*> cards_;
    int curSelectedDay_ = 0;  // 0: the screen is hidden
    bool wasTaken_ = false;   // the chosen day's awards were taken before it was chosen
    float turned_ = 0;
    bool isMoving_ = false;
    Drag drag_;
    std::optional<float> turnsFrom_;  // where the finger was when it began to turn the ring by this day
    bool hasSwiped_ = false;          // the finger has moved
};

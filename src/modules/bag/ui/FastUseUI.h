#pragma once
// Two small pop-ups beside the bag's button, which let the player use a thing without opening the bag.

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

#include <deque>

// Offers one thing at a time: something to consume, a piece that beats the worn one, a rune. Its button uses it, or
// leads to the page where it is put on. Left alone it goes after a while; the things stay in the bag.
class ItemFastUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::vector<BagUnit> units);  // they go before those that wait already

private:
    void build() override;
    void onHide() override;
    void take(BagUnit unit);
    void stayForAWhile();
    void leaveInTime();
    void refreshUI();
    void onUseClicked();
    void dropShown();

    Child<ItemGrid> icon{this, "ui/icon"};
    Child<RichText> txttitle{this, "ui/txttitle"};
    Child<Button> use{this, "ui/use"}, close{this, "ui/close"};
    std::deque<BagUnit> waiting_;  // one of each template; the first is shown
    int secondsLeft_ = 0;
};

// Warns of a thing that will soon expire, or has. Further ones wait their turn.
class LimitItemFastUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const BagUnit& unit);

private:
    void build() override;
    void onHide() override { waiting_.clear(); }
    void followBag();
    void refreshUI();
    void showRest();
    void onUseClicked();
    void dropShown();

    Child<ItemGrid> icon{this, "ui/icon"};
    Child<RichText> txttitle{this, "ui/txttitle"};
    Child<Label> restTime{this, "ui/restTime"};
    Child<Button> use{this, "ui/use"}, close{this, "ui/close"};
    std::deque<BagUnit> waiting_;
};

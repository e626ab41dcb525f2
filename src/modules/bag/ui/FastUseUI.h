#pragma once

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

#include <deque>

// Offers items one at a time: to consume, to wear if better than the worn piece, or runes. If ignored, the pop-up
// closes after a while.
class ItemFastUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(std::vector<BagUnit> units);  // the new units are offered before the waiting ones

private:
    void build() override;
    void onHide() override;
    void addOffer(BagUnit unit);
    void restartCountdown();
    void countDown();
    void refreshUI();
    void onUseClicked();
    void dismissShown();

    Child<ItemGrid> icon{this, "ui/icon"};
    Child<RichText> txttitle{this, "ui/txttitle"};
    Child<Button> use{this, "ui/use"}, close{this, "ui/close"};
    std::deque<BagUnit> waiting_;  // one per template; the first is shown
    int secondsLeft_ = 0;
};

class LimitItemFastUseUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const BagUnit& unit);

private:
    void build() override;
    void onHide() override { waiting_.clear(); }
    void followBag();
    void refreshUI();
    void showTimeLeft();
    void onUseClicked();
    void dismissShown();

    Child<ItemGrid> icon{this, "ui/icon"};
    Child<RichText> txttitle{this, "ui/txttitle"};
    Child<Label> restTime{this, "ui/restTime"};
    Child<Button> use{this, "ui/use"}, close{this, "ui/close"};
    std::deque<BagUnit> waiting_;
};

#pragma once
// Digging for gold: sixteen prizes in a ring. A light runs round, marks all drawn prizes on a slow last lap, and stops
// on the last of them.

#include "core/ui/Image.h"
#include "modules/festivalGames/ui/GamePage.h"
#include "modules/item/ui/ItemGrid.h"

class SearchGoldUI : public GamePage {
public:
    explicit SearchGoldUI(Skin skin) : GamePage(std::move(skin), FestivalGame::digging) {}

private:
    struct Place : Bound {
        Child<Control> all{this, "."};
        Child<DisplayObject> select{this, "select"};
        Child<ItemGrid> good{this, "good"};
        int rewardId = 0;
        bool selected = false;  // marked as drawn
    };

    void build() override;
    void onFrame(double delay) override { steps_.advance(delay); }
    void addEvents() override;
    void refreshView() override;
    void refreshSearchGoldPanel();
    void refreshCostTypeView();
    bool enoughGold(int count) const;
    void requestDraw(int count) override;
    void startRollReward(const FestivalReward& reward) override;
    void stopRoll() override;
    bool endsByItself() const override { return state_ == SCROLL_STATE_STOP; }
    void reportShown() override;
    void refused() override { normalScroll(); }
    void rewardClosed() override;

    void normalScroll();
    double rollStep();
    void slowDown();
    Place& place(int index) { return *places_[std::size_t(index)]; }
    int next(int index, int by = 1) const { return (index + by) % int(places_.size()); }
    void showInCore(const Place& place);

    Child<Control> goods{this, "left/goods"}, skip{this, "skip"}, right{this, "right"};
    Child<DisplayObject> random{this, "left/core/random"}, tick{this, "skip/tick"};
    Child<ItemGrid> award{this, "left/core/award"};
    Child<Label> tips{this, "left/core/tips"}, freeTime{this, "left/moneyone/freeTime"};
    Child<DisplayObject> oneMoney{this, "left/moneyone/money"};
    Child<Label> onePrice{this, "left/moneyone/money/money"}, tenPrice{this, "left/moneyten/money/money"};
    Child<Image> oneIcon{this, "left/moneyone/money/icon"}, tenIcon{this, "left/moneyten/money/icon"};
    Child<Button> one{this, "left/one"}, ten{this, "left/ten"}, check{this, "check"}, help{this, "help"};

    std::vector<Place*> places_;
    BoxColumn column_;
    Steps steps_;
    enum { SCROLL_STATE_FASTROLLING, SCROLL_STATE_SLOWING, SCROLL_STATE_STOP } state_ = SCROLL_STATE_FASTROLLING;
    int scrollIndex_ = 0;  // the place that the light reaches next
    int lastDrawn_ = 0;    // the prize on which the light will stop
    int lastSelect_ = 0;   // the prize that was marked last
    int stepsMade_ = 0;
    double delay_ = 0, more_ = 0;  // seconds between two steps, and by how much they grow with each step
    std::vector<int> remaining_;   // prizes that were drawn and aren't marked yet
};

/*
 * Declares a festival game page that overrides GamePage's hooks for drawing, rolling and showing a
 * result. Each frame passes its elapsed time to ticks_, while speed_, ticksAtTop_ and isBraking_
 * hold the state of a spin between frames. The two price rows share one bound struct, and
 * rewardClosed() brings their view up to date.
 */
#pragma once
// The wheel of fortune: ten prizes, some of them a share of the pool. The pointer speeds up, turns, and stops on the
// prize that the server has drawn.

#include "core/ui/Image.h"
#include "modules/festivalGames/ui/GamePage.h"

class LuckyTurnplateUI : public GamePage {
public:
    explicit LuckyTurnplateUI(Skin skin) : GamePage(std::move(skin), FestivalGame::wheel) {}

private:
    void build() override;
    void onFrame(double delay) override { ticks_.advance(delay); }
    void addEvents() override;
    void refreshView() override;
    void refreshLuckyPanel();
    void refreshCostTypeView();
    bool enoughGold(int count) const;
    void requestDraw(int count) override;
    void startRollReward(const FestivalReward& reward) override;
    void stopRoll() override;
    // The answer changes in the course of a draw, as it follows isBraking_.
    bool endsByItself() const override { return isBraking_; }
    void markResult(const FestivalReward& reward) override;
    void reportShown() override;
    void rewardClosed() override { refreshCostTypeView(); }

    float angleOf(const GamePrize& prize) const;
    double spin(float goal);
    void comeToRest(float goal);
    void turnTo(float rotation);
    void refreshPointerSelect();

    // Its paths are relative to the row it is bound to, so the same struct serves the price of one
    // draw and of ten. Price and icon lie inside money and vanish with it.
    struct Cost : Bound {
        Child<DisplayObject> money{this, "money"}, medal{this, "medal"};
        Child<Label> price{this, "money/money"}, medals{this, "medal/number"};
        Child<Image> icon{this, "money/icon"};
        void show(const FestivalGameState& record, std::int64_t gold, std::int64_t medalsHad, int medalsNeeded);
    };
    Cost& oneCost() { return rowOf<Cost>(*moneyone); }
    Cost& tenCost() { return rowOf<Cost>(*moneyten); }

    Child<Control> award{this, "left/award"}, moneyone{this, "left/moneyone"}, moneyten{this, "left/moneyten"};
    Child<Image> pointer{this, "left/pointer"}, select{this, "left/select"};
    // freeTime lies beside the row's money node, not inside it, so hiding that price leaves it
    // visible.
    Child<Label> pool{this, "left/pool/number"}, freeTime{this, "left/moneyone/freeTime"};
    Child<DisplayObject> money02{this, "left/pool/money02"}, tick{this, "skip/tick"};
    Child<Button> one{this, "left/one"}, ten{this, "left/ten"}, check{this, "check"}, help{this, "help"};
    Child<Control> skip{this, "skip"}, right{this, "right"};

    BoxColumn column_;
    Ref<Control> clickLayer_;
    Steps ticks_;
    float speed_ = 0;  // degrees per tick
    int ticksAtTop_ = 0;
    bool isBraking_ = false;
    // The 0 it starts with is therefore no sector.
    int sector_ = 0;  // the sector under the pointer, from 1
    double poolShown_ = 0;
};

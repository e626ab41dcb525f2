#pragma once

#include "config/ExplorationRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Progress.h"
#include "core/ui/Sprite.h"
#include "modules/exploration/Exploration.h"
#include "modules/item/ui/ItemGrid.h"

class FigureShow;

// The board. While the player holds the start button, a gauge runs. When he releases it, the die falls, and the figure
// walks from cell to cell and opens the chests.
class ExplorationBattleUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    void updateReset();  // offers a new board, after ExplorationAwardUI has closed

private:
    enum class Gauge { idle, running, released };
    enum class Die { none, rolling, falling, fallen };

    void build() override;
    void initLayout() override;
    void onHide() override;
    void onFrame(double) override;
    void clearState();
    bool isMoving() const;  // from the tap until the figure stands still
    bool isResting() const;

    // ---- the board
    void updataPanel();                              // from ExplorationInfo
    Vec2 pointOf(const ExplorationRow& cell) const;  // on the board's layer
    void showChests();
    DisplayObject& chestOn(const ExplorationRow& cell);
    void showFigure();
    void showBoardAwards();
    void showMainButton();
    void showPrice();
    void showFreeRolls();
    void showMaterial(bool always = false);

    // ---- a roll
    void touchStart(const Event::TouchEvent& event);
    void pressStart();
    void resetGauge();
    void drawGauge();
    void onRoll(const Event::ExplorationRoll& event);
    void removeDie();
    void throwDie();
    void letDieFall();
    void walk();
    void stepTo(const ExplorationRow& cell);
    void openChest(const ExplorationRow& cell);
    const ExplorationGain* gainOf(int cell) const;
    void flyGain(const ExplorationRow& cell, const ExplorationGain& gain);
    void landGain(const ExplorationGain& gain);
    void addAwardLine(int itemTId, std::int64_t count);
    void trimAwardLines();
    void onSelect(bool on);
    void askReset();

    // cast: opens the forge
    Child<Button> leave{this, "leave"}, shop{this, "shop"}, cast{this, "cast"}, help{this, "bottom/help"};
    Child<Control> gotboard{this, "gotboard"}, bottom{this, "bottom"}, rightBottom{this, "rightBottom"};
    Child<ListView> awards{this, "gotboard/list"};
    Child<Label> noAwards{this, "gotboard/text"}, makeText{this, "bottom/makeText"};
    Child<ItemGrid> gild{this, "bottom/gild"};  // makes rolls cheaper
    Child<CheckBox> autoUse{this, "bottom/autoUse"};
    Child<Progress> roundbg2{this, "rightBottom/roundbg/roundbg2"};
    Child<Button> start{this, "rightBottom/start"}, reset{this, "rightBottom/reset"};
    Child<Label> resetsLeft{this, "rightBottom/reset/lblTips"};
    Child<DisplayObject> btnreset{this, "rightBottom/reset/btnreset"};
    Child<Control> cost{this, "rightBottom/cost"}, cost1{this, "rightBottom/cost/cost1"};
    Child<Label> moneyText{this, "rightBottom/cost/cost1/moneyText"}, freeRolls{this, "rightBottom/cost/lblTips"};
    Child<Control> tips{this, "tips"}, maxAward{this, "maxAward"}, resetAward{this, "resetAward"};
    Child<Label> decText{this, "tips/decText"}, mustGet{this, "resetAward/mustGet"};
    Child<ItemGrid> maxAward1{this, "maxAward/grid1"}, maxAward2{this, "maxAward/grid2"},
        resetGrid{this, "resetAward/grid1"};

    Ref<Sprite> picture_;
    Ref<Control> board_;  // contains the figure, the chests and the die; its origin is the screen's centre
    Vec2 stretch_{1, 1};  // the picture's scale, to fill the window
    WeakRef<FigureShow> figure_;
    WeakRef<Control> die_;

    int curPos_ = 0, roolNum_ = 0;  // the figure's cell, and the steps left to walk
    bool isCharging_ = false, isWalking_ = false;
    // What a tap does without a free roll. untold: tells the price. told: pays, unless it is hurried. paid: pays.
    enum class Price { untold, told, paid } price_ = Price::paid;
    bool isNewDay_ = false;  // the new day's free rolls must still be requested
    Gauge gauge_ = Gauge::idle;
    Die dieState_ = Die::none;
    int angle_ = 0;
    std::vector<ExplorationGain> gains_;  // on this board since the screen opened, the newest first
    std::int64_t flyingMaterial_ = 0;     // won, but still flying to `gild`
    std::int64_t shownMaterial_ = -1;
};

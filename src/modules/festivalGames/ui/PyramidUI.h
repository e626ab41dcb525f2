#pragma once
// A pyramid of 25 prizes. A light moves over its lit terraces; in a draw it runs, slows down and stops on the prize.
// Some prizes raise the pyramid: one more terrace lights up, and its prizes can be drawn.

#include "core/ui/Image.h"
#include "modules/festivalGames/ui/GamePage.h"

class PyramidUI : public GamePage {
public:
    explicit PyramidUI(Skin skin) : GamePage(std::move(skin), FestivalGame::pyramid) {}

private:
    void build() override;
    void onFrame(double delay) override;
    void addEvents() override;
    void refreshView() override;
    void refreshCosts();
    void requestDraw(int count) override;
    void startRollReward(const FestivalReward& reward) override;
    void stopRoll() override;
    void markResult(const FestivalReward& reward) override;
    void refused() override { startScrollAni(); }
    void rewardClosed() override;

    // ---- the light's path
    void startScrollAni();
    double step();
    int highlighted() const { return firstCell_ + scrollIndex_; }  // the cell under the light, from 0
    bool canBeLit(int cell) const { return cell >= firstCell_; }
    void showLevel(int level);
    int level() const;

    // ---- a draw
    void tick();
    void tickOneReward();
    void tickTenReward();
    void comeToRest();
    bool checkRollCanSlow(int target);
    bool shows(int cell, const GamePrize& prize) const;
    int firstCellWith(const GamePrize& prize) const;  // a lit cell if possible; -1: no cell has the prize
    int lastToReach() const;
    void mark(int cell);
    void clearMarks();

    Child<Control> pyramid{this, "mid/pyramid"}, award{this, "mid/award"}, skip{this, "skip"};
    Child<Control> one{this, "bottom/one"};
    Child<Label> accumulative{this, "accumulative"}, explain{this, "explain"};
    Child<Label> free{this, "bottom/free"}, onenumber{this, "bottom/one/onenumber"}, number{this, "bottom/ten/number"};
    Child<Image> oneIcon{this, "bottom/one/icon"}, tenIcon{this, "bottom/ten/icon"};
    Child<Button> once{this, "bottom/once"}, tenTimes{this, "bottom/tenTimes"}, check{this, "check"},
        help{this, "help"};
    Child<DisplayObject> skipTick{this, "skip/tick"};

    ItemCells cells_;
    Ref<Image> light_;
    std::vector<Ref<Image>> marks_;
    std::size_t marksUsed_ = 0;

    Steps walk_;
    double scrollTime_ = 0;  // seconds between two steps
    int firstCell_ = 0;      // the first cell of the highest lit terrace, from 0
    int scrollIndex_ = 0;    // position on the light's path
    int ticks_ = -1;         // hundredths of a second since the draw began; -1: no draw
    double untilTick_ = 0;
    bool slowFlag_ = false;  // the light slows down near its prize
    bool wasShown_ = false;  // the draw's animation has run to its end
    std::vector<GamePrize> unreached_;
};

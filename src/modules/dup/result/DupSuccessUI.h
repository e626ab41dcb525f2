#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/dup/result/ResultAwards.h"

class ItemGrid;

// The end of a won run or of a sweep. Each button claims the awards and leaves the dungeon, or goes on to the next run.
// If the player doesn't choose, the countdown does.
class DupSuccessUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const DupResult& result);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;

    // ---- the presentation, in its order
    void showTitle();
    void playWin();
    void unfoldTitle();
    void showExperience();
    void showAwardCells();
    void showAwardRow(ListView& row, int cells, std::size_t first);
    void showBtn();
    void countDown(int left);  // seconds left to choose

    // ---- the player's choice
    bool isFight() const { return result_.mode == DupResult::Mode::fight; }
    bool offersNext() const;
    bool claim();  // false: already claimed
    void claimAndLeave(double delay);
    void goOn();

    Child<Control> win{this, "win"}, bg05{this, "bg05"}, title{this, "title"}, EXP{this, "EXP"};
    Child<DisplayObject> winSP{this, "winSP"};
    Child<Image> winWords{this, "win/words"};
    Child<DisplayObject> expTitle{this, "title/qk.type.huodejingyan"}, awardTitle{this, "title/qk.type.huodejiangli"};
    Child<Label> wipeTxt{this, "title/wipeTxt"};
    Child<Control> fight1{this, "fight1"}, fight2{this, "fight2"};
    Child<Label> strongText{this, "fight1/text"}, weakText{this, "fight2/text"}, missingPower{this, "fight2/fight"};
    Child<ListView> bigItemList{this, "bigItemList"}, smallItemList{this, "smallItemList"},
        smallItemList2{this, "smallItemList2"};
    Child<Control> getGroup{this, "getGroup"}, continueGroup{this, "continueGroup"}, exitGroup{this, "exitGroup"};
    Child<Button> get{this, "getGroup/right"}, leave{this, "continueGroup/left"}, next{this, "continueGroup/right"},
        exit{this, "exitGroup/exit"};
    Child<Label> getTime{this, "getGroup/timeTxt"}, continueTime{this, "continueGroup/timeTxt"},
        exitTime{this, "exitGroup/timeTxt"};

    DupResult result_;
    std::vector<ResultAward> awards_;
    std::vector<ItemGrid*> cells_;
    bool isClaimed_ = false;
};

#pragma once
// The daily lottery. Ten prizes lie in a ring on the lake; a light runs round and stops on what was drawn.
// Beside it one reads who was lucky lately.

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "modules/dailyLottery/DailyLotteryInfo.h"

#include <deque>

class DailyLotteryUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void updateAwardShow();
    void onDailyLottery(int activityId, const std::vector<LotteryResult>& results);
    void addRecordInfo(const std::vector<LotteryLog>& news);
    void reconnectEvent();  // the panel was asked for again
    void onTenTimes();
    bool isLottery() const { return kind_ != none; }                   // a draw is under way
    bool isOver() const;                                               // its lottery was taken away
    static void showDrawn(const std::vector<LotteryResult>& results);  // which the ring of light can't show

private:
    enum Kind { none, one, ten };
    enum Phase { starting, running, slowing };

    void build() override;
    void onHide() override;
    void onFrame(double delay) override;
    void onPanel(const Event::DailyLotteryDataCallBack& panel);
    void showLottery();  // all but who was lucky
    void updateDailyLotteryStatus();
    void updateTimesShow();
    void leave();

    // ---- a draw
    bool mayDrawOrSay() const;
    void onOneTime();
    void ask(int count, Kind kind);
    void step();
    void endOfSpin();
    void free();  // for the next draw

    // ---- who was lucky
    void resetRecords();
    void fillRecords(bool jumpToTop);
    void releaseRecords();
    void showNextRecord();

    Child<Control> bg{this, "bg"}, award{this, "award"}, grld{this, "grld"};
    Child<DisplayObject> roll{this, "grld/roll"}, noinfo{this, "noinfo"};
    Child<Button> start{this, "start"}, tenTimes{this, "TenTimes"}, recharge{this, "recharge"}, close{this, "close"};
    Child<CheckBox> todayremind{this, "todayremind"};
    Child<Label> times{this, "times"}, time{this, "time"}, chargeTips{this, "chargeTips"};
    Child<ListView> itemlist{this, "itemlist"};

    int activityId_ = 0;
    int lotteryTimes_ = -1;  // draws left; -1: not known yet
    Kind kind_ = none;       // what is under way, from the request to the end of the spin
    int wish_ = 0;           // counts the requests
    std::vector<LotteryResult> results_;

    Phase phase_ = starting;
    bool isSelectAction_ = false;  // quick: a step with each frame
    int counter_ = 0;              // frames
    int rotatenum_ = 0, curRotatenum_ = 1;

    std::vector<LotteryLog> shown_;
    std::deque<LotteryLog> waiting_, held_;  // to appear one after the other; during a spin none does
    bool isLive_ = false;                    // the panel's records are all there
    bool isReleasing_ = false;
};

// What ten draws have brought.
class DailyLotteryRewardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const LotteryResults& results);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    void build() override;
    Child<Control> item{this, "item"};
    Child<Button> confirm{this, "confirm"}, tenmore{this, "tenmore"};
};

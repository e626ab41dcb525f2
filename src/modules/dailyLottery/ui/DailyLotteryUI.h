#pragma once
// A light runs round a ring of ten prizes, and stops on the drawn one.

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
    void reconnectEvent();  // the lottery's data was requested again
    void onTenTimes();
    bool isLottery() const { return kind_ != none; }                   // a draw is running
    bool isOver() const;                                               // the server has closed the lottery
    static void showDrawn(const std::vector<LotteryResult>& results);  // shows the prizes without the running light

private:
    enum Kind { none, one, ten };
    enum Phase { starting, running, slowing };

    void build() override;
    void onHide() override;
    void onFrame(double delay) override;
    void onPanel(const Event::DailyLotteryDataCallBack& panel);
    void showLottery();  // shows all but the winners
    void updateDailyLotteryStatus();
    void updateTimesShow();
    void leave();

    // ---- a draw
    bool mayDrawOrSay() const;
    void onOneTime();
    void requestDraws(int count, Kind kind);
    void step();
    void endOfSpin();
    void allowNextDraw();

    // ---- the latest winners
    void resetRecords();
    void fillRecords(bool jumpToTop);
    void releaseRecords();
    void showNextRecord();

    Child<Control> bg{this, "bg"}, award{this, "award"}, grld{this, "grld"};
    Child<DisplayObject> roll{this, "grld/roll"}, noinfo{this, "noinfo"};
    Child<Button> start{this, "start"}, tenTimes{this, "TenTimes"}, recharge{this, "recharge"}, close{this, "close"};
    Child<CheckBox> todayremind{this, "todayremind"};  // quick mode
    Child<Label> times{this, "times"}, time{this, "time"}, chargeTips{this, "chargeTips"};
    Child<ListView> itemlist{this, "itemlist"};

    int activityId_ = 0;
    int drawsLeft_ = -1;  // -1: not known yet
    Kind kind_ = none;    // the running draw, from the request until the light stops
    int requestNumber_ = 0;
    std::vector<LotteryResult> results_;

    Phase phase_ = starting;
    bool isSelectAction_ = false;  // the light moves one step per frame
    int counter_ = 0;              // frames
    int rotatenum_ = 0;            // the light's last step
    int curRotatenum_ = 1;         // its next step

    std::vector<LotteryLog> shown_;
    std::deque<LotteryLog> nextWinners_, heldBack_;  // to show one by one; heldBack_: not until the draw ends
    bool isListFilled_ = false;                      // all winners that came with the window's data are shown
    bool isReleasing_ = false;
};

// Shows the prizes of ten draws.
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

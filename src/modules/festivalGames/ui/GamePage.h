#pragma once
// What the pages of the games share. A draw goes its way here: asked for, answered, shown by the game, and told in the
// window of rewards. One is under way at a time, and none is lost: what was drawn while nobody looked is told when the
// page shows again.

#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/Progress.h"
#include "modules/festivalGames/FestivalGamesDefine.h"
#include "modules/festivalGames/FestivalGamesInfo.h"
#include "modules/item/ui/ItemGrid.h"

class GamePage : public Panel {
public:
    GamePage(Skin skin, FestivalGame game) : Panel(std::move(skin)), game_(game) {}
    void onShow();

    // One more, or ten, from the window of rewards. What they bring is shown at once.
    void useOneLottery() { drawAgain(1); }
    void useTenLottery() { drawAgain(10); }
    FestivalGame game() const { return game_; }

protected:
    // ---- what a game does
    virtual void addEvents() {}  // at each showing; what it listens to ends at the next hide
    virtual void refreshView() = 0;
    virtual void drawPrizes(int /*count*/) {}                 // a tap on its button
    virtual void startRollReward(const FestivalReward&) = 0;  // ends with stopRollRewardAni()
    virtual void stopRoll() = 0;                              // wherever its light is
    virtual bool endsByItself() const { return false; }       // also when the page is left: its light stands already
    virtual void lightRests(const FestivalReward&) {}         // on what was drawn, also when the show is skipped
    virtual void pay() {}                                     // tells the server that the draw was shown
    virtual void rewardClosed() {}
    virtual void refused() {}

    // ---- what it may rely on
    GameState& record() const { return festivalGames().of(game_); }
    struct Buttons {
        Button &one, &several, &records;
        Control& skip;        // the box that skips the show
        DisplayObject& tick;  // in it
    };
    void wire(const Buttons& buttons, Call<void()> askForRecords);
    void tellRedDots();  // what the page knows has changed: the window's tabs ask again
    bool mayDrawOrSay();
    template <class Packet> void ask(const Packet& packet) {
        network().sendMsg(packet);
        askedFor();
    }
    bool isDrawing() const { return state_ != none; }
    bool isRolling() const { return state_ == rolling; }
    void stopRollRewardAni();  // the light stands: the rewards open
    void skipOrNot();          // a tap on the box that skips the show
    bool skipsAlways() const { return festivalGames().withoutShow.contains(game_); }  // the player's wish
    bool skips() const { return skipsAlways() || skipAniFlagOut_; }

    void onHide() override;

    const FestivalGame game_;
    bool skipAniFlagOut_ = false;  // only the next answer's

private:
    void drawAgain(int count);
    void askedFor();
    void onAnswer(const Event::FestivalRewardData& answer);
    void onRecords(const Event::FestivalRecordData& records);
    void free();
    void showTimeLeft() const;

    Child<Label> time{this, "time"};
    enum State { none, asked, rolling } state_ = none;
    int wish_ = 0;  // counts them
};

// With the marks of the best and of those that raise the pyramid, and a wheel's shares in percent. Gives the cells that
// are filled.
ItemCells showPrizes(const ItemCells& cells, const std::vector<GamePrize>& prizes);
void showCaption(Button& button, const char* label, int text);
// Over all of the page, out of sight: whatever is touched then ends the show.
Ref<Control> addTouchLayer(Panel& page, Call<void()> touched);

// The boxes along a bar: one opens after so many draws.
class GameBoxes {
public:
    struct Box : Bound {
        Child<Control> all{this, "."};
        Child<DisplayObject> notget{this, "notget"}, canget{this, "canget"}, collect{this, "collect"}, got{this, "got"},
            glow{this, "glow"};
        Child<Label> lbl{this, "lbl"};
        int boxTime = 0;
    };
    void build(Control& group, FestivalGame game);
    void refresh();  // thresholds and states

private:
    FestivalGame game_{};
    std::vector<Box*> boxes_;  // fewest draws first
};

// The right side of a page: how many draws were made, and the boxes along an upright bar.
class BoxColumn : Bound {
public:
    void build(Control& column, FestivalGame game);
    void refresh();

private:
    Child<Label> lotteryTimes{this, "lotteryTimes"};
    Child<Control> chestGroup{this, "chestGroup"};
    Child<Progress> progessBar{this, "progessBar"};
    Child<DisplayObject> light{this, "light"};
    FestivalGame game_{};
    GameBoxes boxes_;
    float lightAtNone_ = 0;
};

// How much of the bar is filled. `fromFirst`: it begins at the first box, not at no draws.
double boxPercent(const GameState& record, bool fromFirst);

void showPrice(Label& label, std::int64_t price, bool enough);  // in the ink that tells

void shakeAni(DisplayObject& node, float period);  // now and then, for ever
void stopShaking(DisplayObject& node);

// Steps that follow each other by time, however long a frame lasts. Each tells after how many seconds the next one
// comes; 0 ends them.
class Steps {
public:
    void start(double delay, Call<double()> step) { due_ = delay, step_ = std::move(step); }
    void stop() { step_ = {}; }
    bool isRunning() const { return bool(step_); }
    void advance(double seconds);

private:
    double due_ = 0;
    Call<double()> step_;
};

#pragma once
// The base of the games' pages. It handles a draw: the request, the answer, the game's animation, and the window with
// the prizes. One draw runs at a time. If the page is closed meanwhile, it shows the prizes when it opens again.

#include "core/net/Network.h"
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

    // One more draw, or ten, requested in the window with the prizes. The animation is skipped.
    void useOneLottery() { drawAgain(1); }
    void useTenLottery() { drawAgain(10); }
    FestivalGame game() const { return game_; }

protected:
    // ---- what each game implements
    virtual void addEvents() {}  // called each time the page opens; the listeners end when it closes
    virtual void refreshView() = 0;
    virtual void requestDraw(int /*count*/) {}  // after a tap on a draw button
    // starts the animation, which must end with stopRollRewardAni()
    virtual void startRollReward(const FestivalReward&) = 0;
    virtual void stopRoll() = 0;  // stops the animation at once
    // true: the animation goes on after the page is closed, because it has nearly ended
    virtual bool endsByItself() const { return false; }
    virtual void markResult(const FestivalReward&) {}  // also called if the animation was skipped
    virtual void reportShown() {}                      // the server then gives the prizes
    virtual void rewardClosed() {}
    virtual void refused() {}

    // ---- what games may use
    FestivalGameState& record() const { return festivalGames().of(game_); }
    struct Buttons {
        Button &one, &tenDraws, &records;
        Control& skip;  // the checkbox for no animation
        DisplayObject& tick;
    };
    void wire(const Buttons& buttons, Call<void()> askForRecords);
    void refreshRedDots();
    bool mayDrawOrSay();
    template <class Packet> void ask(const Packet& packet) {
        network().sendMsg(packet);
        awaitAnswer();
    }
    bool isDrawing() const { return state_ != none; }
    bool isRolling() const { return state_ == rolling; }
    void stopRollRewardAni();  // ends the animation, and shows the prizes
    void toggleSkip();
    bool skipsAlways() const { return festivalGames().withoutAnimation.contains(game_); }
    bool skips() const { return skipsAlways() || skipAniFlagOut_; }

    void onHide() override;

    const FestivalGame game_;
    bool skipAniFlagOut_ = false;  // skips the animation of the next answer only

private:
    void drawAgain(int count);
    void awaitAnswer();
    void onAnswer(const Event::FestivalRewardData& answer);
    void onRecords(const Event::FestivalRecordData& records);
    void allowNextDraw();  // after a failed request
    void showTimeLeft() const;

    Child<Label> time{this, "time"};
    enum State { none, asked, rolling } state_ = none;
    int requestNumber_ = 0;
};

// Marks the best prizes, and those that lead to the pyramid's next level. Returns the filled cells.
ItemCells showPrizes(const ItemCells& cells, const std::vector<GamePrize>& prizes);
void showCaption(Button& button, const char* label, int text);
// Adds a hidden layer over the whole page. While the page shows it, each tap calls `touched`.
Ref<Control> addTouchLayer(Panel& page, Call<void()> touched);

// The boxes along a bar: each opens after a number of draws.
class GameBoxes {
public:
    struct Box : Bound {
        Child<Control> all{this, "."};
        // canget: the box after its award was claimed
        Child<DisplayObject> notget{this, "notget"}, canget{this, "canget"}, collect{this, "collect"}, got{this, "got"},
            glow{this, "glow"};
        Child<Label> lbl{this, "lbl"};
        int boxTime = 0;  // the number of draws after which it opens
    };
    void build(Control& group, FestivalGame game);
    void refresh();

private:
    FestivalGame game_{};
    std::vector<Box*> boxes_;  // the box that needs the fewest draws first
};

// The right side of a page: the number of draws, and the boxes along a vertical bar.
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
    float lightStartY_ = 0;
};

enum class BoxBar { fromStart, fromFirstBox };  // whether the bar begins at zero draws or at the first box
// How much of the bar is filled, in percent.
double boxPercent(const FestivalGameState& record, BoxBar begin);

void showPrice(Label& label, std::int64_t price, bool enough);  // the colour shows whether the player can pay it

void shakeAni(DisplayObject& node, float period);  // repeats for ever
void stopShaking(DisplayObject& node);

// Timed steps, independent of the frame rate. Each returns the seconds until the next one; 0 ends them.
class Steps {
public:
    void start(double delay, Call<double()> step) {
        due_ = delay;
        step_ = std::move(step);
    }
    void stop() { step_ = {}; }
    bool isRunning() const { return bool(step_); }
    void advance(double seconds);

private:
    double due_ = 0;
    Call<double()> step_;
};

#pragma once

#include "core/Hand.h"

#include <map>
#include <set>

class Control;
class Panel;

// Plays the main quest line as a player would who does what the screen offers: he follows the guide's arrows, presses
// the button that leads on in whatever window is open, and else taps the main quest. Before a hard dungeon he
// spends what he has on growing stronger.
class Story {
public:
    explicit Story(Hand& hand) : hand_(hand) {}

    // Until that quest is his main quest; without one, to the line's end. Fails with the quest at which he is stuck.
    void play(int untilTask = 0);

    std::function<void(int taskId)> onNewTask;
    std::function<void(const std::string& what)> onSight;  // before each tap, and each half minute

private:
    void takeAStep();
    void declineNotices();
    bool followArrow(Control& screen);
    void operate(Control& window);
    void goOnInTheWorld();
    void growStronger();
    DisplayObject* nextAdvice(std::set<std::string>& followed);
    void improveIn(Panel& window);
    void closeWindows();
    bool scrollTo(Control& row);
    void tap(DisplayObject& node, const std::string& what);

    Hand& hand_;
    double lastBusy_ = 0, lastSight_ = 0;
    std::map<std::string, int> presses_;  // of each caption, since the quest last moved on
};

#pragma once

#include "core/Hand.h"

#include <map>
#include <set>

class Control;
class Panel;

// Plays the main quest line by tapping: the guide's arrows, the button that leads on in a window, or else the main
// quest. Before a dungeon, it spends resources on growing stronger. It fails if something stays over the world that
// should have gone.
class Story {
public:
    explicit Story(Hand& hand) : hand_(hand) {}

    // Plays until untilTask is the main quest; 0: to the end of the line. Without progress it fails, and names the
    // quest.
    void play(int untilTask = 0);

    std::function<void(int taskId)> onNewTask;
    std::function<void(const std::string& what)> takePicture;  // called before taps and every 30 s

private:
    void takeAStep();
    void declineNotices();
    bool followArrow(Control& screen);
    void operate(Control& window);
    void continueInWorld();
    void growStronger();
    DisplayObject* nextAdvice(std::set<std::string>& followed);
    void improveIn(Panel& window);
    void closeWindows();
    bool scrollTo(Control& row);
    void tap(DisplayObject& node, const std::string& what);
    void checkWhatStays();

    Hand& hand_;
    double lastBusy_ = 0, lastPicture_ = 0;
    struct InFront {
        WeakRef<DisplayObject> node;
        int quests = 0;  // how many have begun since it appeared
    };
    std::vector<InFront> inFront_;        // windows, bubbles and messages over the world
    std::map<std::string, int> presses_;  // uses of each button, each arrow and growStronger() since the last progress
};

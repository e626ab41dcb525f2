#pragma once
// What appears over the game by itself comes one after the other, and only while the player has eyes for it. A gain or
// a flight that a show would cover, or that would cover the show, waits for its end:
//     popUps().whenFree("power", Foreground::window, [] { ... });
// Each kind has a place of its own, none on a button or a text:
//     gains                to the right of the quests; below the frame while a window is open (core/ui/Messages.h)
//     a rise of power      at the hero's feet; over the title of a window
//     a new piece          over the chat
//     invitations          above the skills: screens with ScreenEntry::isCard
//     messages             in the middle, at once: they answer a tap

#include "core/Kept.h"
#include "core/managers/UIManager.h"

#include <deque>

class PopUps {
public:
    void clear();  // but not the player's farewell

    // Runs it now, or as soon as no more than that lies over the world and the one before has had its seconds. One that
    // comes while another of its kind waits takes its place, so `show` tells of all there is to tell when it runs.
    void whenFree(std::string kind, Foreground most, Call<void()> show, double seconds = 0);

    // For what opens a window by itself: not over a fight either. Who comes back into a duel sees it afterwards.
    void whenAtPeace(std::string kind, Call<void()> show);
    Call<bool()> isAtPeace = [] { return true; };  // the world tells

    // The story doesn't talk over what the player does: this runs now, or a moment after his last window has closed.
    // All of them run, in their order.
    void afterWindows(Call<void()> goOn);

private:
    struct Waiting {
        std::string kind;
        Foreground most;
        Call<void()> show;
        double seconds;
        bool needsPeace;
    };
    void add(Waiting one);
    bool mayShow(const Waiting& waiting) const;
    void showNext();
    void goOnWithStory();
    void lookAgain();

    std::deque<Waiting> waiting_;
    std::deque<Call<void()>> story_;
    double inWindowUntil_ = 0;
    double busyUntil_ = 0;  // on the stage's clock
    Scope clock_;
};

// What flies to a node is seen only while the node is: not over a window that hides its goal, nor over a show.
bool isInSight(const DisplayObject& node);
void showWhileInSight(DisplayObject& flying, DisplayObject& goal);

// What plays over all screens, though it belongs to the world, is hidden and stands still while a window is open.
void playOutsideWindows(engine::Node& show);

inline PopUps& popUps() { return kept<PopUps>(); }

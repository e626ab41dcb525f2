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

// When a screen comes for which the player hasn't tapped. What he has tapped for comes at once.
enum class Comes {
    asLine,        // at the edge, in a fight, too
    asCard,        // beside the others, but not in a fight
    inTurn,        // in a fight, too
    afterFights,   // but over windows: what he has earned in one, a proposal whose suitor waits
    afterWindows,  // news: a song, a chapter
};

class PopUps {
public:
    // Great moments come one after the other, and leave by themselves. A feature names those of its screens beside their
    // entries, and whoever opens one needn't think of it:
    //     popUps().add(Screen::ProposeUI, Comes::afterFights, 60);
    template <class A> void add(ScreenName<A> screen, Comes comes, int secondsToStay = 30) {
        moments_[screen.name] = {comes, secondsToStay};
    }
    // The same, and what has waited with it, or comes while it is open, goes into it at once.
    template <class A> void addGathering(ScreenName<A> screen, Comes comes) {
        moments_[screen.name] = {.comes = comes, .gathers = true};
    }
    std::vector<std::string> moments() const;               // but not lines and cards
    void whenAtPeace(std::string kind, Call<void()> open);  // for a window that only sometimes comes by itself
    bool isPresenting() const;                              // a great moment is in sight, or due
    Call<bool()> isAtPeace = [] { return true; };           // no fight, duel or dungeon; the world tells

    // Runs it now, or as soon as no more than that lies over the world and the one before has had its seconds. One that
    // comes while another of its kind waits takes its place, so `show` tells of all there is to tell when it runs.
    void whenFree(std::string kind, Foreground most, Call<void()> show, double seconds = 0);

    // The story doesn't talk over what the player does or looks at: this runs now, or a moment after his last window has
    // closed. All of them run in their order, and what one of them presents is seen before the next.
    void afterWindows(Call<void()> goOn);

    void withdraw(std::string_view kind);  // what waits isn't to come any more; closing a screen that waits does that
    void clear();                          // but not the player's farewell

    // ---- for the screen manager
    bool mustWait(std::string_view screen) const;
    void inTurn(const std::string& screen, Call<void()> open);
    bool outlastsFights(std::string_view screen) const;  // one that a fight interrupts comes back after it

private:
    struct Moment {
        Comes comes = Comes::inTurn;
        int secondsToStay = 30;
        bool gathers = false;
        // While it is open:
        double seconds = 0;       // that it has been in sight
        bool isAskedFor = false;  // by his finger: it doesn't leave by itself
        bool cameInPeace = false;
    };
    struct Waiting {
        std::string kind;
        Foreground most;
        Call<void()> show;
        double seconds;
    };
    struct Coming {
        std::string kind;
        Comes comes;
        Call<void()> open;
        double dueSince = 0;  // it waits for a message to be read; 0: it doesn't yet
    };
    void addComing(Coming);
    void openAllOf(const std::string& screen);
    bool mayCome(const Coming&) const;
    bool isOneUp() const;
    void showNext();
    bool letsBeRead(Coming&) const;
    void openNext();
    bool watchOpened();  // false: none is open
    void goOnWithStory();
    bool isBusy() const;
    void lookAgain();

    std::map<std::string, Moment, std::less<>> moments_;
    std::string opening_;  // its turn has come
    std::deque<Waiting> waiting_;
    std::deque<Coming> coming_;
    std::deque<Call<void()>> story_;
    double busyUntil_ = 0;  // with a gain or a flight; on the stage's clock
    double windowUntil_ = 0;
    bool isLooking_ = false;
    Scope clock_;
};

inline PopUps& popUps() { return kept<PopUps>(); }

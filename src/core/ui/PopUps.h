#pragma once
// The queue of everything that appears over the game without a tap: awards, invitations, news, gains. `Turn` is the
// order, and each PopUp says what it waits for.
//     popUps().add({.kind = "power", .turn = Turn::gain, .max = Foreground::window, .show = rollUp});
// A screen that opens without a tap is registered once, beside its ScreenEntry; openUI() then queues it:
//     popUps().add(Screen::DressGetUI, Turn::award, 12);
// A screen that the player's tap opens doesn't wait.
//
// Each kind has its own place, which covers no button or text:
//     talking characters   at a fixed distance from the window's top; gains and invitations are lower
//     gains                to the right of the quests; below the frame while a window is open (core/ui/Messages.h)
//     a rise of power      at the hero's feet; over the title of an open window
//     a new item           over the chat
//     invitations          above the skills: screens with ScreenEntry::isCard
//     what a fight brings  below the target's bar: `fightline` in the layout
//     messages             in the middle, at once, as they answer a tap; clear of talking characters and invitations

#include "core/Kept.h"
#include "core/managers/UIManager.h"

#include <set>

enum class Turn {
    gain,  // a flying icon, a rising number, a message at the edge
    card,  // an invitation above the skills
    // The two above appear beside others. The following are shown one at a time, in this order:
    award,         // what the player has earned or achieved
    news,          // a song, a chapter's scroll, a letter, a quest's text
    announcement,  // the presentation of a new function or skill
    guide,         // the guide's arrow, and what it points to
    pursuit        // resumes what the player was doing
};

// The kind of fight that the player is in.
enum class Fight {
    none,
    hunt,    // in the open country. A hunt may last all evening, so pop-ups wait only for a pause, or for a while
    battle,  // a boss, other players, a dungeon or a battlefield: pop-ups wait until it ends
};

struct PopUp {
    std::string kind = {};  // a later pop-up of the same kind replaces one that waits; "": never replaced
    Turn turn = Turn::news;
    // The pop-up waits while something above this level is open; world: until all windows are closed
    Foreground max = Foreground::world;
    // It belongs to the fight in which it comes. Others wait for the fight's end, unless an open window hides the fight.
    bool inFights = false;
    double seconds = 0;  // for a gain: the time until the next one may appear
    Call<void()> show = {};
};

class PopUps {
public:
    void add(PopUp one);
    template <class A> void add(ScreenName<A> screen, PopUp how, double secondsToStay = 30) {
        screens_[screen.name] = {std::move(how), secondsToStay};
    }
    template <class A> void add(ScreenName<A> screen, Turn turn, double secondsToStay = 30) {
        add(screen, defaultsOf(turn), secondsToStay);
    }
    // All openUI() calls that come while this screen waits or is open share one window.
    template <class A> void addGathering(ScreenName<A> screen, Turn turn) {
        add(screen, turn);
        screens_[screen.name].gathers = true;
    }
    // These screens are part of a fight. Any other one that isn't in the queue, and opens in a battle without a tap, is
    // reported as an error.
    template <class... A> void addToFights(ScreenName<A>... screens) { (ofFights_.insert(screens.name), ...); }
    void withdraw(std::string_view kind);  // takes `kind` off the queue; closing a screen that waits does the same
    void clear();                          // also drops the messages about gains
    Call<Fight()> fight = [] { return Fight::none; };  // set by the world
    std::vector<std::string> screensShownOneAtATime() const;

    // ---- for the screen manager
    bool queueUnlessTapped(const std::string& screen, Call<void()> open);
    bool outlastsFights(std::string_view screen) const;  // true: if a fight hides it, it is shown again afterwards

private:
    struct Shown {
        PopUp how;
        double secondsToStay = 30;
        bool gathers = false;
        // While the screen is open:
        double seconds = 0;             // how long it has been visible; except for cards, since the last touch
        bool isOpenedByPlayer = false;  // the player's tap has opened it, so it doesn't close by itself
        bool cameInPeace = false;
        bool isInterrupted = false;  // a battle hides it
    };
    struct Waiting : PopUp {
        double since = 0;     // when it was added
        double dueSince = 0;  // since when it waits only for a message to be read; 0: for something else
    };
    static PopUp defaultsOf(Turn turn);
    void push(PopUp one);
    void startChecking();
    void showAllThatMayCome();
    void showNext(Turn upTo = Turn::pursuit);
    bool mayCome(const Waiting& one, Fight now) const;
    bool waitsForFight(const Waiting& one, Fight now) const;
    bool gathers(const PopUp& one) const;
    bool needsClearMiddle(const PopUp& one) const;
    bool waitsForMessages(Waiting& one) const;
    bool isReading() const;
    bool isOneOpen(bool orGains) const;
    void checkSurprise(const std::string& screen) const;
    bool watchOpened();  // checks all open pop-ups; false: none is open

    std::map<std::string, Shown, std::less<>> screens_;
    std::set<std::string, std::less<>> ofFights_;
    std::vector<Waiting> waiting_;           // in the order of their turns
    std::string opening_;                    // the screen that the queue is opening now
    double gainUntil_ = 0, readUntil_ = -1;  // in timers().now()
    bool isChecking_ = false;
    Scope timerScope_;
};

inline PopUps& popUps() { return kept<PopUps>(); }

#pragma once
// What comes over the game by itself comes in one queue: Turn is its order, and an entry says what it waits for.
//     popUps().add({.kind = "power", .turn = Turn::gain, .most = Foreground::window, .show = rollUp});
// A screen that comes by itself has its turn beside its entry, and whoever opens it needn't think of it:
//     popUps().add(Screen::DressGetUI, Turn::award, 12);
// What his finger asks for doesn't wait.
//
// Each kind has a place of its own, none on a button or a text:
//     who speaks           below the window's top, whatever its shape; gains and invitations begin beneath him
//     gains                to the right of the quests; below the frame while a window is open (core/ui/Messages.h)
//     a rise of power      at the hero's feet; over the title of a window
//     a new piece          over the chat
//     invitations          above the skills: screens with ScreenEntry::isCard
//     messages             in the middle, at once: they answer a tap. They keep clear of speakers and invitations

#include "core/Kept.h"
#include "core/managers/UIManager.h"

enum class Turn {
    gain,  // a flight, a rise, a line at the edge
    card,  // an invitation, above the skills
    // Those two stand beside the others. These come one at a time, and none before all above it have been seen:
    award,         // what he has earned or brought about
    news,          // a song, a chapter's scroll, a letter, what his quest has to tell
    announcement,  // the show of a function or a skill
    guide,         // an arrow, and what it leads to
    pursuit        // what he was at goes on
};

struct PopUp {
    std::string kind = {};  // while it waits, the next of its kind takes its place. None: it stands for itself
    Turn turn = Turn::news;
    Foreground max = Foreground::world;  // what may be open as it comes, at the most. World: it waits for his windows
    bool needsPeace = false;             // no fight, duel or dungeon. Over a window an award comes all the same
    double seconds = 0;                  // that a gain has before the next
    Call<void()> show = {};
};

class PopUps {
public:
    void add(PopUp one);
    template <class A> void add(ScreenName<A> screen, PopUp how, double secondsToStay = 30) {
        screens_[screen.name] = {std::move(how), secondsToStay};
    }
    template <class A> void add(ScreenName<A> screen, Turn turn, double secondsToStay = 30) {
        add(screen, usual(turn), secondsToStay);
    }
    // What has waited with this one, or comes while it is open, goes into it at once.
    template <class A> void addGathering(ScreenName<A> screen, Turn turn) {
        add(screen, turn);
        screens_[screen.name].gathers = true;
    }
    void withdraw(std::string_view kind);          // it isn't to come any more; closing a screen that waits does that
    void clear();                                  // but not the player's farewell
    Call<bool()> isAtPeace = [] { return true; };  // no fight, duel or dungeon; the world tells
    std::vector<std::string> moments() const;      // the screens that come one at a time

    // ---- for the screen manager
    bool mustWait(const std::string& screen, Call<void()> open);
    bool outlastsFights(std::string_view screen) const;  // one that a fight interrupts comes back after it

private:
    struct Shown {
        PopUp how;
        double secondsToStay = 30;
        bool gathers = false;
        // While it is open:
        double seconds = 0;       // that it has been in sight
        bool isAskedFor = false;  // by his finger: it doesn't leave by itself
        bool cameInPeace = false;
    };
    struct Waiting : PopUp {
        double dueSince = 0;  // it lets a message be read; 0: it doesn't yet
    };
    static PopUp usual(Turn turn);  // what screens of that turn wait for
    void push(PopUp one);
    void lookAgain();
    void showNext(Turn last = Turn::pursuit);
    bool mayCome(const PopUp& one) const;
    bool gathers(const PopUp& one) const;
    bool letsBeRead(Waiting& one) const;
    bool isReading() const;
    bool isOneUp() const;
    bool watchOpened();  // false: none is open

    std::map<std::string, Shown, std::less<>> screens_;
    std::vector<Waiting> waiting_;           // in their order
    std::string opening_;                    // its turn has come
    double gainUntil_ = 0, readUntil_ = -1;  // on the stage's clock
    bool isLooking_ = false;
    Scope clock_;
};

inline PopUps& popUps() { return kept<PopUps>(); }

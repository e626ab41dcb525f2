#pragma once
// A tap means what the player saw when he reached for it, so a hurried one never buys, claims or answers something else.
// In a list it follows the row that lay there as he looked, which he does before a run of taps, and in a pause. If it has
// gone, or he may have looked since, it is refused where it may cost something; so is what he would buy after that.
// Elsewhere a tap is refused for one of two reasons:
//   - What he touches came a moment ago, or what he reached for went by itself. In a window that his own tap has opened,
//     only what may cost him something waits.
//   - He has tapped there before, and finds something else now. That takes a tap once he can have seen it, or read it if
//     it may cost him something. Each tap in vain begins the pause anew, unless he knows the button; 2.5 s end it.
// The same thing, tapped again and again, always answers.
//
// The scene sees by itself when another screen, row or button lies under the finger. Buttons that look the same but have
// turned to another thing are told apart by actsOn(*btnBuy, goodsId); fill() says that of its rows.

#include "core/base/ListSight.h"

#include <set>

class Scene;
struct Arrival;

// What the taps in a node are about: any number that differs from thing to thing.
void actsOn(DisplayObject& node, std::int64_t thing);

// Taps on it neither buy nor bind, give away or leave anything, as those that open or close a window, stop something, or
// switch what the next one switches back. Only the second half of a double tap is refused there. What says 领取 is such
// a button by itself. A test that taps one and spends fails.
void costsNothing(DisplayObject& button, bool isSo = true);

// Tells what a tap on a node does now from what it did before: by the node's place, actsOn, and what it sells or says.
std::uint64_t meaningOf(DisplayObject& node);

// The same in a list, whose rows are told apart by actsOn alone, wherever they stand. 0: nobody has said it of this one.
std::uint64_t meaningIn(const Control& list, DisplayObject& node);

// What a tap on a button costs for each of a thing: while it sells the same, its caption may change. Once its price has
// changed by itself, as a discount ends, or it sells another thing, that must be read before the button takes a tap.
void costs(DisplayObject& button, std::int64_t thing, std::int64_t price);

// A button without a price has come to use another thing. If that wasn't his choice, he must read it, too.
void usesAnother(DisplayObject& button);

// What comes unasked, and binds or spends at the first tap, takes none until the player can have read it. Called as it
// shows.
void mustBeRead(DisplayObject& question);

class Haste {
public:
    explicit Haste(Scene& scene) : scene_(scene) {}

    static constexpr double moment = 0.35;          // seconds in which he sees that something has come
    static constexpr double toRead = 0.9;           // and what a button does that may cost him something
    static constexpr double toSeeTheGround = 0.55;  // where two taps end what the hero does
    static constexpr double doubleTap = 0.3;        // between its halves
    static constexpr double longestPause = 2.5;     // for who taps on without one

    void pass(double seconds);                                  // a frame was shown
    void watch(Control& list) { lists_.watch(list); }           // it has come onto the stage
    void arrived(DisplayObject& screen, double rest = moment);  // takes no tap so long, wherever the finger was before
    void strayed();                                             // what he buys now isn't what he means
    void left(DisplayObject& screen);                           // is about to go: taps for it fall on nothing else
    std::optional<Vec2> aim(Vec2 at);                           // where a tap there goes. None: it's too soon
    bool isTooSoon(Vec2 at) { return aim(at) != at; }           // to reach what lies there now

    void refused(Vec2 at);          // a tap, since it came too soon
    void began(Vec2 at, Vec2 to);   // a touch that was let in, and where it goes
    bool pressedHasTurned() const;  // into another thing under the finger
    bool isHarmless() const;        // what he taps at this very moment costs nothing
    void ended(bool wasTap);

private:
    struct Place {
        Vec2 at;
        std::uint64_t meant = 0;        // what was tapped there
        std::uint64_t chosen = 0;       // and what was last, of all that may cost him something
        std::set<std::uint64_t> known;  // what has lain there since
        double newSince = -1;           // when the latest of it came
        double restsSince = -1;         // or was tapped in vain
        double tappedAt = 0;
    };
    void look();            // whether something new lies at the last tap's place
    bool isInARun() const;  // he taps on, and hasn't looked
    bool isAgain(Vec2 at) const;
    bool isRefusedRow(Vec2 at) const;
    bool insistsOn(Vec2 at) const;
    void straysOn();
    bool hasStrayed() const { return now_ - strayedAt_ < toRead; }
    Arrival* justCome(DisplayObject& touched) const;  // what he can't have seen yet, if he touches that
    bool hasTurned(Vec2 at) const;                    // or has gone by itself

    Scene& scene_;
    ListSight lists_;
    std::optional<Place> last_;  // of the last tap; none after a drag
    WeakRef<DisplayObject> pressed_;
    std::uint64_t pressedAs_ = 0;  // its meaning as the finger came down
    bool isDown_ = false;
    double now_ = 0;  // counts what the player could see: a frame that took long is one frame to him
    double touchedAt_ = -1;
    double handAt_ = -1;             // also in vain
    double rowAt_ = -1;              // the last tap in a list
    std::optional<Vec2> missedRow_;  // a tap there was refused
    double missedAt_ = -1;
    double strayedAt_ = -1, strayedSince_ = -1;
    double setOut_ = -1;  // his finger, at the earliest: before a run of taps, or once the list rests that he has flung
    std::vector<Rect> gone_;  // the buttons of what went by itself
    double goneAt_ = -1;
};

#pragma once
// The guard against hurried taps. A tap means what the player saw when he reached for it, so it never pays for, gives
// away, deletes or accepts something else. When a button takes his tap:
//
//   what happened before the tap                      costs nothing               may cost something
//   ------------------------------------------------  --------------------------  ------------------------------------
//   the row under his finger has moved in its list    at once, at its new place   the same
//   that row was removed                              never                       never
//   the row has moved, but he may have looked again:  at once, at its new place   never; what he buys next, as the row
//     his last tap was 0.55 to 0.8 s ago                                          wasn't chosen, after 0.9 s
//   his own tap has opened the window                 at once                     after 0.35 s
//   the window has opened by itself                   after 0.35 s                after 0.35 s
//   a question that binds or spends has opened by     after 0.9 s; if he taps beside it, 0.9 s after that, but after
//     itself (mustBeRead)                             2.5 s at most
//   another button has come under his last tap        after 0.3 s                 0.9 s after his last tap there, but
//                                                                                 after 2.5 s at most; the map: 0.55 s
//   a price or the chosen goods have changed by       at once, but the changed    after 0.9 s; if he taps on, 0.9 s
//     themselves (costs, usesAnother)                 button as on the right      after that, but after 2.5 s at most
//   a window has closed by itself                     after 0.35 s, where its buttons were
//   the button has changed under his finger           never                       never
//   he taps the same thing again                      at once                     at once

#include "core/base/ListRun.h"

#include <set>

struct Arrival;

class Haste {
public:
    explicit Haste(Scene& scene) : scene_(scene), rows_(scene) {}

    // Seconds that the player needs:
    static constexpr double toSee = 0.35;           // that something has come
    static constexpr double toRead = 0.9;           // what a button does that may cost something
    static constexpr double toSeeTheGround = 0.55;  // the map, where two taps end what the hero does
    static constexpr double doubleTap = 0.3;        // between the halves of one
    static constexpr double longestPause = 2.5;     // no button is refused for longer, however he taps on

    void pass(double seconds);                                 // a frame was shown
    void watch(Control& list) { rows_.watch(list); }           // a list has come onto the stage
    void arrived(DisplayObject& screen, double rest = toSee);  // it takes no taps for so long
    void left(DisplayObject& screen);                          // it closes: taps meant for it reach nothing behind it
    void choiceHasChanged() { rows_.choiceHasChanged(); }  // by itself: what the player buys now isn't what he chose

    std::optional<Vec2> aim(Vec2 at);                  // where a tap there goes. None: it is refused
    bool isTooSoon(Vec2 at) { return aim(at) != at; }  // for a tap on what lies there now
    void refused(Vec2 at);                             // a tap there was
    void began(Vec2 at, Vec2 to);                      // a touch was let in, and goes there
    void ended(bool wasTap);
    bool pressedHasTurned() const;     // the button has changed under the finger
    bool lastTapCostsNothing() const;  // for what runs within that tap

private:
    struct LastTap {
        Vec2 at;
        std::uint64_t meant = 0;        // meaningOf() what he tapped
        std::uint64_t chosen = 0;       // the same, of his last tap there that may have cost something
        std::set<std::uint64_t> known;  // all that has lain there since
        double newSince = -1;           // when the latest of it came
        double restsSince = -1;         // the same, or his last refused tap there
        double time = 0;
    };
    void look();  // whether something new lies at the last tap's place
    bool isAgain(Vec2 at) const { return last_ && isSamePlace(last_->at, at); }
    Arrival* justCome(DisplayObject& touched) const;  // the screen around it that he can't have seen yet
    bool hasTurned(Vec2 at) const;                    // something else lies there than he has seen

    Scene& scene_;
    ListRun rows_;
    std::optional<LastTap> last_;  // none after a drag
    WeakRef<DisplayObject> pressed_;
    std::uint64_t pressedAs_ = 0;  // its meaning as the finger came down
    bool isDown_ = false;
    double now_ = 0;          // counts what the player could see: a frame that took long is one frame to him
    double acceptedAt_ = -1;  // when the last touch began or ended, without refused ones
    std::vector<Rect> gone_;  // the buttons of what closed by itself
    double goneAt_ = -1;
};

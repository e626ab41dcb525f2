#pragma once
// The guard against hurried taps. A tap means what the player saw when he reached for it, so it never pays for, gives
// away, deletes or accepts something else. When a button takes his tap:
//
//   what happened before the tap                      costs nothing               may cost something
//   ------------------------------------------------  --------------------------  ------------------------------------
//   the row under his finger has moved in its list    at once, at its new place   the same
//   that row was removed                              never                       never
//   the row has moved, and he has paused for 0.55 to  at once, at its new place   never. The old row stays selected,
//     0.8 s: he may have seen that, or not                                        so buy buttons refuse for 0.9 s
//   his own tap has opened the window                 at once                     after 0.35 s
//   the window has opened by itself                   after 0.35 s                after 0.35 s
//   an unexpected question that may cost something    after 0.9 s *               after 0.9 s *
//     has opened (requireReading)
//   another button has come under his last tap        0.3 s after that tap        0.9 s after it has come *
//   the ground has come under his last tap            -                           after 0.55 s *
//   a price or the chosen goods have changed by       at once, but after 0.9 s *  after 0.9 s *
//     themselves (setPrice, usedItemChanged)            on the changed button
//   a window has closed by itself                     after 0.35 s, where its buttons were
//   the button has changed under his finger           never                       never
//   he taps the same thing again                      at once                     at once
//   * Taps during that time prolong it, up to 2.5 s in all; not those on a question's button that may cost something.

#include "core/base/ListTaps.h"

#include <set>

struct Arrival;

class TapGuard {
public:
    explicit TapGuard(Scene& scene) : scene_(scene), rows_(scene) {}

    // Seconds that the player needs:
    static constexpr double secondsToSee = 0.35;        // to see that a window or button has appeared
    static constexpr double secondsToRead = 0.9;        // to read what a button does that may cost something
    static constexpr double secondsToSeeGround = 0.55;  // to see that taps hit the ground: a second one ends auto-fight

    static constexpr double maxDoubleTapPause = 0.3;  // seconds between the two taps of a double tap, at most
    static constexpr double maxRefusal = 2.5;         // seconds: no button refuses taps for longer

    void pass(double seconds);                                          // each frame
    void watch(Control& list) { rows_.watch(list); }                    // a list was added to the scene
    void appeared(DisplayObject& screen, double pause = secondsToSee);  // it may refuse taps for `pause` seconds
    void disappears(DisplayObject& screen);                  // taps meant for the screen reach nothing behind it
    void noteChoiceChanged() { rows_.noteChoiceChanged(); }  // the selected goods changed by themselves

    std::optional<Vec2> aim(Vec2 at);                  // where the tap goes. None: it is refused
    bool isTooSoon(Vec2 at) { return aim(at) != at; }  // a tap there would be refused, or go elsewhere
    void refused(Vec2 at);                             // after a tap that aim() refused
    void began(Vec2 at, Vec2 to);                      // a touch was accepted; `to` is from aim()
    void ended(bool wasTap);
    bool pressedHasChanged() const;    // the button under the finger does something else now
    bool lastTapCostsNothing() const;  // valid while that tap is handled

private:
    struct LastTap {
        Vec2 at;
        std::uint64_t meant = 0;        // meaningOf() the tapped button
        std::uint64_t chosen = 0;       // meaningOf() the last button tapped there that might cost something
        std::set<std::uint64_t> known;  // the meanings of all buttons that have been there since this tap
        double newSince = -1;           // when the latest new button appeared there
        double waitsSince = -1;         // newSince, or the time of a later refused tap there
        double time = 0;
    };
    void look();  // checks whether a new button is at the last tap's place
    bool isAgain(Vec2 at) const { return last_ && isSamePlace(last_->at, at); }
    // The screen around the node, if it is too new for a tap there
    Arrival* unseenScreen(DisplayObject& touched) const;
    bool hasChanged(Vec2 at) const;  // another button is there than the player has seen

    Scene& scene_;
    ListTaps rows_;
    std::optional<LastTap> last_;  // none after a drag
    WeakRef<DisplayObject> pressed_;
    std::uint64_t pressedAs_ = 0;  // the meaning of pressed_ when the finger came down
    bool isDown_ = false;
    double now_ = 0;          // seconds that the player could see: a long frame counts as 0.1
    double acceptedAt_ = -1;  // when the last accepted touch began or ended
    std::vector<Rect> gone_;  // the places of the buttons in screens that closed by themselves
    double goneAt_ = -1;
};

#pragma once
// A tap means what the player saw when he reached for it. What has come, moved up or changed under his finger a moment
// ago takes no tap yet, so that a hurried one never buys, claims or answers something else. The same thing, tapped again
// and again, always answers.
//
// The scene sees by itself when another screen, row or button lies under the finger. Buttons that look the same but have
// turned to another thing are told apart by actsOn(*btnBuy, goodsId); fill() says that of its rows.

#include "core/base/DisplayObject.h"

class Scene;

// What the taps in a node are about: any number that differs from thing to thing.
void actsOn(DisplayObject& node, std::int64_t thing);

// Taps on it neither buy nor bind, give away or leave anything, as those that close a window, claim or stop something.
// So it may be pressed through in a hurry.
void costsNothing(DisplayObject& button, bool isSo = true);

// Tells what a tap on a node does now from what it did before: by the node's place, its caption and actsOn.
std::uint64_t meaningOf(DisplayObject& node);

// What a tap on a button costs for each of a thing. Once the same thing's price has changed by itself, as a discount ends,
// the new one must be read before the button takes a tap.
void costs(DisplayObject& button, std::int64_t thing, std::int64_t price);

// What comes unasked, and binds or spends at the first tap, takes none until the player can have read it. Called as it
// shows.
void mustBeRead(DisplayObject& question);

class Haste {
public:
    explicit Haste(Scene& scene) : scene_(scene) {}

    static constexpr double moment = 0.35;  // seconds that a player needs to see what has changed

    void pass(double seconds);                                  // a frame was shown
    void arrived(DisplayObject& screen, double rest = moment);  // takes no tap so long, wherever the finger was before
    void left(DisplayObject& screen);                           // is about to go: taps for it fall on nothing else
    bool isTooSoon(Vec2 at);                                    // for a tap there

    void began(Vec2 at);     // a touch that was let in
    bool hasTurned() const;  // what is pressed has become another thing under the finger
    void ended(bool wasTap);
    void refused() { refusedAt_ = now_; }

private:
    void look();  // whether something else lies at the last tap's place by now
    struct Place {
        Vec2 at;
        std::uint64_t meant = 0;  // what was tapped there
        std::uint64_t there = 0;  // what lies there now, and since when
        double since = -1;
    };

    Scene& scene_;
    std::optional<Place> last_;  // of the last tap; none after a drag
    WeakRef<DisplayObject> pressed_;
    bool isDown_ = false;
    double now_ = 0;  // counts what the player could see: a frame that took long is one frame to him
    double refusedAt_ = -1, touchedAt_ = -1;
    std::vector<Rect> gone_;  // the buttons of what went by itself
    double goneAt_ = -1;
};

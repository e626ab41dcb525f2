#pragma once
// The finger that holds a list or a pager. Touches reach the tree thinned out, five a second; what is dragged looks at
// the finger in each frame, and remembers where it was lately to know its speed when it lets go.

#include "core/base/Control.h"

constexpr float swipeDistance = 50;  // from here on it is no tap

class Drag {
public:
    struct Sample {
        Vec2 at;
        std::int64_t time;  // milliseconds
    };

    explicit Drag(std::size_t samplesKept = 4) : kept_(samplesKept) {}

    // `follow` gets the finger's place in each frame until end().
    void begin(engine::Node& node, int finger, Vec2 at, Call<void(Vec2)> follow);
    Vec2 moveTo(Vec2 at);  // gives the step from the place before
    void end();

    bool active() const { return bool(following_); }
    Vec2 start() const { return start_; }
    Vec2 way() const { return samples_.back().at - start_; }
    const Sample& oldest() const { return samples_.front(); }

private:
    std::size_t kept_;
    std::vector<Sample> samples_;  // the latest last
    Vec2 start_;
    Ref<engine::Action> following_;
};

// For pagers: they report every touch, and hand it on to what they move. The end of a swipe is no tap: the content, and
// whoever is above, hear that the finger has left. Gives the answer of touch().
bool routeUnlessSwiped(Control& pager, Control& content, TouchRecord& touch, bool endOfSwipe);

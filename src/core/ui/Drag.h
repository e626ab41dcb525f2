#pragma once
// Follows the finger that drags a list or a pager. Nodes get only five touch events per second, so a dragged node reads
// the finger's position in each frame. The latest positions are kept, to know the speed on release.

#include "core/base/Control.h"

constexpr float swipeDistance = 50;  // a longer movement isn't a tap

class Drag {
public:
    struct Sample {
        Vec2 at;
        std::int64_t time;  // milliseconds
    };

    explicit Drag(std::size_t samplesKept = 4) : kept_(samplesKept) {}

    // `follow` is called with the finger's position in each frame until end().
    void begin(engine::Node& node, int finger, Vec2 at, Call<void(Vec2)> follow);
    Vec2 moveTo(Vec2 at);  // returns the distance from the previous position
    void end();

    bool active() const { return bool(following_); }
    Vec2 start() const { return start_; }
    Vec2 movement() const { return samples_.back().at - start_; }
    const Sample& oldest() const { return samples_.front(); }

private:
    std::size_t kept_;
    std::vector<Sample> samples_;  // the latest last
    Vec2 start_;
    Ref<engine::Action> following_;
};

// For pagers: sends a touch to the pager's listeners, then to the content. At the end of a swipe, the content and the
// parents get TouchPhase::out, so that it isn't a tap. Returns what the pager's touch() has to return.
bool routeTouch(Control& pager, Control& content, TouchRecord& touch, bool endOfSwipe);

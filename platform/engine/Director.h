#pragma once
// Runs the current scene: its nodes' updates and actions advance with each frame.

#include "platform/engine/Node.h"

namespace engine {

class Director {
public:
    ~Director() { run(nullptr); }

    void run(Ref<Node> scene);  // the previous scene can run again if it is still referenced
    Node* scene() const { return scene_.get(); }

    void setTimeScale(float scale) { timeScale_ = scale; }
    float timeScale() const { return timeScale_; }

    // The minimum time of a frame: longer frames save power.
    void setAnimationInterval(double seconds) { interval_ = std::clamp(seconds, 1.0 / 240, 0.25); }
    double getAnimationInterval() const { return interval_; }

    void advance(float seconds);  // unscaled seconds
    void draw(Renderer&);

    long frameNumber() const { return frame_; }

private:
    friend class Node;
    Ref<Node> scene_;
    LiveList<Node> ticking_;  // nodes with running actions or updates
    float timeScale_ = 1;
    double interval_ = 1.0 / 60;
    long frame_ = 1;
};

}  // namespace engine

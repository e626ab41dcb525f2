#pragma once
// Runs the one scene that is on: its nodes' updates and actions advance with each frame, at the time scale.

#include "platform/engine/Node.h"

namespace engine {

class Director {
public:
    ~Director() { run(nullptr); }

    void run(Ref<Node> scene);                          // in place of the one before, which is left alone
    Node* scene() const { return scene_.get(); }

    void setTimeScale(float scale) { timeScale_ = scale; }
    float timeScale() const { return timeScale_; }

    void advance(float seconds);                        // real ones
    void draw(Renderer&);

    long frameNumber() const { return frame_; }

private:
    friend class Node;
    Ref<Node> scene_;
    LiveList<Node> ticking_;                            // nodes with something to do
    float timeScale_ = 1;
    long frame_ = 1;
};

} // namespace engine

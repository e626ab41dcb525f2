#pragma once
// Throws a drop out of a monster: to the right, in an arc some 120 pixels high that ends below its start. A light shows
// where it lands, and then the completion runs.

#include "qkgame/view/scene/states/ActorState.h"

class DropSo;

class DropState : public State<Completion> {
public:
    explicit DropState(DropSo& so) : so_(so) {}
    void onEnter(const Completion& onComplete) override;
    void onUpdate(double seconds) override;

private:
    void land();

    DropSo& so_;
    Completion completeCallback_;
    bool isComplete_ = false;
    double currentTime_ = 0;
    Vec2 offset_;  // from the drop's position to its picture
};

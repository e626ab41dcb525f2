#pragma once
// The direction in which an actor looks. The three to the left are drawn as mirror images.

#include "core/base/EventDispatcher.h"
#include "qkgame/define/StateConsts.h"

class DirectionState : public EventDispatcher {
public:
    using Direction = StateConsts::Direction;
    struct DirectionChanged {
        Direction dir;
    };

    void setState(Direction dir);  // turns at once; ignored for None, and while locked
    void setLock(bool lock) { lock_ = lock; }

    Direction getDir() const { return dir_; }
    Direction getViewDir() const;  // one of the five that are painted
    bool getViewFlipX() const { return canFlipX_ && getViewDir() != dir_; }
    Vec2 getDirectionVector(float length = 1) const;

private:
    Direction dir_ = StateConsts::Directions::RightDown;
    bool canFlipX_ = true;
    bool lock_ = false;
};

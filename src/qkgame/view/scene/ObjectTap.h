#pragma once

#include "core/Client.h"
#include "core/base/Touch.h"

#include <optional>

// The last tap on somebody or something of the world. Who taps twice in a hurry finds the ground there the second time,
// since the map moves as he sets out; that tap is no wish to walk elsewhere.
class ObjectTap {
public:
    void note(Vec2 screenPoint) {
        point_ = screenPoint;
        time_ = client().timers.now();
    }
    bool isRepeatedBy(Vec2 screenPoint) const {
        constexpr double secondsOfAHurry = 0.6;
        constexpr float sameSpot = 40;
        return time_ && client().timers.now() - *time_ < secondsOfAHurry && (screenPoint - point_).length() < sameSpot;
    }

private:
    Vec2 point_;
    std::optional<double> time_;
};

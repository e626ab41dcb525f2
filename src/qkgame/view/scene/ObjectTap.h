#pragma once

#include "core/Client.h"
#include "core/base/Touch.h"

#include <optional>

// Remembers the last tap on an object. The map scrolls as soon as the hero walks, so the second tap of a quick double
// tap hits the ground. That tap is ignored.
class ObjectTap {
public:
    void note(Vec2 screenPoint) {
        point_ = screenPoint;
        time_ = client().timers.now();
    }
    bool isRepeatedBy(Vec2 screenPoint) const {
        constexpr double doubleTapSeconds = 0.6;
        constexpr float sameSpot = 40;
        return time_ && client().timers.now() - *time_ < doubleTapSeconds && (screenPoint - point_).length() < sameSpot;
    }

private:
    Vec2 point_;
    std::optional<double> time_;
};

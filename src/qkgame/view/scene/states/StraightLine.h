#pragma once
// A straight movement of an actor who walks, dashes or is pushed.

#include "platform/base/Geometry.h"

struct StraightLine {
    StraightLine() = default;
    StraightLine(Vec2 from, Vec2 to)
        : currentPoint(from), targetPoint(to), diff(to - from), originLength(diff.length()),
          remainLength(originLength) {}

    bool isEmpty() const { return originLength == 0; }
    // The point this far ahead, perhaps beyond the end.
    Vec2 ahead(float length) const { return currentPoint + diff * (length / originLength); }

    // False if `step` pixels reach the end: then nothing changes.
    bool advance(float step) {
        if (step >= remainLength) return false;
        currentPoint = ahead(step);
        remainLength -= step;
        return true;
    }

    Vec2 currentPoint, targetPoint, diff;
    float originLength = 0, remainLength = 0;
};

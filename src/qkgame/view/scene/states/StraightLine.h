#pragma once
// A straight movement from one point to another: of somebody who walks, dashes or is pushed.

#include "platform/base/Geometry.h"

struct StraightLine {
    StraightLine() = default;
    StraightLine(Vec2 from, Vec2 to)
        : currentPoint(from), targetPoint(to), diff(to - from), originLength(diff.length()),
          remainLength(originLength) {}

    bool isEmpty() const { return originLength == 0; }
    // The point this far ahead, perhaps beyond the end.
    Vec2 ahead(float length) const { return currentPoint + diff * (length / originLength); }

    // Moves on by this many pixels. False if the end is no farther away than that: then nothing changes.
    bool advance(float step) {
        if (step >= remainLength) return false;
        currentPoint = ahead(step);
        remainLength -= step;
        return true;
    }

    Vec2 currentPoint, targetPoint, diff;
    float originLength = 0, remainLength = 0;
};

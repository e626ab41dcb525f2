#pragma once

#include <algorithm>
#include <cstdint>

namespace content {

// Rises softly from 0 to 1 while `value` goes from one border to the other; `from` may be the greater one.
constexpr float smooth(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
constexpr double smooth(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

// The point at `t` (0..1) between b and c on a smooth curve through a, b, c and d.
template <class Point, class Number>
constexpr Point curve(const Point& a, const Point& b, const Point& c, const Point& d, Number t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) *
           Number(0.5);
}

// 0..1 as a byte.
constexpr std::uint32_t byteOf(float share) { return std::uint32_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

}

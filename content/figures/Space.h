#pragma once
// A figure's own axes: x to its right hand, y forward, z up.

#include "content/shared/Numbers.h"
#include "content/shared/Vec3.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace content::figures {

inline constexpr float pi = std::numbers::pi_v<float>, fullTurn = 2 * pi, degree = pi / 180;

inline float mix(float a, float b, float t) { return a + (b - a) * t; }

struct Turn {  // a rotation, kept as the three turned axes
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    Vec3 operator*(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    Turn operator*(const Turn& o) const { return {*this * o.x, *this * o.y, *this * o.z}; }
    Vec3 back(Vec3 v) const { return {x.dot(v), y.dot(v), z.dot(v)}; }
};

// Degrees: lean forward, lean to the right, turn to the right.
inline Turn turned(Vec3 degrees) {
    const float a = -degrees.x * degree, b = degrees.y * degree, c = -degrees.z * degree;
    Turn tx{{1, 0, 0}, {0, std::cos(a), std::sin(a)}, {0, -std::sin(a), std::cos(a)}};
    Turn ty{{std::cos(b), 0, -std::sin(b)}, {0, 1, 0}, {std::sin(b), 0, std::cos(b)}};
    Turn tz{{std::cos(c), std::sin(c), 0}, {-std::sin(c), std::cos(c), 0}, {0, 0, 1}};
    return tz * ty * tx;
}

// The rotation whose `y` points along `forward` and whose `z` is as near to `up` as possible.
inline Turn facing(Vec3 forward, Vec3 up) {
    Vec3 y = forward.unit({0, 1, 0});
    Vec3 x = y.cross(up);
    x = x.length() > 0.05f ? x.unit() : y.cross({0.1f, -1, 0.2f}).unit({1, 0, 0});
    return {x, y, x.cross(y)};
}

struct Place {
    Turn turn;
    Vec3 at;
    Vec3 operator()(Vec3 p) const { return at + turn * p; }
};

}

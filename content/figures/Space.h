#pragma once
// A figure's own axes: x to its right hand, y forward, z up.

#include <algorithm>
#include <cmath>

namespace content::figures {

struct Vec {
    float x = 0, y = 0, z = 0;
    Vec operator+(Vec o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec operator-(Vec o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec operator*(Vec o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vec& operator+=(Vec o) { return *this = *this + o; }
    Vec& operator-=(Vec o) { return *this = *this - o; }
};

inline float dot(Vec a, Vec b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec cross(Vec a, Vec b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float length(Vec a) { return std::sqrt(dot(a, a)); }
inline Vec unit(Vec a, Vec otherwise = {0, 0, 1}) {
    float l = length(a);
    return l > 1e-5f ? a * (1 / l) : otherwise;
}
inline Vec mix(Vec a, Vec b, float t) { return a + (b - a) * t; }
inline float mix(float a, float b, float t) { return a + (b - a) * t; }
inline float smooth(float from, float to, float v) {
    float t = std::clamp((v - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}
inline Vec curve(Vec a, Vec b, Vec c, Vec d, float t) {  // from b to c, passing smoothly through both
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

struct Turn {  // a rotation, kept as the three turned axes
    Vec x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    Vec operator*(Vec v) const { return x * v.x + y * v.y + z * v.z; }
    Turn operator*(const Turn& o) const { return {*this * o.x, *this * o.y, *this * o.z}; }
    Vec back(Vec v) const { return {dot(x, v), dot(y, v), dot(z, v)}; }
};

// Degrees: lean forward, lean to the right, turn to the right.
inline Turn turned(Vec degrees) {
    constexpr float r = 3.14159265f / 180;
    float a = -degrees.x * r, b = degrees.y * r, c = -degrees.z * r;
    Turn tx{{1, 0, 0}, {0, std::cos(a), std::sin(a)}, {0, -std::sin(a), std::cos(a)}};
    Turn ty{{std::cos(b), 0, -std::sin(b)}, {0, 1, 0}, {std::sin(b), 0, std::cos(b)}};
    Turn tz{{std::cos(c), std::sin(c), 0}, {-std::sin(c), std::cos(c), 0}, {0, 0, 1}};
    return tz * ty * tx;
}

// The rotation whose `y` points along `forward` and whose `z` is as near to `up` as possible.
inline Turn facing(Vec forward, Vec up) {
    Vec y = unit(forward, {0, 1, 0});
    Vec x = cross(y, up);
    x = length(x) > 0.05f ? unit(x) : unit(cross(y, {0.1f, -1, 0.2f}), {1, 0, 0});
    return {x, y, cross(x, y)};
}

struct Place {
    Turn turn;
    Vec at;
    Vec operator()(Vec p) const { return at + turn * p; }
};

}

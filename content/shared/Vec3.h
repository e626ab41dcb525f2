/*
 * A small value type for points, directions and scales in space; its operators return new vectors,
 * and only += and -= change their own.
 */
#pragma once

#include <cmath>

namespace content {

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    // Multiplies member by member, as for a scale per axis; `dot` is the scalar product.
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }

    constexpr float dot(Vec3 o) const { return x * o.x + y * o.y + z * o.z; }
    // The order matters: x cross y gives z, y cross x gives -z.
    constexpr Vec3 cross(Vec3 o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    float length() const { return std::sqrt(dot(*this)); }
    // The same direction with length 1. A vector without a direction gives `otherwise`.
    Vec3 unit(Vec3 otherwise = {0, 0, 1}) const {
        const float own = length();
        // The limit avoids dividing by a length of nearly 0.
        return own > 1e-5f ? *this * (1 / own) : otherwise;
    }
};

// `t` isn't clamped: 0 gives `a`, 1 gives `b`, and 2 goes as far again beyond `b`.
constexpr Vec3 mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }

}

#pragma once

#include "content/shared/Numbers.h"
#include "content/shared/Palette.h"
#include "content/shared/Random.h"
#include "content/shared/Vec3.h"
#include "platform/base/Geometry.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <string>
#include <vector>

namespace content::maps {

// A Color to calculate with: red, green, blue (each multiplied by alpha) and alpha. As a vector, it is blended in one
// step.
using Ink = float __attribute__((vector_size(16)));

constexpr Ink inkOf(Color color) {
    return Ink{float(color.r * color.a), float(color.g * color.a), float(color.b * color.a), float(color.a)};
}
constexpr Ink rgb(std::uint32_t hex) { return inkOf(content::rgb(hex)); }
inline Ink mix(Ink a, Ink b, float t) { return a + (b - a) * t; }
// Lighter or darker without touching alpha.
inline Ink shaded(Ink c, float f) { return c * Ink{f, f, f, 1}; }

const Ink plum = inkOf(colors::plum);

// The eye looks down on the land: ground depth shrinks to `groundScale`, heights to `heightScale`.
// World axes: x right, y along the ground towards the viewer, z up.
constexpr float groundScale = 0.6f, heightScale = 0.8f;
inline Vec2 toScreen(Vec3 p) { return {p.x, p.y * groundScale - p.z * heightScale}; }
const Vec3 towardsEye{0, heightScale, groundScale};
const Vec3 towardsSun = Vec3{-0.62f, 0.36f, 0.70f}.unit();

constexpr float pi = std::numbers::pi_v<float>, fullTurn = 2 * pi, rightAngle = pi / 2, degree = pi / 180;

inline float clamp01(float v) { return std::min(1.f, std::max(0.f, v)); }

// A place at random in an oval, from its middle.
inline Vec2 inOval(Dice& dice, float rx, float ry) {
    const float angle = dice.between(0, fullTurn), share = std::sqrt(dice.unit());
    return {std::cos(angle) * rx * share, std::sin(angle) * ry * share};
}

float noise(float x, float y, std::uint32_t seed);   // smooth hills, 0..1, one hill per unit
float clouds(float x, float y, std::uint32_t seed);  // the same with finer hills on top
float speck(int x, int y, std::uint32_t seed);       // a random number for each cell, 0..1

struct Raster {  // rows from the top
    int width = 0, height = 0;
    std::vector<Ink> pixels;
    Raster() = default;
    Raster(int w, int h, Ink c = Ink{}) : width(w), height(h), pixels(std::size_t(w) * h, c) {}
    Ink& at(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    const Ink& at(int x, int y) const { return pixels[std::size_t(y) * width + x]; }
    bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    void blend(int x, int y, Ink c, float cover) {
        Ink& p = at(x, y);
        p += (c - p) * cover;
    }
};

// A dry, bristly stroke: ground, water. `kind`: any number; picks one of the brush's prints.
void bristle(Raster&, Vec2 at, float length, float width, float angle, Ink, float strength, int kind);
// A crisp pointed touch: leaves, blades, petals, glints.
void leaf(Raster&, Vec2 at, float length, float width, float angle, Ink, float strength = 1);
// A round touch. `soft`: how wide its blurred edge is, as a share of the radius.
void dot(Raster&, Vec2 at, float rx, float ry, Ink, float strength = 1, float soft = 0.15f);
// A line that swells from one width to another: stems, branches, ink lines.
void line(Raster&, Vec2 from, Vec2 to, float widthFrom, float widthTo, Ink, float strength = 1);

Raster shrunk(const Raster&, int factor);

}

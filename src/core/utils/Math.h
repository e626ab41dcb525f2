#pragma once
// y grows upwards.

#include "core/game/MapConsts.h"
#include "core/utils/Random.h"
#include "platform/base/Errors.h"
#include "platform/base/Geometry.h"

#include <array>
#include <optional>
#include <vector>

namespace Math {

using BattleDefine::Direction;

constexpr float distanceWithNoSqrt(Vec2 a, Vec2 b) { return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y); }
inline float distance(Vec2 a, Vec2 b) { return (a - b).length(); }

// The direction in which an actor looks. Left and right take 30 degrees each, up and down 45; the rest is diagonal.
// Equal points give right.
Direction getDirectionByPoint(Vec2 from, Vec2 to);
// Diagonal, unless the line is within half a degree of upright or level. None for equal points.
Direction getDirectionByPointForMonster(Vec2 from, Vec2 to);
bool getIsXisNear(Vec2 a, Vec2 b);  // the line is at most 22.5 degrees off upright or level

bool isInCircle(Vec2 a, Vec2 b, float radiusA, float radiusB);  // the two overlap
// Whether a circle around p touches the strip from a to b.
bool isInRectangle(Vec2 a, Vec2 b, Vec2 p, float width, float radius);
bool isInSector(Vec2 center, Vec2 dirPoint, Vec2 target, float radius, float angle, float targetRadius);

// The point at that distance from `from` towards `to`, or beyond it.
Vec2 getDistantPoint2(Vec2 from, Vec2 to, float dist);

double mod(double n, double divisor);    // has the divisor's sign: -90 and 360 give 270
double round(double n, int digits = 1);  // to 0.1 by default; halves go up, also below zero
// Despite its name, rounds up: to one digit, 12.34 gives 12.4. A tiny rest is cut off: 12.305 gives 12.3. Without
// digits, returns n itself.
double getFloorDecimal(double n, int digits = 0);
constexpr bool isNumEqual(double a, double b) { return a - b < 0.01 && b - a < 0.01; }

// Draws `count` different values from the list, and moves them to its front.
template <class T> std::vector<T> RandFetch(int count, std::vector<T>& scratch) {
    int last = int(scratch.size()) - 1;
    require(count >= 0 && count <= last + 1, "more values than there are");
    for (int i = 0; i < count; ++i) std::swap(scratch[std::size_t(i)], scratch[std::size_t(dice().between(i, last))]);
    return {scratch.begin(), scratch.begin() + count};
}
std::vector<int> RandFetch(int count, int n);  // `count` different numbers from 1 to n

}

namespace CosSinUtil {  // for the nearest whole degree
extern const std::array<double, 360> COS_VALUE, SIN_VALUE;
double cos(double degrees);
double sin(double degrees);
}

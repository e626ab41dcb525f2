#pragma once
// Distances, directions, hit tests and rounding. y grows upwards.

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

// Where an actor looks. Left and right take 30 degrees, up and down 45, the rest is diagonal; its own place is right.
Direction getDirectionByPoint(Vec2 from, Vec2 to);
Direction getDirectionByPointForMonster(Vec2 from, Vec2 to);  // diagonal unless straight; none for its own place
bool getIsXisNear(Vec2 a, Vec2 b);                            // the line runs within 22.5 degrees of upright or level

bool isInCircle(Vec2 a, Vec2 b, float radiusA, float radiusB);          // the two overlap
bool isInRectangle(Vec2 a, Vec2 b, Vec2 p, float width, float radius);  // a circle round p touches the band a to b
bool isInSector(Vec2 center, Vec2 dirPoint, Vec2 target, float radius, float angle, float targetRadius);

// The point so far from `from` towards `to`; none when `to` is no farther than that.
Vec2 getDistantPoint2(Vec2 from, Vec2 to, float dist);  // without that limit

double mod(double n, double divisor);              // of the divisor's sign: -90 and 360 give 270
double round(double n, int digits = 1);            // a half goes up, below zero too
double getFloorDecimal(double n, int digits = 0);  // 12.34 gives 12.4, 12.305 gives 12.3
constexpr bool isNumEqual(double a, double b) { return a - b < 0.01 && b - a < 0.01; }

// So many of a list's values, drawn one after the other; the list has them in front afterwards.
template <class T> std::vector<T> RandFetch(int count, std::vector<T>& scratch) {
    int last = int(scratch.size()) - 1;
    require(count >= 0 && count <= last + 1, "more values than there are");
    for (int i = 0; i < count; ++i) std::swap(scratch[std::size_t(i)], scratch[std::size_t(dice().between(i, last))]);
    return {scratch.begin(), scratch.begin() + count};
}
std::vector<int> RandFetch(int count, int n);  // so many different numbers from 1 to n

}

namespace CosSinUtil {  // of the nearest whole degree
extern const std::array<double, 360> COS_VALUE, SIN_VALUE;
double cos(double degrees);
double sin(double degrees);
}

/*
 * Geometry for actors and their areas of effect, rounding, random picks, and sine and cosine by
 * table. Angles are computed in radians and divided by `degree`, so limits are written in degrees.
 * Where two points may coincide, the functions choose a result instead of dividing by a length of
 * 0.
 */
#include "core/utils/Math.h"

#include <cmath>
#include <numbers>
#include <numeric>

static constexpr double degree = std::numbers::pi / 180;

namespace Math {

BattleDefine::Direction getDirectionByPoint(Vec2 from, Vec2 to) {
    using namespace BattleDefine;
    // Negated because y grows upwards: up is -90, down is 90. From (0, 0) to (1, 1) gives -45,
    // which is right-up.
    double clockwise = -std::atan2(double(to.y) - from.y, double(to.x) - from.x) / degree;  // degrees from the right
    struct {
        double end;
        Direction direction;
    } sectors[] = {{-112.5, DIRECTION_LEFT_UP}, {-67.5, DIRECTION_UP},        {-15, DIRECTION_RIGHT_UP},
                   {15, DIRECTION_RIGHT},       {67.5, DIRECTION_RIGHT_DOWN}, {112.5, DIRECTION_DOWN},
                   {165, DIRECTION_LEFT_DOWN}};
    if (clockwise > -165) {
        // The ends must ascend, because the first sector whose end lies beyond the angle is taken.
        // Left spans the jump from 180 to -180, so it has no entry and is what remains.
        for (auto& sector : sectors)
            if (clockwise < sector.end) return sector.direction;
    }
    return DIRECTION_LEFT;
}

// The line's angle from upright, from -90 to 90.
static double fromUpright(Vec2 line) { return line.y == 0 ? 90 : std::atan(double(line.x) / line.y) / degree; }

BattleDefine::Direction getDirectionByPointForMonster(Vec2 from, Vec2 to) {
    using namespace BattleDefine;
    Vec2 line = to - from;
    if (line == Vec2{}) return DIRECTION_NIL;
    double tilt = fromUpright(line);
    // Opposite lines have the same tilt, so the sign of a coordinate decides between them.
    if (std::abs(tilt) <= 0.5) return line.y > 0 ? DIRECTION_UP : DIRECTION_DOWN;
    if (std::abs(tilt) >= 89.5) return line.x > 0 ? DIRECTION_RIGHT : DIRECTION_LEFT;
    // A positive tilt means that x and y have the same sign: (-1, -1) gives 45 and left-down.
    if (tilt > 0) return line.x > 0 ? DIRECTION_RIGHT_UP : DIRECTION_LEFT_DOWN;
    return line.x > 0 ? DIRECTION_RIGHT_DOWN : DIRECTION_LEFT_UP;
}

bool getIsXisNear(Vec2 a, Vec2 b) {
    double tilt = std::abs(fromUpright(b - a));
    return a == b || tilt <= 22.5 || tilt >= 67.5;
}

bool isInCircle(Vec2 a, Vec2 b, float radiusA, float radiusB) {
    // Compares squares, which saves the root. Circles that just touch don't overlap.
    return distanceWithNoSqrt(a, b) < (radiusA + radiusB) * (radiusA + radiusB);
}

bool isInRectangle(Vec2 a, Vec2 b, Vec2 p, float width, float radius) {
    Vec2 from = p - (a + b) / 2, line = b - a;
    float length = line.length();
    Vec2 along = length > 0 ? line / length : Vec2{1, 0};
    // How far p lies outside the strip, lengthwise and sideways; 0 within. For a strip from (0, 0)
    // to (10, 0) of width 4, the point (12, 3) is 2 and 1 outside. The squares add up to 5, so a
    // radius of 3 touches it and a radius of 2 doesn't.
    float beyondEnd = std::max(std::abs(from.x * along.x + from.y * along.y) - length / 2, 0.0f);
    float beyondSide = std::max(std::abs(from.y * along.x - from.x * along.y) - width / 2, 0.0f);
    return beyondEnd * beyondEnd + beyondSide * beyondSide <= radius * radius;
}

bool isInSector(Vec2 center, Vec2 dirPoint, Vec2 target, float radius, float angle, float targetRadius) {
    if (target == center) return true;
    Vec2 there = target - center, ahead = dirPoint - center;
    double lengths = double(there.length()) * ahead.length();
    if (there.length() > radius + targetRadius) return false;
    double cosine = lengths > 0.000005 ? (double(there.x) * ahead.x + double(there.y) * ahead.y) / lengths : 0;
    // Rounding the cosine widens or narrows the edge a little: with an angle of 90, a target 45.1
    // degrees off has 0.706, which becomes 0.71 or 44.8 degrees, and is inside. The target's
    // radius counts for the distance only.
    return std::acos(std::clamp(std::round(cosine * 100) / 100, -1.0, 1.0)) / degree <= angle / 2;
}

Vec2 getDistantPoint2(Vec2 from, Vec2 to, float dist) {
    float length = distance(from, to);
    return length > 0 ? from + (to - from) * (dist / length) : from;
}

double mod(double n, double divisor) {
    // fmod gives the sign of n, so the divisor is added where the signs differ.
    double rest = std::fmod(n, divisor);
    return rest != 0 && (rest < 0) != (divisor < 0) ? rest + divisor : rest;
}

double round(double n, int digits) { return std::floor(n * std::pow(10, digits) + 0.5) * std::pow(0.1, digits); }

double getFloorDecimal(double n, int digits) {
    if (digits <= 0) return n;
    double unit = std::pow(10, -digits), cut = mod(n, unit);
    // Binary fractions may leave a rest just above 0 or just below a whole unit. The first is
    // dropped, the second is filled up, and both end at n.
    return n - cut + (cut >= unit / 10 ? unit : 0);
}

std::vector<int> RandFetch(int count, int n) {
    std::vector<int> numbers(std::size_t(std::max(n, 0)));
    std::iota(numbers.begin(), numbers.end(), 1);
    return RandFetch(count, numbers);
}

}

namespace CosSinUtil {

static std::array<double, 360> eachDegree(double (*of)(double)) {
    std::array<double, 360> values;
    for (std::size_t i = 0; i < values.size(); ++i) values[i] = of(double(i) * degree);
    return values;
}
const std::array<double, 360> COS_VALUE = eachDegree([](double angle) { return std::cos(angle); });
const std::array<double, 360> SIN_VALUE = eachDegree([](double angle) { return std::sin(angle); });

static std::size_t whole(double degrees) {
    // Wraps into 0 to 359: 359.6 becomes 360 and then 0, and -1 becomes 359. Infinity and NaN
    // can't be an index, so they give 0.
    return std::isfinite(degrees) ? std::size_t(Math::mod(std::floor(degrees + 0.5), 360)) : 0;
}
double cos(double degrees) { return COS_VALUE[whole(degrees)]; }
double sin(double degrees) { return SIN_VALUE[whole(degrees)]; }

}

#include "content/drawings/Curves.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace content::drawings {

constexpr int steps = 14;  // points from one knot to the next
constexpr float pi = std::numbers::pi_v<float>;

static float lengthOf(Vec2 way) { return std::hypot(way.x, way.y); }
static Vec2 unit(Vec2 way) { return way * (1 / std::max(lengthOf(way), 1e-4f)); }

// A curve handle is a third as long as the way to the next knot. Otherwise, unevenly spaced knots would make loops.
static std::vector<Knot> through(const std::vector<Knot>& knots, bool closed) {
    const int count = int(knots.size());
    auto knot = [&](int i) { return knots[std::size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    auto heading = [&](int i) { return unit(unit(knot(i + 1).at - knot(i).at) + unit(knot(i).at - knot(i - 1).at)); };
    auto isSharp = [&](int i) { return knot(i).corner || (!closed && (i == 0 || i == count - 1)); };
    std::vector<Knot> fine;
    for (int i = 0; i < count - !closed; ++i) {
        const Knot from = knot(i), to = knot(i + 1);
        const float reach = lengthOf(to.at - from.at) / 3;
        Vec2 first = from.at + heading(i) * reach, second = to.at - heading(i + 1) * reach;
        if (isSharp(i) && isSharp(i + 1)) {
            first = from.at;
            second = to.at;
        } else if (isSharp(i)) first = (from.at + second) * 0.5f;
        else if (isSharp(i + 1)) second = (first + to.at) * 0.5f;
        for (int step = 0; step < steps; ++step) {
            const float t = float(step) / steps, s = 1 - t;
            const Vec2 at =
                from.at * (s * s * s) + first * (3 * s * s * t) + second * (3 * s * t * t) + to.at * (t * t * t);
            const float swell = to.width > from.width ? 1 - std::pow(s, 1.6f) : std::pow(t, 1.6f);
            fine.push_back({at, from.width + (to.width - from.width) * swell});
        }
    }
    if (!closed) fine.push_back(knots.back());
    return fine;
}

Outline around(const std::vector<Knot>& knots) {
    Outline outline;
    for (const Knot& knot : through(knots, true)) outline.push_back(knot.at);
    return outline;
}

Outline along(const std::vector<Knot>& knots) {
    const std::vector<Knot> middle = through(knots, false);
    Outline outline(2 * middle.size());
    for (std::size_t i = 0; i < middle.size(); ++i) {
        const Vec2 way = unit(middle[std::min(i + 1, middle.size() - 1)].at - middle[i ? i - 1 : 0].at);
        const Vec2 aside = Vec2{-way.y, way.x} * (middle[i].width / 2);
        outline[i] = middle[i].at + aside;
        outline[outline.size() - 1 - i] = middle[i].at - aside;
    }
    return outline;
}

Outline puffy(const std::vector<Knot>& knots) {
    Outline outline;
    for (std::size_t i = 0; i < knots.size(); ++i) {
        const Vec2 from = knots[i].at, half = (knots[(i + 1) % knots.size()].at - from) * 0.5f;
        const Vec2 out = Vec2{half.y, -half.x} * (knots[i].corner ? 0.f : 0.66f);  // corner: no bulge after it
        for (int step = 0; step < 2 * steps; ++step) {
            const float angle = pi * float(step) / (2 * steps);
            outline.push_back(from + half * (1 - std::cos(angle)) + out * std::pow(std::sin(angle), 1.3f));
        }
    }
    return outline;
}

Outline oval(Vec2 centre, Vec2 radii) {
    Outline outline;
    for (int step = 0; step < 6 * steps; ++step) {
        const float angle = pi * float(step) / (3 * steps);
        outline.push_back(centre + Vec2{radii.x * std::cos(angle), radii.y * std::sin(angle)});
    }
    return outline;
}

}

/*
 * Adds the light of one layer to the screen's buffer, which must already hold width times height
 * values. shine() works out how far the layer's own time has run and sets up a Plane and a Pattern
 * for it. For each sample, the Plane tells which of its points lies there, and the Pattern how
 * bright that point is.
 */
#include "content/effects/Light.h"

#include "content/effects/Patterns.h"

namespace content::effects {

using figures::degree;
using figures::Direction;
using figures::Turn;
using figures::turned;

namespace {

// The layer's plane. find() gives the plane's point at a place of the picture.
class Plane {
public:
    Plane(const Layer& layer, float t, Direction direction, bool turning) {
        const Turn heading = turned({0, 0, turning ? float(direction) * 45 : 0});
        origin_ = seen(heading * Vec3{layer.aside.at(t), layer.ahead.at(t), layer.height.at(t)});
        if (layer.upright.at(0) > 0) {  // `roll` turns an upright pattern about the line of sight
            const float roll = layer.roll.at(t) * degree;
            u_ = {std::cos(roll), std::sin(roll)};
            v_ = {std::sin(roll), -std::cos(roll)};
        } else {
            const Turn turn = heading * turned({layer.lean.at(t), layer.roll.at(t), 0});
            u_ = seen(turn.x);
            v_ = seen(turn.y);
        }
        if (layer.flying.at(0) > 0) {  // upright, with its y axis along the visible flight path
            const Vec2 way = seen(heading.y);
            const float length = std::sqrt(way.x * way.x + way.y * way.y);
            v_ = way * (1 / length);
            // Needs v_ at length 1, so it comes before v_ is scaled. Flight straight away from the
            // viewer has length 0.5, which mix() softens to 0.875.
            u_ = {-v_.y, v_.x};
            v_ = v_ * figures::mix(0.75f, 1.f, length);
        }
        inverse_ = 1 / (u_.x * v_.y - u_.y * v_.x);
    }

    // Solves p = origin_ + a * u_ + b * v_ for a and b, so the axes must not be parallel.
    Vec2 find(Vec2 p) const {
        p = p - origin_;
        return {(p.x * v_.y - p.y * v_.x) * inverse_, (u_.x * p.y - u_.y * p.x) * inverse_};
    }

private:
    // Seen from 30 degrees above the ground: 10 units along y become 5 in the picture, 10 of
    // height about 8.7.
    static Vec2 seen(Vec3 p) { return {p.x, -(p.z * std::cos(30 * degree) + p.y * 0.5f)}; }

    Vec2 u_, v_, origin_;  // the plane's axes and middle in the picture, where y points down
    float inverse_;
};

}

void shine(const Layer& layer, float share, Direction direction, bool turning, Screen& screen) {
    const float begin = layer.from.at(0, 0), end = layer.until.at(0, 1);
    if (share < begin - 0.001f || share > end + 0.001f) return;
    // From 0.2 until 0.6, share 0.3 gives t 0.25. A layer that begins and ends at once keeps t at
    // 0.
    const float t = end > begin ? (share - begin) / (end - begin) : 0, power = layer.power.at(t, 1);
    const Plane plane(layer, t, direction, turning);
    const Pattern pattern(layer, t, share);
    const Vec2 middle{float(screen.width) / 2, float(screen.height) / 2};
    for (int row = 0; row < screen.height; ++row) {
        for (int column = 0; column < screen.width; ++column) {
            float sum = 0;
            for (int k = 0; k < 4; ++k) {
                const Vec2 fine{float(column) + 0.25f + 0.5f * float(k & 1), float(row) + 0.25f + 0.5f * float(k >> 1)};
                // With shrink 2, a sample 10 from the middle looks 20 away from it, so the light
                // appears half as large.
                const Vec2 p = plane.find((fine - middle) * screen.shrink + middle - screen.foot);
                sum += pattern(p.x, p.y);
            }
            screen.light[std::size_t(row * screen.width + column)] += sum * 0.25f * power;
        }
    }
}

}

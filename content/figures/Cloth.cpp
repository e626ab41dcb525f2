/*
 * Simulates hanging parts as grids of points. hangCloths() makes the grids in their shape at rest,
 * and moveCloths() then moves them one step for a given pose, so it has to be called again for
 * each further step. Speed isn't stored: it is the difference between `points` and `before`, so a
 * correction to a point also changes its speed in the next step. `rest` keeps the previous step's
 * resting shape, which shows how far the body has moved. A cloth points to its part, so the figure
 * must outlive it and its parts must stay where they are.
 */
#include "content/figures/Cloth.h"

namespace content::figures {

// A closed cloth divides by all its columns, because the last one is followed by the first: 12
// columns stand 30 degrees apart. An open one divides by one less, so that its edges lie exactly
// on `from` and `to`.
static Vec3 restPoint(const Cloth& cloth, const Place& root, int row, int column) {
    const Part& part = *cloth.part;
    const float down = float(row) / float(cloth.rows - 1);
    const float across = float(column) / float(cloth.closed ? cloth.columns : cloth.columns - 1);
    const float middle = (part.from + part.to) * 0.5f;
    // Draws the columns together towards the lower end. With `point` 1 and an arc from -60 to 60,
    // the edge is at 60 in the top row, at 45 halfway down and at 0 in the last row.
    float angle = middle + (mix(part.from, part.to, across) - middle) * (1 - part.point * down * down);
    angle *= degree;
    const float wide = 1 + (part.flare - 1) * down;
    const Vec3 out{std::sin(angle) * part.size.x * wide, std::cos(angle) * part.size.y * wide, -part.drop * down};
    return root(part.spots[0].at + out);
}

static std::vector<Vec3> restPoints(const Cloth& cloth, const Place& root) {
    std::vector<Vec3> points;
    for (int row = 0; row < cloth.rows; ++row) {
        for (int i = 0; i < cloth.columns; ++i) points.push_back(restPoint(cloth, root, row, i));
    }
    return points;
}

std::vector<Cloth> hangCloths(const Figure& figure, const Action& action, const Pose& pose) {
    std::vector<Cloth> cloths;
    for (const Part& part : figure.parts) {
        if (part.kind != Part::hang || !isFor(part.only, action)) continue;
        const float arc = part.to - part.from;
        Cloth cloth{.part = &part, .closed = arc >= 359};
        // An open arc of 90 degrees gets 90 / 30 + 2 = 5 columns. The lower limits here and for
        // the rows keep restPoint() from dividing by zero.
        cloth.columns = cloth.closed ? 12 : std::clamp(int(arc / 30) + 2, 2, 9);
        cloth.rows = std::clamp(int(part.drop / 7) + 2, 3, 8);
        // With `before` equal to `points` the cloth starts without speed.
        cloth.before = cloth.rest = cloth.points = restPoints(cloth, pose[std::size_t(part.spots[0].bone)]);
        cloths.push_back(std::move(cloth));
    }
    return cloths;
}

namespace {

// A part of the body that cloth can't enter: a line from `start`, as thick as the two radii at its ends.
struct Capsule {
    // `way` isn't of unit length: a share t from 0 to 1 covers the line from `start` to its other
    // end.
    Vec3 start, way;
    float startRadius, endRadius, squared;  // squared: the way's length
    int bone;
    float radiusAt(float t) const { return mix(startRadius, endRadius, t); }
};

std::vector<Capsule> solidsOf(const Figure& figure, const Action& action, const Pose& pose) {
    std::vector<Capsule> solids;
    for (const auto& [a, b, only] : figure.solids) {
        if (!isFor(only, action)) continue;
        const Vec3 start = pose[std::size_t(a.bone)](a.at), way = pose[std::size_t(b.bone)](b.at) - start;
        // The minimum keeps the divisor above zero for a solid whose two ends are in one place.
        solids.push_back({start, way, a.radius, b.radius, std::max(way.dot(way), 0.01f), a.bone});
    }
    return solids;
}

// Moves a point from the nearest place on the line straight out to the surface: 4 away at a radius
// of 5, it moves by 4 * (5 / 4 - 1) = 1. A point almost on the line has no direction to go and
// stays.
void pushAway(Vec3& p, const Capsule& solid) {
    const float t = std::clamp((p - solid.start).dot(solid.way) / solid.squared, 0.f, 1.f);
    const Vec3 away = p - (solid.start + solid.way * t);
    const float radius = solid.radiusAt(t), squared = away.dot(away);
    if (squared < radius * radius && squared > 1e-4f) p += away * (radius / std::sqrt(squared) - 1);
}

// Keeps a leg inside the skirt: moves a point of the cloth outwards until no part of the leg is beyond it.
// `apart`: additional distance, for cloth over cloth.
void pushOutwards(Vec3& p, Vec3 out, const Capsule& solid, float apart) {
    // Finds where the line through `p` along `out` passes nearest to the solid's line: at the
    // share `t` of the solid, `run` away from `p`. `out` must have unit length. If the two are
    // nearly parallel, `room` is close to 0 and the solid's start is taken.
    const Vec3 from = p - solid.start;
    const float b = out.dot(solid.way), d = out.dot(from), e = solid.way.dot(from), room = solid.squared - b * b;
    const float t = std::clamp(room > 0.01f ? (e - b * d) / room : 0.f, 0.f, 1.f);
    const float run = t * b - d, radius = solid.radiusAt(t) + apart;
    const Vec3 gap = from + out * run - solid.way * t;
    // From the nearest place it is sqrt(left) to the far surface. With a radius of 5 and no gap, a
    // point 3 behind the line moves 3 + 5 = 8, and one 8 in front gets -3, which the clamp turns
    // into 0. If `left` isn't positive, the line misses the solid.
    const float left = radius * radius - gap.dot(gap);
    if (left > 0) p += out * std::clamp(run + std::sqrt(left), 0.f, 40.f);
}

// One step of a simulation.
class ClothStep {
public:
    ClothStep(Cloth& cloth, const Figure& figure, const Pose& pose, const std::vector<Capsule>& solids)
        : cloth_(cloth), figure_(figure), solids_(solids), bone_(cloth.part->spots[0].bone),
          root_(pose[std::size_t(bone_)]), rest_(restPoints(cloth, root_)) {}

    // Correcting one distance disturbs others, hence two rounds. Rows go downwards, each hung on
    // the row above, and keepOutside() comes last for a point, so nothing later in that round
    // pulls it back into the body.
    void run(float speed) {
        fall(speed);
        for (int round = 0; round < 2; ++round) {
            for (int row = 1; row < cloth_.rows; ++row) {
                // A closed cloth also joins its last column to the first; an open one leaves that
                // pair out.
                for (int i = 0; i + !cloth_.closed < cloth_.columns; ++i)
                    hold(row * cloth_.columns + i, row * cloth_.columns + (i + 1) % cloth_.columns, 0.6f, false);
                for (int i = 0; i < cloth_.columns; ++i) {
                    const int here = row * cloth_.columns + i;
                    hold(here - cloth_.columns, here, 0.9f, true);
                    keepOutside(std::size_t(here));
                }
            }
        }
        // Must come last: fall() compares both shapes at rest.
        cloth_.rest = std::move(rest_);
    }

private:
    void fall(float bodySpeed) {
        constexpr float gravity = 0.22f, air = 0.10f, secondsPerStep = 1 / 60.f, fastest = 5;
        // share of the body's movement that the cloth follows at once; without it, hair flies like a whip
        constexpr float calm = 0.5f;
        for (std::size_t i = 0; i < cloth_.points.size(); ++i) {
            Vec3 &point = cloth_.points[i], &before = cloth_.before[i];
            if (i < std::size_t(cloth_.columns)) {
                point = rest_[i];
                continue;
            }
            // Moving `point` and `before` alike carries the cloth along without giving it speed.
            const Vec3 carried = (rest_[i] - cloth_.rest[i]) * calm;
            point += carried;
            before += carried;
            Vec3 speed = point - before;
            before = point;
            // Air takes the speed a tenth of the way to that of the wind, which blows backwards: a
            // body speed of 60 is 1 per step.
            speed += (Vec3{0, -bodySpeed * secondsPerStep, 0} - speed) * air;
            if (const float length = speed.length(); length > fastest) speed = speed * (fastest / length);
            speed.z -= gravity;
            point += speed;
            point += (rest_[i] - point) * cloth_.part->stiff;
        }
    }

    // Limits the distance of two neighbours: at most that at rest, at least the share `least` of it.
    void hold(int one, int other, float least, bool isFirstFixed) {
        Vec3 &a = cloth_.points[std::size_t(one)], &b = cloth_.points[std::size_t(other)];
        const Vec3 way = b - a;
        const float now = way.length(), full = (rest_[std::size_t(other)] - rest_[std::size_t(one)]).length();
        // At a distance of 10 at rest and a `least` of 0.6, a distance of 12 becomes 10 and one of
        // 4 becomes 6; anything between stays.
        const float wanted = std::clamp(now, full * least, full);
        if (now < 1e-4f || wanted == now) return;
        const Vec3 fix = way * ((now - wanted) / now);
        if (isFirstFixed) {
            b -= fix;
        } else {
            a += fix * 0.5f;
            b -= fix * 0.5f;
        }
    }

    void keepOutside(std::size_t i) {
        Vec3& point = cloth_.points[i];
        // The direction from the bone to the point's place at rest, without its share along the
        // bone's z axis. It comes from the rest shape, so it stays right even when the point has
        // slipped to the wrong side of a leg.
        Vec3 out = rest_[i] - root_.at;
        out = (out - root_.turn.z * out.dot(root_.turn.z)).unit(root_.turn.y);
        for (const Capsule& solid : solids_) {
            // Solids on a child of the cloth's own bone belong inside it, as legs in a skirt. From
            // others the cloth may give way to any side.
            const bool isInside = figure_.bones[std::size_t(solid.bone)].parent == bone_;
            if (isInside) pushOutwards(point, out, solid, cloth_.part->lift * 0.2f);
            else pushAway(point, solid);
        }
        point.z = std::max(point.z, 0.6f);
    }

    Cloth& cloth_;
    const Figure& figure_;
    const std::vector<Capsule>& solids_;
    const int bone_;
    const Place& root_;
    std::vector<Vec3> rest_;
};

}

// The solids are calculated once for all cloths. Cloths don't push each other.
void moveCloths(const Figure& figure, std::vector<Cloth>& cloths, const Action& action, const Pose& pose) {
    const std::vector<Capsule> solids = solidsOf(figure, action, pose);
    for (Cloth& cloth : cloths) ClothStep(cloth, figure, pose, solids).run(action.speed);
}

}

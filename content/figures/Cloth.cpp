#include "content/figures/Cloth.h"

namespace content::figures {

static Vec3 restPoint(const Cloth& c, const Place& root, int row, int column) {
    const Part& p = *c.part;
    float t = float(row) / float(c.rows - 1);
    float across = float(column) / float(c.closed ? c.columns : c.columns - 1);
    float middle = (p.from + p.to) * 0.5f;
    float angle = middle + (mix(p.from, p.to, across) - middle) * (1 - p.point * t * t);
    angle *= 3.14159265f / 180;
    float wide = 1 + (p.flare - 1) * t;
    Vec3 out{std::sin(angle) * p.size.x * wide, std::cos(angle) * p.size.y * wide, -p.drop * t};
    return root(p.spots[0].at + out);
}

std::vector<Cloth> hangCloths(const Figure& figure, const Action& action, const Pose& pose) {
    std::vector<Cloth> all;
    for (auto& part : figure.parts) {
        if (part.kind != Part::hang || !isFor(part.only, action)) continue;
        Cloth c;
        c.part = &part;
        float arc = part.to - part.from;
        c.closed = arc >= 359;
        c.columns = c.closed ? 12 : std::clamp(int(arc / 30) + 2, 2, 9);
        c.rows = std::clamp(int(part.drop / 7) + 2, 3, 8);
        for (int r = 0; r < c.rows; ++r)
            for (int i = 0; i < c.columns; ++i) c.points.push_back(restPoint(c, pose[part.spots[0].bone], r, i));
        c.before = c.rest = c.points;
        all.push_back(std::move(c));
    }
    return all;
}

struct Capsule {
    Vec3 a, way;
    float ra, rb, squared;
    int bone;
};

static void pushAway(Vec3& p, const Capsule& s) {
    float t = std::clamp((p - s.a).dot(s.way) / s.squared, 0.f, 1.f);
    Vec3 away = p - (s.a + s.way * t);
    float radius = mix(s.ra, s.rb, t), far = away.dot(away);
    if (far < radius * radius && far > 1e-4f) p += away * (radius / std::sqrt(far) - 1);
}

// Keeps a leg inside the skirt: moves a point of the cloth outwards until no part of the leg is beyond it.
// `apart`: additional distance, for cloth over cloth.
static void pushOutwards(Vec3& p, Vec3 out, const Capsule& s, float apart) {
    Vec3 from = p - s.a;
    float b = out.dot(s.way), d = out.dot(from), e = s.way.dot(from), room = s.squared - b * b;
    float t = std::clamp(room > 0.01f ? (e - b * d) / room : 0.f, 0.f, 1.f);
    float run = t * b - d, radius = mix(s.ra, s.rb, t) + apart;
    Vec3 gap = from + out * run - s.way * t;
    float left = radius * radius - gap.dot(gap);
    if (left > 0) p += out * std::clamp(run + std::sqrt(left), 0.f, 40.f);
}

void moveCloths(const Figure& figure, std::vector<Cloth>& cloths, const Action& action, const Pose& pose) {
    std::vector<Capsule> solids;
    for (auto& [a, b, only] : figure.solids) {
        if (!isFor(only, action)) continue;
        Vec3 from = pose[a.bone](a.at), way = pose[b.bone](b.at) - from;
        solids.push_back({from, way, a.radius, b.radius, std::max(way.dot(way), 0.01f), a.bone});
    }
    constexpr float gravity = 0.22f, air = 0.10f, secondsPerStep = 1 / 60.f;
    // share of the body's movement that the cloth follows at once; without it, hair flies like a whip
    constexpr float calm = 0.5f;
    for (auto& c : cloths) {
        const Place& root = pose[c.part->spots[0].bone];
        std::vector<Vec3> rest(c.points.size());
        for (int r = 0; r < c.rows; ++r)
            for (int i = 0; i < c.columns; ++i) rest[r * c.columns + i] = restPoint(c, root, r, i);
        for (std::size_t i = 0; i < c.points.size(); ++i) {
            if (i < std::size_t(c.columns)) {
                c.points[i] = rest[i];
                continue;
            }
            Vec3 carried = (rest[i] - c.rest[i]) * calm;
            c.points[i] += carried, c.before[i] += carried;
            Vec3 speed = c.points[i] - c.before[i];
            c.before[i] = c.points[i];
            speed += (Vec3{0, -action.speed * secondsPerStep, 0} - speed) * air;
            if (float fast = speed.length(); fast > 5) speed = speed * (5 / fast);  // limits the wildest swings
            speed.z -= gravity;
            c.points[i] += speed;
            c.points[i] += (rest[i] - c.points[i]) * c.part->stiff;
        }
        auto isInside = [&](const Capsule& s) {
            return figure.bones[std::size_t(s.bone)].parent == c.part->spots[0].bone;
        };
        auto hold = [&](int one, int other, float min, bool firstFixed) {
            Vec3 way = c.points[other] - c.points[one];
            float now = way.length(), full = (rest[other] - rest[one]).length();
            float wanted = std::clamp(now, full * min, full);
            if (now < 1e-4f || wanted == now) return;
            Vec3 fix = way * ((now - wanted) / now);
            if (firstFixed) c.points[other] -= fix;
            else c.points[one] += fix * 0.5f, c.points[other] -= fix * 0.5f;
        };
        for (int round = 0; round < 2; ++round) {
            for (int r = 1; r < c.rows; ++r) {
                for (int i = 0; i + !c.closed < c.columns; ++i)
                    hold(r * c.columns + i, r * c.columns + (i + 1) % c.columns, 0.6f, false);
                for (int i = 0; i < c.columns; ++i) {
                    int here = r * c.columns + i;
                    hold(here - c.columns, here, 0.9f, true);
                    Vec3& p = c.points[std::size_t(here)];
                    Vec3 out = rest[std::size_t(here)] - root.at;
                    out = (out - root.turn.z * out.dot(root.turn.z)).unit(root.turn.y);
                    for (auto& s : solids)
                        if (isInside(s)) pushOutwards(p, out, s, c.part->lift * 0.2f);
                        else pushAway(p, s);
                    p.z = std::max(p.z, 0.6f);
                }
            }
        }
        c.rest = std::move(rest);
    }
}

}

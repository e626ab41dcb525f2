#include "content/figures/Mesh.h"

namespace content::figures {

namespace {

constexpr float tau = 6.2831853f;

float noise(int seed) {  // -1..1
    unsigned h = unsigned(seed) * 2654435761u;
    h ^= h >> 15, h *= 2246822519u, h ^= h >> 13;
    return float(h & 0xffff) / 32767.5f - 1;
}

struct Builder {
    const Figure& figure;
    const Pose& pose;
    Mesh& mesh;

    // Joins rows x columns corners, from `first` on, to a net.
    void net(int first, int rows, int columns, bool closed) {
        for (int r = 0; r + 1 < rows; ++r)
            for (int i = 0; i + !closed < columns; ++i) {
                int a = first + r * columns + i, b = first + r * columns + (i + 1) % columns;
                mesh.faces.push_back({a, b, a + columns});
                mesh.faces.push_back({b, b + columns, a + columns});
            }
    }

    void ball(const Part& part) {
        auto& paint = figure.paints[part.paint];
        bool rough = paint.rough > 0;
        int rows = rough ? 6 : 11, columns = rough ? 7 : 14, first = int(mesh.corners.size());
        Place place = pose[part.spots[0].bone];
        Turn turn = place.turn * turned(part.turn);
        Vec3 centre = place(part.spots[0].at);
        int seed = int(part.spots[0].at.x * 31 + part.spots[0].at.z * 17 + part.size.x * 7) * 97;
        for (int r = 0; r < rows; ++r)
            for (int i = 0; i < columns; ++i) {
                float up = tau / 2 * float(r) / float(rows - 1),
                      round = tau * (float(i) + (rough ? 0.5f * float(r & 1) : 0)) / float(columns);
                Vec3 d{std::sin(up) * std::cos(round), std::sin(up) * std::sin(round), std::cos(up)};
                Vec3 at = onBall(part, d);
                if (rough) at = at * (1 + paint.rough * noise(seed + (r == 0 || r == rows - 1 ? 0 : i) * 13 + r * 101));
                Vec3 normal{d.x / part.size.x, d.y / part.size.y, d.z / part.size.z};
                mesh.corners.push_back({centre + turn * at, (turn * normal).unit(),
                                        mix(paint.from, paint.to, float(r) / float(rows - 1))});
            }
        net(first, rows, columns, true);
    }

    void mark(const Part& part) {
        int first = int(mesh.corners.size());
        mesh.marks.push_back({&part, pose[part.spots[0].bone], first});
        mesh.corners.resize(mesh.corners.size() + markCorners);
        layMark(figure, mesh.marks.back(), 0, &mesh.corners[std::size_t(first)]);
        for (int i = 0, last = markCorners - 1; i < last; ++i)
            mesh.faces.push_back({first + i, first + (i + 1) % last, first + last});
    }

    void tube(const Part& part) {
        auto& paint = figure.paints[part.paint];
        bool rough = paint.rough > 0;
        struct Ring {
            Vec3 at;
            float radius;
        };
        std::vector<Ring> ends, rings;
        for (auto& s : part.spots) ends.push_back({pose[s.bone](s.at), s.radius});
        int last = int(ends.size()) - 1, pieces = rough ? 1 : last > 1 ? 3 : 2;
        auto end = [&](int i) -> Vec3 { return ends[std::size_t(std::clamp(i, 0, last))].at; };
        Vec3 start = (ends[1].at - ends[0].at).unit(), finish = (ends[last].at - ends[last - 1].at).unit();
        auto cap = [&](Ring e, Vec3 way, bool first) {  // rounds off an end
            if (e.radius < 0.3f) return;
            for (float a : {first ? 0.f : 0.6f, first ? 0.6f : 0.f})
                rings.push_back(
                    {e.at + way * (e.radius * part.flat * std::sqrt(1 - a * a)), e.radius * std::max(a, 0.01f)});
        };
        cap(ends[0], start * -1, true);
        for (int i = 0; i < last; ++i)
            for (int k = 0; k < pieces; ++k) {
                float t = float(k) / float(pieces);
                rings.push_back(
                    {curve(end(i - 1), end(i), end(i + 1), end(i + 2), t), mix(ends[i].radius, ends[i + 1].radius, t)});
            }
        rings.push_back(ends[last]);
        cap(ends[last], finish, false);

        float widest = 0;
        for (auto& s : part.spots) widest = std::max(widest, s.radius);
        int columns = rough        ? 6
                      : widest > 9 ? 16
                      : widest > 2 ? 10
                                   : 7,
            first = int(mesh.corners.size()), count = int(rings.size());
        auto& turn = pose[part.spots[0].bone].turn;
        Vec3 side = start.cross(turn * part.face);
        if (side.length() < 0.3f * part.face.length()) side = start.cross(turn.z);
        if (side.length() < 0.3f) side = turn.x;
        for (int r = 0; r < count; ++r) {
            Vec3 along = (rings[std::min(r + 1, count - 1)].at - rings[std::max(r - 1, 0)].at).unit();
            side = (side - along * side.dot(along)).unit(turn.x);  // follows the bends without twisting
            Vec3 thick = side.cross(along);
            float grow = 0;
            if (r > 0 && r + 1 < count) {
                float run = (rings[r + 1].at - rings[r - 1].at).length();
                grow = run > 0.01f ? std::clamp((rings[r + 1].radius - rings[r - 1].radius) / run, -3.f, 3.f) : 0;
            } else grow = r ? -3 : 3;
            for (int i = 0; i < columns; ++i) {
                float a = tau * float(i) / float(columns);
                float shift =
                    rough ? 1 + paint.rough * noise(r * 31 + i * 7 + int(part.spots[0].at.x * 13 + rings[0].radius))
                          : 1;
                Vec3 out = side * std::cos(a) + thick * (std::sin(a) * part.flat);
                Vec3 normal = (side * (std::cos(a) * part.flat) + thick * std::sin(a)).unit() - along * grow;
                mesh.corners.push_back({rings[r].at + out * (rings[r].radius * shift), normal.unit(),
                                        mix(paint.from, paint.to, float(r) / float(count - 1))});
            }
        }
        net(first, count, columns, true);
    }

    void hang(Cloth& c) {
        auto& part = *c.part;
        auto& paint = figure.paints[part.paint];
        constexpr int finer = 3, finerDown = 2;
        int rows = (c.rows - 1) * finerDown + 1, columns = c.closed ? c.columns * finer : (c.columns - 1) * finer + 1;
        int first = int(mesh.corners.size());
        auto column = [&](int i) { return c.closed ? (i + c.columns) % c.columns : std::clamp(i, 0, c.columns - 1); };
        std::vector<Vec3> fine(std::size_t(c.rows * columns));
        for (int r = 0; r < c.rows; ++r)
            for (int i = 0; i < columns; ++i) {
                int k = i / finer;
                fine[r * columns + i] = curve(c.at(r, column(k - 1)), c.at(r, column(k)), c.at(r, column(k + 1)),
                                              c.at(r, column(k + 2)), float(i % finer) / finer);
            }
        auto row = [&](int r, int i) { return fine[std::clamp(r, 0, c.rows - 1) * columns + i]; };
        std::vector<Vec3> points(std::size_t(rows * columns));
        for (int r = 0; r < rows; ++r)
            for (int i = 0; i < columns; ++i) {
                int k = r / finerDown;
                points[r * columns + i] =
                    curve(row(k - 1, i), row(k, i), row(k + 1, i), row(k + 2, i), float(r % finerDown) / finerDown);
            }
        for (int r = 0; r < rows; ++r)
            for (int i = 0; i < columns; ++i) {
                int left = c.closed ? (i + columns - 1) % columns : std::max(i - 1, 0);
                int right = c.closed ? (i + 1) % columns : std::min(i + 1, columns - 1);
                Vec3 across = points[r * columns + right] - points[r * columns + left];
                Vec3 down = points[std::min(r + 1, rows - 1) * columns + i] - points[std::max(r - 1, 0) * columns + i];
                Vec3 normal = across.cross(down).unit({0, 1, 0});
                float t = float(r) / float(rows - 1), fold = 0;
                if (part.folds > 0) {  // folds change the shading, but not the outline
                    float a = tau * part.folds * float(i) / float(columns);
                    fold = std::cos(a) * part.depth * std::min(1.f, t * 2);
                    normal = (normal + across.unit() * fold).unit();
                }
                bool edge = !c.closed && (i == 0 || i == columns - 1);
                bool trim = part.trim >= 0 && (edge || (1 - t) * part.drop < part.trimWidth);
                auto& ink = figure.paints[trim ? part.trim : part.paint];
                mesh.corners.push_back(
                    {points[r * columns + i], normal, trim ? ink.from : mix(paint.from, paint.to, t)});
            }
        net(first, rows, columns, c.closed);
    }
};

}

void layMark(const Figure& figure, const Mesh::Mark& mark, float aside, Corner* corners) {
    auto& part = *mark.part;
    auto& paint = figure.paints[part.paint];
    auto& ball = figure.parts[std::size_t(part.liesOn)];
    Turn turn = mark.bone.turn * turned(ball.turn);
    constexpr int rim = markCorners - 1;  // the last corner is the middle
    float slant = part.size.z * tau / 360;
    for (int i = 0; i <= rim; ++i) {
        float a = tau * float(i) / rim;
        float u = i < rim ? std::cos(a) * part.size.x : 0, v = i < rim ? std::sin(a) * part.size.y : 0;
        float yaw = (part.from + aside + u * std::cos(slant) + v * std::sin(slant)) * tau / 360;
        float up = (part.to - u * std::sin(slant) + v * std::cos(slant)) * tau / 360;
        Vec3 d{std::sin(yaw) * std::cos(up), std::cos(yaw) * std::cos(up), std::sin(up)};
        Vec3 normal{d.x / ball.size.x, d.y / ball.size.y, d.z / ball.size.z};
        corners[i] = {mark.bone(ball.spots[0].at) + turn * (onBall(ball, d) * 1.02f), (turn * normal).unit(),
                      mix(paint.to, paint.from, (std::sin(a) + 1) * 0.5f)};
    }
}

void buildMesh(const Figure& figure, const Action& action, const Pose& pose, std::vector<Cloth>& cloths, Mesh& mesh) {
    mesh.corners.clear(), mesh.faces.clear(), mesh.pieces.clear(), mesh.marks.clear();
    Builder build{figure, pose, mesh};
    std::size_t cloth = 0;
    for (auto& part : figure.parts) {
        if (!isFor(part.only, action)) continue;
        mesh.pieces.push_back({part.paint, int(mesh.faces.size()), part.kind == Part::mark, part.front,
                               part.kind == Part::hang, part.lift});
        if (part.kind == Part::ball) build.ball(part);
        else if (part.kind == Part::tube) build.tube(part);
        else if (part.kind == Part::mark) build.mark(part);
        else build.hang(cloths[cloth++]);
    }
}

}

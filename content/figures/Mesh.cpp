/*
 * Turns a figure in one pose into coloured triangles. buildMesh() empties the mesh, then goes
 * through the parts in their order and has MeshBuilder append corners and faces for those that
 * belong to the action. Balls, tubes and cloth are laid out as rows of corners that net() joins,
 * while a mark is a fan that layMark() lays on a ball. Faces name corners by their index in the
 * whole mesh, so each shape notes the number of corners before it adds its own. Marks point to
 * their parts, so the figure must outlive them.
 */
#include "content/figures/Mesh.h"

namespace content::figures {

namespace {

float noise(int seed) {  // -1..1
    std::uint32_t hash = std::uint32_t(seed) * 2654435761u;
    hash ^= hash >> 15;
    hash *= 2246822519u;
    hash ^= hash >> 13;
    return float(hash & 0xffff) / 32767.5f - 1;
}

struct Ring {  // around a tube
    Vec3 at;
    float radius;
};

// The rings of a tube through these places, with rounded ends. `flat`: its thickness against its width
std::vector<Ring> ringsThrough(const std::vector<Ring>& places, int pieces, float flat) {
    std::vector<Ring> rings;
    const int last = int(places.size()) - 1;
    // Indices beyond either end stand for the end places, so that curve() has its four points in
    // the outer spans too.
    const auto place = [&](int i) { return places[std::size_t(std::clamp(i, 0, last))]; };
    // Closes an end with smaller rings, placed as on a circle: at width 0.6 a ring sits 0.8 of the
    // radius further out, times `flat`. The tip keeps a hundredth of the radius, and an end
    // thinner than 0.3 gets no cap.
    const auto round = [&](const Ring& end, Vec3 way, std::initializer_list<float> widths) {
        if (end.radius < 0.3f) return;
        for (float width : widths)
            rings.push_back({end.at + way * (end.radius * flat * std::sqrt(1 - width * width)),
                             end.radius * std::max(width, 0.01f)});
    };
    // The first cap runs from its tip inwards, the last one outwards, so that the rings follow
    // each other along the tube. Three places with 3 pieces and both caps give 2 + 6 + 1 + 2 = 11
    // rings.
    round(places[0], (place(1).at - place(0).at).unit() * -1, {0.f, 0.6f});
    for (int i = 0; i < last; ++i) {
        for (int k = 0; k < pieces; ++k) {
            const float t = float(k) / float(pieces);
            rings.push_back({curve(place(i - 1).at, place(i).at, place(i + 1).at, place(i + 2).at, t),
                             mix(place(i).radius, place(i + 1).radius, t)});
        }
    }
    rings.push_back(places.back());
    round(places.back(), (place(last).at - place(last - 1).at).unit(), {0.6f, 0.f});
    return rings;
}

// How fast a tube widens at a ring. Its ends are round: there it opens and closes at once.
float wideningAt(const std::vector<Ring>& rings, std::size_t i) {
    constexpr float steepest = 3;
    if (i == 0) return steepest;
    if (i + 1 == rings.size()) return -steepest;
    const Ring &before = rings[i - 1], &after = rings[i + 1];
    const float length = (after.at - before.at).length();
    // Change of radius per length between the two neighbours; tube() tilts its normals by it.
    // Neighbours that nearly coincide count as no change, which avoids a division by 0.
    return length > 0.01f ? std::clamp((after.radius - before.radius) / length, -steepest, steepest) : 0;
}

// Cloth with more rows and columns than the simulated one.
struct FineCloth {
    static constexpr int finerAcross = 3, finerDown = 2;
    int rows, columns;
    bool isClosed;
    std::vector<Vec3> points;

    // A closed cloth of 8 columns gets 24, since the gap between the last and the first is filled
    // too; an open one gets 22. Rows don't close: 5 become 9.
    explicit FineCloth(const Cloth& cloth)
        : rows((cloth.rows - 1) * finerDown + 1),
          columns(cloth.closed ? cloth.columns * finerAcross : (cloth.columns - 1) * finerAcross + 1),
          isClosed(cloth.closed) {
        const auto column = [&](int i) {
            // Past the edge a closed cloth goes on at its other side, while an open one repeats
            // its edge column.
            return cloth.closed ? (i + cloth.columns) % cloth.columns : std::clamp(i, 0, cloth.columns - 1);
        };
        // The second pass reads this by row * columns + i, so it has to be filled row by row with
        // the fine number of columns. `points` has the same order, which at() and net() rely on.
        std::vector<Vec3> wide;  // finer across only
        for (int row = 0; row < cloth.rows; ++row) {
            const auto at = [&](int i) { return cloth.at(row, column(i)); };
            for (int i = 0; i < columns; ++i) {
                const int k = i / finerAcross;
                wide.push_back(curve(at(k - 1), at(k), at(k + 1), at(k + 2), float(i % finerAcross) / finerAcross));
            }
        }
        for (int row = 0; row < rows; ++row) {
            const int k = row / finerDown;
            for (int i = 0; i < columns; ++i) {
                const auto at = [&](int j) {
                    return wide[std::size_t(std::clamp(j, 0, cloth.rows - 1) * columns + i)];
                };
                points.push_back(curve(at(k - 1), at(k), at(k + 1), at(k + 2), float(row % finerDown) / finerDown));
            }
        }
    }

    Vec3 at(int row, int column) const { return points[std::size_t(row * columns + column)]; }
    bool isEdge(int column) const { return !isClosed && (column == 0 || column == columns - 1); }
    // From the left neighbour to the right one; at an open edge the column itself stands in for
    // the missing one. The length varies with that, but hang() uses just the direction.
    Vec3 across(int row, int column) const {
        const int left = isClosed ? (column + columns - 1) % columns : std::max(column - 1, 0);
        const int right = isClosed ? (column + 1) % columns : std::min(column + 1, columns - 1);
        return at(row, right) - at(row, left);
    }
    Vec3 down(int row, int column) const {
        return at(std::min(row + 1, rows - 1), column) - at(std::max(row - 1, 0), column);
    }
};

class MeshBuilder {
public:
    MeshBuilder(const Figure& figure, const Pose& pose, Mesh& mesh) : figure_(figure), pose_(pose), mesh_(mesh) {}

    void ball(const Part& part) {
        const Paint& paint = paintOf(part);
        const bool isRough = paint.rough > 0;
        const int rows = isRough ? 6 : 11, columns = isRough ? 7 : 14, first = int(mesh_.corners.size());
        const Spot& spot = part.spots[0];
        const Place& place = placeOf(spot);
        const Turn turn = place.turn * turned(part.turn);
        const Vec3 centre = place(spot.at);
        // Taken from the part's own numbers and not from the pose, so that the shape stays the
        // same while the figure moves.
        const int seed = int(spot.at.x * 31 + spot.at.z * 17 + part.size.x * 7) * 97;  // each stone its own shape
        for (int row = 0; row < rows; ++row) {
            const float down = float(row) / float(rows - 1), up = pi * float(row) / float(rows - 1);
            const bool isPole = row == 0 || row == rows - 1;
            for (int i = 0; i < columns; ++i) {
                const float round = fullTurn * (float(i) + (isRough ? 0.5f * float(row & 1) : 0)) / float(columns);
                const Vec3 way{std::sin(up) * std::cos(round), std::sin(up) * std::sin(round), std::cos(up)};
                Vec3 at = onBall(part, way);
                // The corners of a pole row lie at one place and must share one noise value, or
                // the stone would be torn open there.
                if (isRough) at = at * (1 + paint.rough * noise(seed + (isPole ? 0 : i) * 13 + row * 101));
                // A squashed ball faces more towards its short axes, hence the division: with
                // sizes 2, 1, 1 the direction (0.71, 0.71, 0) becomes (0.35, 0.71, 0) before it is
                // made a unit.
                const Vec3 normal{way.x / part.size.x, way.y / part.size.y, way.z / part.size.z};
                mesh_.corners.push_back({centre + turn * at, (turn * normal).unit(), paint.at(down)});
            }
        }
        net(first, rows, columns, true);
    }

    void mark(const Part& part) {
        constexpr int rim = markCorners - 1;
        const int first = int(mesh_.corners.size());
        mesh_.marks.push_back({&part, placeOf(part.spots[0]), first});
        // Makes room first, because layMark() overwrites an existing span. The span must be taken
        // after this, as growing may move the corners.
        mesh_.corners.resize(mesh_.corners.size() + markCorners);
        layMark(figure_, mesh_.marks.back(), 0, std::span(mesh_.corners).last<markCorners>());
        // Twelve triangles, each from two neighbouring rim corners to the middle, which is the
        // last corner.
        for (int i = 0; i < rim; ++i) mesh_.faces.push_back({first + i, first + (i + 1) % rim, first + rim});
    }

    void tube(const Part& part) {
        const Paint& paint = paintOf(part);
        const bool isRough = paint.rough > 0;
        std::vector<Ring> places;
        float widest = 0;
        for (const Spot& spot : part.spots) {
            places.push_back({placeOf(spot)(spot.at), spot.radius});
            widest = std::max(widest, spot.radius);
        }
        const std::vector<Ring> rings = ringsThrough(places, isRough ? 1 : places.size() > 2 ? 3 : 2, part.flat);
        // Thicker tubes get more corners around: a widest radius of 5 gives 10, one of 12 gives
        // 16. Rough ones make do with 6, so their bumps stay coarse.
        const int columns = isRough ? 6 : widest > 9 ? 16 : widest > 2 ? 10 : 7;
        const int first = int(mesh_.corners.size()), count = int(rings.size());
        const int seed = int(part.spots[0].at.x * 13 + rings[0].radius);
        const Turn& turn = placeOf(part.spots[0]).turn;
        // Needs a part with at least two spots, as the first direction leads from one to the next.
        Vec3 side = sideOf(part, (places[1].at - places[0].at).unit(), turn);
        for (int row = 0; row < count; ++row) {
            const Ring& before = rings[std::size_t(std::max(row - 1, 0))];
            const Ring& after = rings[std::size_t(std::min(row + 1, count - 1))];
            const Vec3 along = (after.at - before.at).unit();
            // Takes the side of the ring before and removes what points along the tube here, so
            // the rings must be visited in order.
            side = (side - along * side.dot(along)).unit(turn.x);  // follows the bends without twisting
            const Vec3 thick = side.cross(along);
            const float widening = wideningAt(rings, std::size_t(row));
            for (int i = 0; i < columns; ++i) {
                const float angle = fullTurn * float(i) / float(columns), cos = std::cos(angle), sin = std::sin(angle);
                const float shift = isRough ? 1 + paint.rough * noise(row * 31 + i * 7 + seed) : 1;
                const Vec3 out = side * cos + thick * (sin * part.flat);
                // `out` traces an ellipse that is `flat` times as thick as wide, and the normal of
                // an ellipse has that factor on the other axis. Where the radius grows by 1 per
                // unit of length, the last term tips the normal back by 45 degrees.
                const Vec3 normal = (side * (cos * part.flat) + thick * sin).unit() - along * widening;
                const Ring& ring = rings[std::size_t(row)];
                mesh_.corners.push_back(
                    {ring.at + out * (ring.radius * shift), normal.unit(), paint.at(float(row) / float(count - 1))});
            }
        }
        net(first, count, columns, true);
    }

    void hang(const Cloth& cloth) {
        const Part& part = *cloth.part;
        const Paint& paint = paintOf(part);
        const FineCloth fine(cloth);
        const int first = int(mesh_.corners.size());
        for (int row = 0; row < fine.rows; ++row) {
            const float down = float(row) / float(fine.rows - 1);
            for (int i = 0; i < fine.columns; ++i) {
                const Vec3 across = fine.across(row, i);
                Vec3 normal = across.cross(fine.down(row, i)).unit({0, 1, 0});
                if (part.folds > 0) {  // folds change the shading, but not the outline
                    const float angle = fullTurn * part.folds * float(i) / float(fine.columns);
                    // The folds begin with nothing in the top row and reach their full depth
                    // halfway down.
                    const float fold = std::cos(angle) * part.depth * std::min(1.f, down * 2);
                    normal = (normal + across.unit() * fold).unit();
                }
                // A negative `trim` means none. Otherwise open side edges and the lower hem take
                // its colour: with a drop of 40 and a trimWidth of 3 the hem begins 0.925 of the
                // way down.
                const bool isTrim = part.trim >= 0 && (fine.isEdge(i) || (1 - down) * part.drop < part.trimWidth);
                const Vec3 colour = isTrim ? figure_.paints[std::size_t(part.trim)].at(0) : paint.at(down);
                mesh_.corners.push_back({fine.at(row, i), normal, colour});
            }
        }
        net(first, fine.rows, fine.columns, cloth.closed);
    }

private:
    const Paint& paintOf(const Part& part) const { return figure_.paints[std::size_t(part.paint)]; }
    const Place& placeOf(const Spot& spot) const { return pose_[std::size_t(spot.bone)]; }

    // The direction in which a tube is widest.
    static Vec3 sideOf(const Part& part, Vec3 start, const Turn& turn) {
        // The product gets short when the tube runs nearly along its face, within about 17
        // degrees; then the bone's z axis is tried and last its x axis. A face of length 0 ends at
        // turn.x as well.
        Vec3 side = start.cross(turn * part.face);
        if (side.length() < 0.3f * part.face.length()) side = start.cross(turn.z);
        return side.length() < 0.3f ? turn.x : side;
    }

    // Joins rows x columns corners, from `first` on, to a net.
    void net(int first, int rows, int columns, bool isClosed) {
        for (int row = 0; row + 1 < rows; ++row) {
            // A closed net also joins the last column to the first; an open one stops a column
            // earlier. A smooth ball of 11 rows and 14 columns gets 10 x 14 x 2 = 280 triangles.
            for (int i = 0; i + !isClosed < columns; ++i) {
                const int a = first + row * columns + i, b = first + row * columns + (i + 1) % columns;
                // Both triangles go round in the same sense, so that they face the same side.
                mesh_.faces.push_back({a, b, a + columns});
                mesh_.faces.push_back({b, b + columns, a + columns});
            }
        }
    }

    const Figure& figure_;
    const Pose& pose_;
    Mesh& mesh_;
};

}

// Lays an ellipse, measured in degrees, around the direction given by `from` (sideways) and `to`
// (upwards); size.x and size.y are its half axes, size.z its slant. With `to` 10, size.y 5 and no
// slant, rim corner 3 lies at 15 degrees up. The ball's centre is placed with the mark's bone, so
// both parts must belong to the same bone.
void layMark(const Figure& figure, const Mesh::Mark& mark, float aside, std::span<Corner, markCorners> corners) {
    const Part& part = *mark.part;
    const Paint& paint = figure.paints[std::size_t(part.paint)];
    const Part& ball = figure.parts[std::size_t(part.liesOn)];
    const Turn turn = mark.bone.turn * turned(ball.turn);
    constexpr int rim = markCorners - 1;  // the last corner is the middle
    const float slant = part.size.z * degree;
    for (int i = 0; i <= rim; ++i) {
        const float angle = fullTurn * float(i) / rim;
        const float u = i < rim ? std::cos(angle) * part.size.x : 0, v = i < rim ? std::sin(angle) * part.size.y : 0;
        const float yaw = (part.from + aside + u * std::cos(slant) + v * std::sin(slant)) * degree;
        const float up = (part.to - u * std::sin(slant) + v * std::cos(slant)) * degree;
        const Vec3 way{std::sin(yaw) * std::cos(up), std::cos(yaw) * std::cos(up), std::sin(up)};
        const Vec3 normal{way.x / ball.size.x, way.y / ball.size.y, way.z / ball.size.z};
        // The factor lifts the mark 2 percent off the ball, so that the ball's surface doesn't
        // hide it. The colour runs from paint.from at the top of the ellipse to paint.to at the
        // bottom, and the middle gets an even mix.
        corners[std::size_t(i)] = {mark.bone(ball.spots[0].at) + turn * (onBall(ball, way) * 1.02f),
                                   (turn * normal).unit(),
                                   mix(inkOf(paint.to), inkOf(paint.from), (std::sin(angle) + 1) * 0.5f)};
    }
}

void buildMesh(const Figure& figure, const Action& action, const Pose& pose, const std::vector<Cloth>& cloths,
               Mesh& mesh) {
    mesh.corners.clear();
    mesh.faces.clear();
    mesh.pieces.clear();
    mesh.marks.clear();
    MeshBuilder build(figure, pose, mesh);
    for (const Part& part : figure.parts) {
        if (!isFor(part.only, action)) continue;
        // Entered before the part is built, so that firstFace is the number of faces so far; a
        // piece's faces end where the next piece begins. Parts that are left out get no piece, so
        // an index into pieces is not an index into parts.
        mesh.pieces.push_back({.paint = part.paint,
                               .firstFace = int(mesh.faces.size()),
                               .mark = part.kind == Part::mark,
                               .front = part.front,
                               .open = part.kind == Part::hang,
                               .lift = part.lift});
        switch (part.kind) {
        case Part::ball: build.ball(part); break;
        case Part::tube: build.tube(part); break;
        case Part::mark: build.mark(part); break;
        // Finds the cloth by the address of its part, so `cloths` must hold one made from this
        // very figure object for each hanging part that is shown.
        case Part::hang: build.hang(*std::ranges::find(cloths, &part, &Cloth::part)); break;
        }
    }
}

}

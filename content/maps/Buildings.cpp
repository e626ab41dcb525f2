/*
 * Turns map items into solids for houses, halls, gates, walls and pavilions. An entry function
 * reads its sizes from the item, fills the solid of a Built with boxes, columns, panels and curved
 * roof sheets, and returns it with the ground it takes up. Shapes are built around the middle of
 * the foot: x along the front, y towards the viewer, z up from the ground; turning and placing
 * come later, in addBuilt(). The helpers share the solid's running `part` number, which the ridges
 * set back and advance by hand, so their order and these steps matter.
 */
#include "content/maps/Built.h"

namespace content::maps {

namespace {

const Tint glazes[] = {{"slate", rgb(0x6d8794)}, {"jade", rgb(0x4f9d84)}, {"blue", rgb(0x4a7db0)},
                       {"gold", rgb(0xd9a04a)},  {"red", rgb(0xb35a46)},  {"plum", rgb(0x7d6486)}};

Ink tilesOf(const Item& item) { return item.word(glazes, "slate").colour; }

// ---- roofs

// A ridge from the top down to a corner, ending in an upward curl. `at`: a point on it, 0..1
template <class At> void hipRidge(Solid& solid, At at, float slope, float lift, Ink tiles) {
    constexpr int steps = 10;
    // Full size from a slope of 160 up, never below 0.4. A slope of 100 gives 0.625: about 4.4 to
    // each side and 8.1 high.
    const float heavy = std::clamp(slope / 160, 0.4f, 1.f);  // small roofs carry small ridges
    const std::uint16_t own = solid.part;
    for (int i = 0; i < steps; ++i) {
        const bool isEnd = i == steps - 1;
        const Vec3 a = at(float(i) / steps);
        Vec3 b = at(float(i + 1) / steps);
        // The last step grows by half its own length and rises by 0.3 of `lift` (13.8 for a lift
        // of 46), which forms the curl beyond the eaves.
        if (isEnd) b = b + (b - a) * 0.5f + Vec3{0, 0, lift * 0.3f};
        // A step of no length has no direction, and `side` below is worked out from that
        // direction.
        if ((b - a).length() < 1) continue;
        // The cross product with the vertical is level, so the top of the ridge does not tilt
        // however steep the slope is.
        const Vec3 side = (b - a).cross({0, 0, 1}).unit() * (7 * heavy), up{0, 0, 13 * heavy};
        const Vec3 tip = isEnd ? Vec3{0, 0, 3} : up;
        const Vec3 root{0, 0, isEnd ? 0 : -16 * heavy};  // reaches below the sloping tiles, so that no gap shows
        solid.part = own;  // each quad() begins a part: all steps share the same three, so no line runs between them
        solid.quad(a + side + up, b + side + tip, b + side + root, a + side + root, Stuff::timber, shaded(tiles, 0.9f));
        solid.quad(b - side + tip, a - side + up, a - side + root, b - side + root, Stuff::timber, shaded(tiles, 0.9f));
        solid.quad(a - side + up, b - side + tip, b + side + tip, a + side + up, Stuff::timber, shaded(tiles, 1.25f));
    }
    // Leaves the number as it was found; roof() counts on from there.
    solid.part = own;
}

// Each corner of the eaves has its own point of the ridge. Slopes sag like cloth, and corners curve up by `lift`.
void roof(Solid& solid, const std::vector<Vec3>& eaves, const std::vector<Vec3>& ridge, float lift, Ink tiles) {
    // `ridge` needs as many points as `eaves`, in the same order, since both are read with the
    // same index. Points of the ridge may repeat: a side whose two ridge points are equal becomes
    // a triangle.
    const std::size_t count = eaves.size();
    // `down` runs from 0 at the ridge to 1 at the eaves. The index wraps, so the last side closes
    // with the first corner.
    const auto corner = [&](std::size_t i, float down) {
        const Vec3 low = eaves[i % count], high = ridge[i % count];
        Vec3 p = high + (low - high) * down;
        // Only the height sags; the place on the ground stays on the straight line. Halfway down,
        // 0.5 to the power of 1.55 leaves 0.34 of the height instead of half.
        p.z = low.z + (high.z - low.z) * std::pow(1 - down, 1.55f);
        return p;
    };
    for (std::size_t i = 0; i < count; ++i) {
        const Vec3 along = (eaves[(i + 1) % count] - eaves[i]).unit();
        const float slope = (eaves[i] - ridge[i]).length();
        const auto at = [&](float u, float v) {
            Vec3 p = corner(i, v) + (corner(i + 1, v) - corner(i, v)) * u;
            // The curve gathers at the corners and near the eaves. With a lift of 46, an eaves
            // corner rises by 46, a point a quarter along the eaves by about 4, and the middle not
            // at all; halfway up the slope a quarter of this is left.
            p.z += lift * std::pow(std::fabs(u * 2 - 1), 3.5f) * v * v;
            // The pattern is measured as distance along the eaves, not as a share of the side, so
            // tiles keep their width where the side narrows towards the ridge.
            return Solid::Corner{p, (p - eaves[i]).dot(along) + 400, v * slope};
        };
        solid.sheet(18, 10, at, Stuff::tiles, tiles);
        // The edge of the eaves: a row of round tile ends.
        solid.sheet(18, 1, [&](float u, float v) {
            // Starts from the lowest row of the sheet above, so the hanging edge follows the
            // curved corners without a gap.
            Solid::Corner end = at(u, 1);
            end.at.z -= v * 13;
            return Solid::Corner{end.at, end.u, v * 13 + 6};
        }, Stuff::carved, shaded(tiles, 1.1f));
        // One ridge for each side is enough: its left edge, u = 0, is also the right edge of the
        // side before it.
        hipRidge(solid, [&](float v) { return at(0, v).at; }, slope, lift, tiles);
        // Steps past the numbers that the quads of the ridge shared, so that the next side does
        // not continue one of them.
        solid.part = std::uint16_t(solid.part + 4);
    }
}

// A roof over a rectangle, whose ridge runs from left to right.
struct LongRoof {
    // `left` and `right` are the x of the ends of the eaves; `halfDepth` reaches from the ridge,
    // at y = 0, to either long edge.
    float left, right, halfDepth;
    float eaves;      // their height
    float rise;       // from the eaves to the ridge
    float inset = 0;  // how much earlier the ridge ends than the eaves, on each side
    float lift = 0;   // how far the corners curve up
};

void roofOver(Solid& solid, const LongRoof& shape, Ink tiles) {
    const auto& [left, right, halfDepth, eaves, rise, inset, lift] = shape;
    // With an inset of 0 the ridge is as long as the eaves, and the two end sides stand upright as
    // gables. The inset must stay below half the length, or the ends of the ridge change places.
    const Vec3 from{left + inset, 0, eaves + rise}, to{right - inset, 0, eaves + rise};
    roof(solid,
         {{left, halfDepth, eaves}, {right, halfDepth, eaves}, {right, -halfDepth, eaves}, {left, -halfDepth, eaves}},
         {from, to, to, from}, lift, tiles);
}

// A fish that bites the ridge and throws its tail up and inwards. `side`: -1 at the left end, 1 at the right one
void ridgeFish(Solid& solid, float half, float z, float side, Ink glaze) {
    // `across` and `deep` run from -1 to 1 over the body, `v` from the tail (0) to the mouth (1).
    // The body thins from 16 to 3.2. The sine swings it outwards up to about 0.44 of its height,
    // then back: at the tail, sin(3.6) is -0.44, which puts it 6.4 inside the end of the ridge.
    const auto at = [&](float across, float deep, float v) {
        const float up = 1 - v, reach = 16 * (1 - 0.8f * up * up);
        return Solid::Corner{
            {side * (half + 2 + 19 * std::sin(up * 3.6f)) + across * reach, deep * (2 + reach * 0.6f), z + 4 + 74 * up},
            across * 20,
            v * 70};
    };
    // Four sheets close the body. On each of them u runs from left to right as seen from outside,
    // so all are wound alike; `side` mirrors the curve but not `across`, which keeps this true at
    // both ends.
    solid.sheet(2, 12, [&](float u, float v) { return at(u * 2 - 1, 1, v); }, Stuff::none, glaze);
    solid.sheet(2, 12, [&](float u, float v) { return at(1 - u * 2, -1, v); }, Stuff::none, glaze);
    solid.sheet(1, 12, [&](float u, float v) { return at(-1, u * 2 - 1, v); }, Stuff::none, glaze);
    solid.sheet(1, 12, [&](float u, float v) { return at(1, 1 - u * 2, v); }, Stuff::none, shaded(glaze, 0.9f));
}

void topRidge(Solid& solid, float half, float z, Ink tiles) {
    constexpr int steps = 14;
    // The ridge rises towards its ends by a cubic curve: 20 at both ends, about 3.7 at step 3 and
    // 0 in the middle.
    const auto height = [&](int i) { return z + 20 * std::pow(std::fabs(i * 2.f / steps - 1), 3.f); };
    for (int i = 0; i < steps; ++i) {
        const float left = -half + 2 * half * i / steps, right = -half + 2 * half * (i + 1) / steps;
        const float a = height(i), b = height(i + 1);
        const std::uint16_t own = solid.part;  // each quad() begins a part: here all are the same one
        solid.quad({left, 9, a + 22}, {right, 9, b + 22}, {right, 9, b - 8}, {left, 9, a - 8}, Stuff::carved, tiles);
        solid.part = own;
        solid.quad({right, -9, b + 22}, {left, -9, a + 22}, {left, -9, a - 8}, {right, -9, b - 8}, Stuff::carved,
                   tiles);
        solid.part = own;
        solid.quad({left, -9, a + 22}, {right, -9, b + 22}, {right, 9, b + 22}, {left, 9, a + 22}, Stuff::timber,
                   shaded(tiles, 1.3f));
        solid.part = own;
    }
    // Moves past the numbers of the three long faces before the fish are added. The ridge ends
    // span z + 12 to z + 42, so a fish from z + 4 to z + 78 overlaps them.
    solid.part = std::uint16_t(solid.part + 3);
    for (float side : {-1.f, 1.f}) ridgeFish(solid, half, z, side, shaded(tiles, 1.15f));
}

// An upright rectangle that faces the viewer.
void panel(Solid& solid, float left, float right, float top, float bottom, float y, Stuff stuff, Ink colour) {
    solid.quad({left, y, top}, {right, y, top}, {right, y, bottom}, {left, y, bottom}, stuff, colour);
}

// ---- houses

// A timber house on a stone base; a hall is larger and more colourful. x runs along its front, y towards the viewer.
class House {
public:
    // The number of bays is odd, so one of them lies in the middle for the door. A width of 380
    // gives 3 bays of about 127. With 3 bays the width must exceed 144, or the door wings in
    // addBay() shrink to nothing.
    House(Solid& solid, float width, float depth, Ink tiles, bool isHall)
        : solid_(solid), depth_(depth), x_(width / 2), y_(depth / 2), base_(isHall ? 40 : 22),
          top_(base_ + (isHall ? 238 : 206)), bays_(width > 420 ? 5 : 3), bay_(width / bays_), tiles_(tiles),
          isHall_(isHall), wood_(isHall ? vermilion : darkWood) {}

    void build() {
        addBase();
        addPosts();
        addBeams();
        // The middle bay (1 of 3, or 2 of 5) is centred on x = 0, where the steps and the name
        // board are too.
        for (int i = 0; i < bays_; ++i) addBay(-x_ + bay_ * (i + 0.5f), i == bays_ / 2);
        for (float side : {-1.f, 1.f}) addGableWindow(side);
        addRoof();
        // The lanterns hang beside the door bay, which ends at 0.5 of a bay, and under the eaves,
        // which reach 52 beyond the wall.
        for (float side : {-1.f, 1.f}) hangLantern(solid_, {side * bay_ * 0.72f, y_ + 44, top_ - 34}, 17);
        addNameBoard();
    }

private:
    void addBase() {
        solid_.box({-x_ - 28, -y_ - 28, 0}, {x_ + 28, y_ + 28, base_}, Stuff::stone, greyStone);
        // The boxes lie inside one another instead of being stacked: the lowest is 54 deep, the
        // highest 18. Dividing by 3.5 keeps the highest below the floor; a base of 40 gives 11.4,
        // 22.9 and 34.3.
        for (int i = 0; i < 3; ++i)  // steps
            solid_.box({-62, y_ + 28, 0}, {62, y_ + 28 + 18.f * (3 - i), base_ * (i + 1) / 3.5f}, Stuff::stone,
                       shaded(greyStone, 1.08f));
        solid_.box({-x_, -y_, base_}, {x_, y_, top_}, Stuff::plaster, cream);
    }

    void addPosts() {  // on the front and the gable ends
        // One post more than there are bays, as posts stand on the borders between them.
        for (int i = 0; i <= bays_; ++i) {
            const float x = -x_ + bay_ * i;
            solid_.box({x - 8, y_ - 4, base_}, {x + 8, y_ + 8, top_}, Stuff::timber, wood_);
        }
        for (int i = 0; i < 3; ++i) {
            const float y = -y_ + depth_ * i / 2;
            for (float side : {-1.f, 1.f})
                solid_.box({side * x_ - 7, y - 7, base_}, {side * x_ + 7, y + 7, top_}, Stuff::timber, wood_);
        }
    }

    // The beams stand out further than the posts, 10 against 8 at the front and 8 against 7 at the
    // sides, so the posts do not cut through the paint.
    void addBeams() {  // painted, under the eaves
        const Ink paint = isHall_ ? rgb(0x2f8f86) : rgb(0x4f8a7c);
        solid_.box({-x_ - 6, y_ - 2, top_ - 44}, {x_ + 6, y_ + 10, top_ - 22}, Stuff::carved, paint);
        for (float side : {-1.f, 1.f})
            solid_.box({side * x_ - 8, -y_, top_ - 44}, {side * x_ + 8, y_, top_ - 22}, Stuff::carved, paint);
    }

    void addBay(float middle, bool isDoor) {  // a door or a window
        // Leaves 16 free on each side of the opening, of which the post takes 8.
        const float half = bay_ / 2 - 16, low = isDoor ? base_ + 2 : base_ + 52, front = y_ + 6;
        // A dark backing that ends at y_ + 5. The panels lie at y_ + 6, just before it, so that
        // the two do not share a plane.
        solid_.box({middle - half, y_, low}, {middle + half, y_ + 5, top_ - 46}, Stuff::timber, shaded(darkWood, 0.8f));
        if (!isDoor) {
            panel(solid_, middle - half + 6, middle + half - 6, top_ - 52, low + 6, front, Stuff::lattice, darkWood);
            return;
        }
        for (float side : {-1.f, 1.f}) {
            // Each wing fills half of the opening less 4 on either side. An opening with `half` 47
            // gets wings from 4 to 43, with a dark gap of 8 between them.
            const float wing = middle + side * half / 2, reach = half / 2 - 4;
            panel(solid_, wing - reach, wing + reach, top_ - 52, base_ + 62, front, Stuff::lattice, vermilion);
            panel(solid_, wing - reach, wing + reach, base_ + 56, base_ + 8, front, Stuff::timber, vermilion);
        }
    }

    void addGableWindow(float side) {
        const float x = side * (x_ + 3);
        // Multiplying y by `side` as well swaps the ends of the lattice, so it is wound the same
        // way from outside on both gables. `out` puts it 1 beyond the face of its frame.
        const Vec3 a{x, side * 34, top_ - 62}, b{x, side * -34, top_ - 62}, down{0, 0, -76}, out{side * 3, 0, 0};
        solid_.box({x - 2, -42, top_ - 146}, {x + 2, 42, top_ - 54}, Stuff::timber, shaded(darkWood, 0.8f));
        solid_.quad(a + out, b + out, b + out + down, a + out + down, Stuff::lattice, darkWood);
    }

    void addRoof() {
        constexpr float over = 52;  // how far the eaves reach beyond the walls
        // The rise grows with the depth: 240 gives about 135. `ridge` is half the ridge's length;
        // a hall has a shorter one, so its end slopes lean back further.
        const float rise = depth_ * 0.42f + 34, ridge = isHall_ ? x_ * 0.74f : x_ * 0.86f;
        const float x = x_ + over, y = y_ + over, eaves = top_ - 14, high = top_ + rise;
        roof(solid_, {{-x, y, eaves}, {x, y, eaves}, {x, -y, eaves}, {-x, -y, eaves}},
             {{-ridge, 0, high}, {ridge, 0, high}, {ridge, 0, high}, {-ridge, 0, high}}, isHall_ ? 46 : 30, tiles_);
        topRidge(solid_, ridge, high, shaded(tiles_, 0.95f));
    }

    void addNameBoard() {
        solid_.box({-44, y_ + 12, top_ - 44}, {44, y_ + 18, top_ - 12}, Stuff::gold, cream);
        // 5 smaller than the board on each edge, which leaves a golden rim, and 1 in front of it.
        panel(solid_, -39, 39, top_ - 17, top_ - 39, y_ + 19, Stuff::timber, rgb(0x3a2231));
    }

    Solid& solid_;
    const float depth_, x_, y_;  // x_, y_: half of the width and depth
    const float base_, top_;     // heights of the floor and of the walls' upper edge
    const int bays_;             // doors and windows
    const float bay_;            // the width of one
    const Ink tiles_;
    const bool isHall_;
    const Ink wood_;
};

Built houseOrHall(const Item& item, bool isHall) {
    const float width = item.number(1, 380), depth = item.number(2, 240);
    // The blocked ground reaches 30 beyond the walls, just past the stone base. The front steps,
    // which reach 82, stay outside it.
    Built built{.half = {width / 2 + 30, depth / 2 + 30}};
    House(built.solid, width, depth, tilesOf(item), isHall).build();
    return built;
}

}

Built house(const Item& item) { return houseOrHall(item, false); }
Built hall(const Item& item) { return houseOrHall(item, true); }

// ---- gates and walls

Built gate(const Item& item) {
    // `width` is measured between the middles of the posts; the roofs reach 66 further on each
    // side.
    const float width = item.number(1, 260), x = width / 2, high = 235;
    const Ink tiles = tilesOf(item), paint = rgb(0x2f8f86);
    // `posts` leaves the passage open. `half` is still needed, because addBuilt() takes the depth
    // from it.
    Built built{.half = {x, 20}, .behind = Behind::veiled, .posts = {{-x, 0}, {x, 0}}};
    Solid& solid = built.solid;
    for (float side : {-1.f, 1.f}) {
        solid.box({side * x - 26, -26, 0}, {side * x + 26, 26, 34}, Stuff::stone, greyStone);
        // The column starts on its stone at 34, so this height ends it at high + 36, inside the
        // roof.
        solid.column({side * x, 0, 34}, 15, high + 36 - 34, Stuff::timber, vermilion);
    }
    solid.box({-x - 44, -8, high - 50}, {x + 44, 8, high - 26}, Stuff::carved, paint);
    solid.box({-x - 30, -8, high}, {x + 30, 8, high + 26}, Stuff::carved, paint);
    solid.box({-52, -4, high - 30}, {52, 12, high + 14}, Stuff::gold, cream);
    // The layers of the sign lie at y 12, 13 and 14: board, dark field, golden signs.
    panel(solid, -46, 46, high + 9, high - 25, 13, Stuff::timber, rgb(0x3a2231));
    for (int i = -1; i <= 1; ++i)  // three golden signs on the board
        panel(solid, i * 28.f - 8, i * 28.f + 8, high + 2, high - 18, 14, Stuff::fret, rgb(0xe2ac50));
    const auto cap = [&](float from, float to, float z) {
        roofOver(solid, {.left = from, .right = to, .halfDepth = 44, .eaves = z, .rise = 52, .inset = 26, .lift = 16},
                 tiles);
    };
    // With a width of 260 the outer roofs run from 65 to 196 on each side. The middle one reaches
    // 97.5 and sits 38 higher, so it overlaps both. The box between them ends 2 above its eaves
    // and closes the gap.
    cap(-x - 66, -x * 0.5f, high + 26);
    cap(x * 0.5f, x + 66, high + 26);
    solid.box({-x * 0.55f, -9, high + 26}, {x * 0.55f, 9, high + 66}, Stuff::carved, vermilion);
    cap(-x * 0.75f, x * 0.75f, high + 64);
    return built;
}

Built wall(const Item& item) {
    // The length comes from the item's two places, so a wall must have both.
    const float width = item.number(0, 26), height = item.number(1, 110), x = spanOf(item) / 2, y = width / 2;
    Built built{.half = {x, y}};
    built.solid.box({-x, -y, 0}, {x, y, height}, Stuff::plaster, cream);
    built.solid.box({-x, -y - 2, 0}, {x, y + 2, 24}, Stuff::stone, greyStone);
    // `halfDepth` is the full thickness, so the tiles hang over by half of it on each side.
    // Without inset or lift the roof ends flush with the wall.
    roofOver(built.solid, {.left = -x, .right = x, .halfDepth = width, .eaves = height, .rise = 26}, tilesOf(item));
    return built;
}

// ---- pavilions

namespace {

// Six points around the middle.
std::vector<Vec3> ring(float radius, float z) {
    // The negative angle gives the order that roofOver() uses for its eaves, and roof() gets these
    // points too. Point 0 is at the right, 1 and 2 at the back, 4 and 5 at the front.
    std::vector<Vec3> points;
    for (int i = 0; i < 6; ++i)
        points.push_back({std::cos(-i * fullTurn / 6) * radius, std::sin(-i * fullTurn / 6) * radius, z});
    return points;
}

void pavilionStep(Solid& solid, float radius, float height) {
    const std::vector<Vec3> top = ring(radius, height), low = ring(radius, 0);
    for (std::size_t i = 0; i < 6; ++i) {
        const std::size_t next = (i + 1) % 6;
        solid.quad(top[next], top[i], low[i], low[next], Stuff::stone, greyStone);
    }
    ++solid.part;
    for (std::size_t i = 0; i < 6; ++i) {
        const Vec3 a = top[i], b = top[(i + 1) % 6], middle{0, 0, a.z};
        // The pattern takes its place from the ground itself, so it runs on across the six
        // triangles.
        solid.triangle({middle, 0, 0}, {b, b.x, b.y}, {a, a.x, a.y}, Stuff::stone, shaded(greyStone, 1.05f));
    }
}

// A board between two posts, seen from both sides. `top` and `bottom`: above its ends
void board(Solid& solid, Vec3 a, Vec3 b, float top, float bottom, Stuff stuff, Ink colour) {
    const Vec3 up{0, 0, 1};
    solid.quad(b + up * top, a + up * top, a + up * bottom, b + up * bottom, stuff, colour);
    solid.quad(a + up * top, b + up * top, b + up * bottom, a + up * bottom, stuff, colour);
}

}

Built pavilion(const Item& item) {
    const float size = item.number(1, 230), radius = size / 2, base = 26, high = 205;
    Built built{.half = {radius, radius}};
    Solid& solid = built.solid;
    // Two steps, the lower one wider: 1.16 of the radius at height 13, then 1.03 at height 26,
    // where the posts stand.
    for (int step = 0; step < 2; ++step) pavilionStep(solid, radius * (1.16f - 0.13f * step), base * (step + 1) / 2);
    const std::vector<Vec3> feet = ring(radius * 0.86f, base), beams = ring(radius * 0.9f, high - 6);
    for (std::size_t i = 0; i < 6; ++i) {
        const std::size_t next = (i + 1) % 6;
        solid.column(feet[i], 9, high - base, Stuff::timber, vermilion);
        board(solid, beams[i], beams[next], 4, -24, Stuff::carved, rgb(0x3f8f86));
        // Side 4 lies between the two front points and faces the viewer. It goes without rails but
        // keeps its beam.
        if (i == 4) continue;  // the entrance
        board(solid, feet[i], feet[next], 48, 40, Stuff::timber, vermilion);
        board(solid, feet[i], feet[next], 36, 8, Stuff::carved, shaded(vermilion, 0.9f));
    }
    solid.column({0, 0, base}, 26, 34, Stuff::stone, shaded(greyStone, 1.05f));
    // The six ridge points are one and the same, so the sides meet in a tip.
    roof(solid, ring(radius * 1.42f, high), std::vector<Vec3>(6, Vec3{0, 0, high + radius * 1.0f}), 34, tilesOf(item));
    // Starts a little below the tip, so that no gap shows. The last number of each column is the
    // radius with which the next begins.
    const float top = high + radius * 0.96f;
    solid.column({0, 0, top}, 13, 20, Stuff::gold, cream, 9);
    solid.column({0, 0, top + 20}, 9, 16, Stuff::gold, cream, 15);
    solid.column({0, 0, top + 36}, 15, 22, Stuff::gold, cream, 2);
    return built;
}

}

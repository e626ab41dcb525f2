/*
 * Draws fruit, herbs, flowers, feathers, wings and eggs from layered vector shapes. Some entries
 * of the table at the end are only choosers: they pick one variant from a local table and let it
 * draw on the same painter, while feather and egg branch inside one function. The helpers leaf and
 * petals are shared by several plants; leaf is handed its paint, but petals uses the painter's
 * current colours, so colors has to run first. Layers go down from back to front throughout.
 */
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

// The leaf is built with its base at the origin and its tip straight up at -length, then at moves
// the base to x, y and turns it. An angle of 0 therefore points up, positive angles lean right and
// negative ones left.
void leaf(Painter& p, float x, float y, float angle, float length, const Paint& paint) {
    p.at({.x = x, .y = y, .turn = angle}, [&] {
        const float w = length * 0.28f;
        // The arguments fill the % marks in order. A length of 100 gives w = 28 and the path M 0 0
        // S 28 -28 25.2 -62 0 -100 W, so w is the half width and the leaf keeps its proportions at
        // any size.
        p.part({"M 0 0 S % % % % 0 % W", w, -length * 0.28f, w * 0.9f, -length * 0.62f, -length}, paint, dome(w));
        p.line({"M 0 -2 L 0 %", -length * 0.82f}, 1.1f, paint, 0.1f, 0.7f);
        // A pair of veins leaves the midrib at t of the length and ends 0.16 further up. For a
        // length of 50 they start at -15 and -26 and end at -23 and -34. Reaching only 0.7 of w
        // keeps them within the blade.
        for (float t : {0.3f, 0.52f})
            p.line(
                {"M % % L 0 % L % %", -w * 0.7f, -length * (t + 0.16f), -length * t, w * 0.7f, -length * (t + 0.16f)},
                0.8f, paint, 0.1f, 0.5f);
    });
}

void peach(Painter& p) {
    p.colors("pink", "leaf", "wood");
    leaf(p, -4, 24, -70, 38, p.b);
    leaf(p, 4, 26, 75, 38, p.b.darker(0.4f));
    p.part({"M 2 -38 S 12 -30 28 -18 36 6 24 28 0 35 -24 28 -36 6 -26 -18 -8 -30 2 -38 Z"}, p.a, dome(32));
    p.line({"M 2 -34 S 12 -14 10 8 2 30"}, 2, p.a, 0.15f, 0.65f);
    p.line({"M 4 -32 S 15 -14 13 8 6 28"}, 1, p.a, 0.95f, 0.4f);
    p.shine(-13, -2, 7, 9, 0.7f);
}

void pear(Painter& p) {
    p.colors("amber", "leaf", "wood");
    leaf(p, -4, -22, 60, 38, p.b);
    p.part({"M 0 -24 S 13 -20 16 -4 30 14 24 34 0 42 W"}, p.a, dome(28));
    p.wire({"M 0 -22 S 0 -32 6 -40"}, 3.4f, p.c, dome(2));
    for (float x : {6.f, 12.f, 2.f, 15.f}) p.shade({"O % % .9 .9", x, 10 + x * 1.2f}, p.a, 0.1f, 0.5f);
    p.shine(-13, -2, 7, 9, 0.7f);
}

void cherries(Painter& p) {
    p.colors("vermilion", "leaf", "wood");
    p.wire({"M -16 12 S -10 -14 8 -34 M 18 16 S 18 -10 8 -34"}, 3, p.c, dome(2));
    // The height follows x, so the right cherry hangs lower: y is 16.3 at x = -17 and 19.8 at x =
    // 18. The stems drawn before end inside these circles, which hide their ends. A new position
    // needs a matching stem end above.
    for (float x : {-17.f, 18.f}) {
        p.part({"O % % 17 17", x, x * 0.1f + 18}, p.a.as(Finish::Gloss), dome(17));
        p.shine(x - 6, x * 0.1f + 11, 4.5f, 3.5f);
    }
    leaf(p, 8, -34, 105, 34, p.b);
}

void fruit(Painter& p) {
    static constexpr Shape kinds[] = {{"peach", peach}, {"pear", pear}, {"cherries", cherries}};
    // The chosen function calls colors for itself, which is why none is set here.
    p.choose(kinds).draw(p);
}

void sprig(Painter& p) {
    p.colors("leaf", "leaf", "vermilion");
    p.wire({"M -10 42 S 2 14 0 -16"}, 3.4f, p.a.darker(0.6f), dome(2));
    // Listed from the foot of the stem to its top, so higher leaves overlap lower ones and the
    // upright one comes last.
    const struct {
        float x, y, angle, length;
    } leaves[] = {{-5, 28, -62, 30}, {-2, 22, 62, 32}, {0, 10, -56, 32}, {1, 4, 58, 32},
                  {1, -8, -34, 30},  {1, -8, 36, 30},  {0, -12, 0, 32}};
    for (auto l : leaves) leaf(p, l.x, l.y, l.angle, l.length, p.a);
    // The middle bead is raised to y = -12 while the outer two stay at -6. The test for 0 is exact
    // because x comes straight from the literals.
    for (float x : {-6.f, 7.f, 0.f}) p.bead(x, -6 - (x == 0 ? 6.f : 0.f), 4.4f, p.c);
}

void root(Painter& p) {
    p.colors("amber", "leaf", "vermilion");
    for (float angle : {-58.f, 58.f, -24.f, 24.f}) leaf(p, 0, -16, angle, 27, p.b);
    p.bead(0, -24, 4.5f, p.c);
    p.bead(-6, -21, 4, p.c);
    p.bead(6, -21, 4, p.c);
    p.part({"M -6 -16 S 8 -18 12 -4 24 0 38 -4 S 26 8 14 8 14 20 26 40 S 8 34 2 20 -6 30 -20 44 S -16 24 -12 12 "
            "-26 12 -38 2 S -22 2 -14 -4 Z"},
           p.a, dome(11));
    // A crease starts at y, dips to y + 3 and ends at y + 1, so for y = -8 the heights are -8, -5
    // and -7.
    for (float y : {-8.f, 0.f, 9.f}) p.line({"M -8 % S -2 % 5 %", y, y + 3, y + 1}, 1.1f, p.a, 0.1f, 0.55f);
}

void mushroom(Painter& p) {
    p.colors("vermilion", "ivory", "vermilion");
    p.part({"M -6 -8 L 8 -8 S 6 16 14 38 S 0 44 -10 38 S -4 16 -6 -8 Z"}, p.b, dome(9));
    p.part({"M 14 20 S 26 24 30 12 L 36 14 S 34 32 16 32 Z"}, p.b, dome(5));
    p.part({"M 18 14 S 20 0 33 0 42 8 42 14 S 30 20 18 14 Z"}, p.a, dome(9));
    p.part({"M -37 2 S -36 -20 -20 -34 0 -39 20 -34 34 -20 37 2 S 18 9 0 9 -18 9 -37 2 Z"}, p.a, dome(26));
    const struct {
        float x, y, r;
    } spots[] = {{-20, -9, 6}, {-2, -24, 7}, {16, -12, 7.5f}, {-4, -3, 4}, {29, -4, 4}};
    for (auto s : spots) p.inlay({"O % % % %", s.x, s.y, s.r, s.r * 0.8f}, p.b, dome(6));
    p.shine(-19, -23, 7, 4);
}

void herb(Painter& p) {
    static constexpr Shape kinds[] = {{"sprig", sprig}, {"root", root}, {"mushroom", mushroom}};
    p.choose(kinds).draw(p);
}

// A ring of petals, the first one turned by `turn`.
void petals(Painter& p, int count, float turn, float size) {
    // Equal steps close the ring whatever the count: five petals with no turn stand at 0, 72, 144,
    // 216 and 288 degrees. A count of 0 draws nothing and never reaches the division.
    for (int i = 0; i < count; ++i)
        p.at({.turn = 360.f / float(count) * float(i) + turn, .scale = size}, [&] {
            p.part({"M 0 -4 S 11 -10 17 -24 12 -36 4 -36 L 0 -32 W"}, p.a, dome(13));
            p.line({"M 0 -8 L 0 -22 M 3 -9 L 6 -19 M -3 -9 L -6 -19"}, 1, p.a, 0.15f, 0.5f);
        });
}

void blossom(Painter& p) {
    p.colors("pink", "amber", "leaf");
    leaf(p, -10, 14, -118, 36, p.c);
    leaf(p, 10, 14, 128, 34, p.c);
    petals(p, 5, 0, 1);
    // Ten stamens over five petals gives two for each petal; the centre bead comes afterwards and
    // covers their inner ends.
    p.around(10, [&] {
        p.line({"M 0 0 L 0 -13"}, 0.9f, p.b, 0.9f);
        p.shade({"O 0 -14 1.8 1.8"}, p.b, 0.8f);
    });
    p.bead(0, 0, 6, p.b);
}

void peony(Painter& p) {
    p.colors("pink", "amber", "leaf");
    leaf(p, -10, 14, -118, 36, p.c);
    leaf(p, 10, 14, 128, 34, p.c);
    // Rings shrink inwards and are turned so that petals do not line up: 7 petals at full size, 6
    // at 0.75 turned by 20 degrees, then 5 at 0.5 turned by 40. A fifth ring would have scale 0.
    for (int ring = 0; ring < 3; ++ring) petals(p, 7 - ring, 20.f * float(ring), 1 - 0.25f * float(ring));
    p.bead(0, 0, 6, p.b);
}

void lotus(Painter& p) {
    p.colors("pink", "leaf", "leaf");
    p.part({"M -40 24 S -20 12 0 14 20 12 40 24 20 40 0 40 -20 40 -40 24 Z"}, p.b, dome(9));
    // The angles run from the outermost pair to the upright petal, so the middle one lies on top.
    // The shorter second set below starts 4 units lower and is drawn in front.
    for (float angle : {-78.f, 78.f, -52.f, 52.f, -27.f, 27.f, 0.f})
        p.at({.y = 24, .turn = angle}, [&] {
            p.part({"M 0 0 S 11 -16 11 -32 0 -52 W"}, p.a, dome(10));
            p.line({"M 0 -46 L 0 -24"}, 1.2f, p.a, 0.2f, 0.4f);
        });
    for (float angle : {-40.f, 40.f, 0.f})
        p.at({.y = 28, .turn = angle}, [&] { p.part({"M 0 0 S 10 -10 10 -22 0 -34 W"}, p.a, dome(9)); });
}

void rose(Painter& p) {
    p.colors("vermilion", "amber", "leaf");
    p.wire({"M -2 8 S 4 26 -4 50"}, 4, p.c, dome(2));
    leaf(p, 0, 36, 62, 34, p.c);
    leaf(p, 0, 28, -64, 32, p.c);
    // Adding 180 makes these small leaves hang down from under the bloom, at 142, 218 and 180
    // degrees. They go before the petals, which cover their bases.
    for (float angle : {-38.f, 38.f, 0.f}) leaf(p, 0, 4, 180 + angle, 20, p.c);
    p.part({"M 0 -36 S 18 -42 28 -30 30 -8 18 8 8 14 0 15 W"}, p.a.darker(0.35f), dome(14));
    p.part({"M 0 -34 S 14 -38 19 -27 12 -10 0 -8 W"}, p.a, dome(9));
    p.line({"M -12 -24 S -6 -32 4 -31 10 -24 2 -19 -5 -22 -1 -26"}, 2.2f, p.a, 0.05f, 0.8f);
    p.part({"M -31 -22 S -18 -26 -4 -8 4 8 0 15 S -20 14 -28 -2 -31 -22 -31 -22 Z"}, p.a, dome(10));
    p.part({"M 31 -22 S 18 -22 6 -6 -4 8 0 15 S 20 14 28 -2 31 -22 31 -22 Z"}, p.a, dome(10));
}

void flower(Painter& p) {
    static constexpr Shape kinds[] = {{"blossom", blossom}, {"lotus", lotus}, {"peony", peony}, {"rose", rose}};
    p.choose(kinds).draw(p);
}

void feather(Painter& p) {
    p.colors("azure", "ivory", "gold");
    // Turn and scale are not wrapped in at, so they hold for the whole feather and the vane,
    // markings and quill stay aligned.
    p.turn(30);
    p.scale(0.8f, 1.1f);
    const bool eyed = p.choose({"plain", "eyed"}) == "eyed";
    p.part({"M 8 -50 S 24 -34 22 -10 L 14 -6 L 20 0 S 14 20 2 30 S -12 24 -16 10 L -10 4 L -18 0 S -18 -30 8 -50 Z"},
           p.a, dome(15));
    // Eight rows of barbs, from y = -30 to 19. Each pair leaves the quill at y + 8 and rises to y
    // - 5 on the right and y - 2 on the left.
    for (float y = -30; y < 24; y += 7)
        p.line({"M 3 % L 20 % M 3 % L -17 %", y + 8, y - 5, y + 8, y - 2}, 1, p.a, 0.08f, 0.5f);
    if (eyed) {
        p.inlay({"O 4 -22 12 15"}, p.c, dome(5));
        p.inlay({"O 4 -20 8 10"}, paint("jade"), dome(4));
        p.inlay({"O 3 -18 4 5"}, paint("ink"), dome(3));
    } else p.inlay({"M 8 -51 S 20 -38 22 -26 L 4 -20 L -14 -24 S -6 -40 8 -51 Z"}, p.b, dome(10));
    p.wire({"M 5 -38 S 5 0 -4 48"}, 2.6f, p.b, dome(1));
}

void wing(Painter& p) {
    p.colors("ivory", "azure", "gold");
    p.turn(20);
    // Rows form the outer loop so that the shorter feathers of a later row lie over the roots of
    // the longer ones.
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 7; ++i) {
            // t runs from 0 to 1 over the seven feathers, so the 6 must stay one less than the
            // loop count. Lengths grow from 40 to 62 in the first row, about 21 to 32 in the
            // second and 11 to 17 in the third.
            const float t = float(i) / 6, length = (row == 0 ? 1.f : row == 1 ? 0.52f : 0.28f) * (40 + 22 * t);
            const Paint& colour = row == 1 ? p.b : p.a;
            // The roots follow a curve from (-30, 24) to (-10, -12) while the turn falls from 142
            // to 46 degrees, which opens the fan. All three rows share these roots.
            p.at({.x = -30 + 20 * t * t, .y = 24 - 36 * t, .turn = 142 - 96 * t}, [&] {
                p.part({"M 0 2 S 7 % 9 % 6 % 0 % W", -length * 0.3f, -length * 0.7f, -length * 0.9f, -length}, colour,
                       dome(9));
                if (!row) p.line({"M 0 -6 L 0 %", -length * 0.88f}, 0.9f, colour, 0.1f, 0.5f);
            });
        }
    p.part({"M -37 32 S -39 10 -33 -6 -20 -20 -6 -22 S -16 -10 -21 2 -24 16 -26 32 Z"}, p.b, dome(6));
    p.line({"M -34 26 S -34 8 -29 -5 -19 -15 -11 -18"}, 1.6f, p.c, 0.8f);
    p.bead(-31, 32, 6.5f, p.c);
}

void egg(Painter& p) {
    p.colors("ivory", "azure", "gold");
    const std::string_view kind = p.choose({"spotted", "banded", "scaly"});
    p.part({"M 0 -42 S 12 -39 23 -22 31 4 28 24 16 37 0 41 W"}, p.a, dome(31));
    // Any name but spotted and banded reaches the last branch. It lays scales in rows 11 apart and
    // shifts every second row by 8, half of the 16 between scales, so that they interlock like
    // bricks.
    if (kind == "spotted") {
        const struct {
            float x, y, r;
        } spots[] = {{-14, -8, 7}, {10, -20, 6}, {16, 8, 8}, {-6, 20, 7}, {-22, 12, 4}, {2, 0, 4}, {10, 29, 5}};
        for (auto s : spots) p.inlay({"O % % % %", s.x, s.y, s.r, s.r * 0.9f}, p.b, dome(6));
    } else if (kind == "banded") {
        p.inlay({"M -34 2 L -22 -8 L -11 4 L 0 -8 L 11 4 L 22 -8 L 34 2 L 34 14 L 22 4 L 11 16 L 0 4 L -11 16 L -22 4 "
                 "L -34 14 Z"},
                p.b, dome(5));
        p.line({"M -30 -14 S 0 -6 30 -14 M -34 22 S 0 32 34 22"}, 2.2f, p.c, 0.6f);
    } else
        for (float y = -32; y < 40; y += 11)
            for (float x = -32 + (int(y + 32) / 11 % 2 ? 8.f : 0.f); x < 34; x += 16)
                p.line({"M % % S % % % % % %", x - 8, y, x - 5, y + 8, x, y + 11, x + 5, y + 8}, 1.6f, p.b, 0.35f,
                       0.8f);
    p.shine(-11, -18, 6, 10, 0.85f);
}

// Variants such as pear or lotus are missing here on purpose of structure: they are reached only
// through fruit, herb and flower.
constexpr Shape natureShapes[] = {{"fruit", fruit},     {"herb", herb}, {"flower", flower},
                                  {"feather", feather}, {"wing", wing}, {"egg", egg}};
}

std::span<const Shape> nature() { return natureShapes; }

}

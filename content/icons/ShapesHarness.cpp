/*
 * Draws riding gear as small vector pictures around the origin, with negative y pointing up. A
 * drawing function names its colours with colors, then lays down parts, wires, lines and beads
 * from back to front, so the order of calls decides what covers what. The table at the end ties
 * each function to a name, and harness hands that table out.
 */
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

void saddle(Painter& p) {
    p.colors("leather", "vermilion", "gold");
    p.part({"M -33 -12 L 33 -12 S 38 10 36 30 S 0 42 -36 30 S -38 10 -33 -12 Z"}, p.b, dome(7, 0.7f));
    p.line({"M -31 -6 S -34 12 -31 26 S 0 36 31 26 S 34 12 31 -6"}, 2.6f, p.c, 0.75f);
    p.wire({"M 1 0 L 1 16"}, 4, p.a.darker(0.5f), dome(2));
    p.wire({"M -8 30 S -9 20 1 15 11 20 10 30 Z"}, 4, paint("steel"), dome(2));
    p.part({"M -43 -10 S -42 -34 -31 -39 S -23 -22 0 -17 22 -24 33 -42 S 44 -34 43 -10 S 22 4 0 5 -22 4 -43 -10 Z"},
           p.a, dome(13));
    p.line({"M -36 -8 S -20 -2 0 -1 20 -2 36 -8"}, 1.6f, p.c, 0.8f);
    p.wire({"M -41 -26 S -38 -38 -31 -40 M 33 -43 S 42 -38 42 -24"}, 4.5f, p.c, dome(2));
}

void bridle(Painter& p) {
    // The choice comes back as one of the listed names and is compared as text, so a name changed
    // in the list must change in the comparison too.
    const bool reins = p.choose({"headstall", "reins"}) == "reins";
    p.colors("leather", "gold", "vermilion");
    if (reins) {
        p.wire({"M 4 20 S 18 34 34 36"}, 6, p.a, dome(3));
        // The loops step down to the right: x of -8, 0 and 8 gives y of -8.4, -6 and -3.6.
        for (float x : {-8.f, 0.f, 8.f}) p.wire({"O % % 24 31", x, x * 0.3f - 6}, 6, p.a, dome(3));
        p.part({"B -12 18 12 32 4"}, p.c, dome(5));
        p.line({"M -4 18 L -4 32 M 4 18 L 4 32"}, 1.3f, p.c, 0.1f, 0.7f);
        p.wire({"O 37 36 7 7"}, 4, p.b, dome(2));
        return;
    }
    p.wire({"M -24 24 S -31 38 -20 47 0 51 20 47 31 38 24 24"}, 4.5f, p.a, dome(2));
    p.wire({"M -23 16 S -32 -14 -21 -36 0 -45 21 -36 32 -14 23 16"}, 7, p.a, dome(3));
    p.wire({"M -29 -19 S 0 -10 29 -19"}, 6, p.a, dome(3));
    p.wire({"M -27 2 S 0 11 27 2"}, 6, p.a, dome(3));
    p.wire({"M -20 19 S 0 23 20 19"}, 4, paint("steel"), dome(2));
    for (float x : {-23.f, 23.f}) {
        p.wire({"O % 19 6 6", x}, 4, p.b, dome(2));
        // The factors carry the beads out to the strap ends: 23 * 1.24 is about 28.5, close to the
        // 29 of the upper strap.
        p.bead(x * 1.24f, -19, 4.6f, p.b);
        p.bead(x * 1.14f, 2, 4, p.b);
    }
    p.part({"M 0 -22 S 7 -15 5 -8 0 2 W"}, p.c.as(Finish::Gloss), dome(5));
}

void horseshoe(Painter& p) {
    p.colors("steel", "gold");
    p.wire({"M -20 36 S -34 6 -24 -20 0 -34 24 -20 34 6 20 36"}, 17, p.a, dome(5));
    p.line({"M -21 30 S -33 6 -23 -19 0 -32 23 -19 33 6 21 30"}, 4, p.a, 0.12f, 0.6f);
    // Four places are listed for one branch and side mirrors them, which makes eight beads. Only
    // the first entry spells out std::pair; the others take their type from it.
    for (auto [x, y] : {std::pair{26.f, 20.f}, {29.f, 4.f}, {26.f, -12.f}, {14.f, -26.f}})
        for (float side : {-1.f, 1.f}) p.bead(side * x, y, 3, p.b);
}

void stirrup(Painter& p) {
    p.colors("bronze", "leather", "gold");
    p.part({"B -6 -48 6 -22 2"}, p.b, dome(4));
    p.line({"M -3 -46 L -3 -24 M 3 -46 L 3 -24"}, 1, p.c, 0.7f, 0.7f);
    p.wire({"M -27 26 S -30 -2 -14 -18 0 -22 14 -18 30 -2 27 26"}, 8, p.a, dome(4));
    p.part({"B -10 -27 10 -15 4"}, p.c, dome(4));
    p.part({"M -36 24 L 36 24 S 38 32 32 38 L -32 38 S -38 32 -36 24 Z"}, p.a, dome(6));
    p.line({"M -30 31 L 30 31"}, 2, p.c, 0.8f);
}

constexpr Shape harnessShapes[] = {
    {"saddle", saddle}, {"bridle", bridle}, {"horseshoe", horseshoe}, {"stirrup", stirrup}};
}

std::span<const Shape> harness() { return harnessShapes; }

}

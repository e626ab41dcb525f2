/*
 * Paints what is worn, from helmet to mask, and lists the pictures by name for icon descriptions.
 * A draw function settles its colours and variant early, then builds from back to front, so parts
 * whose roots must be hidden come first. The variant is a word from `p.choose` that later tests
 * compare as text, so the words in the list and in the tests must match exactly; where a chain
 * ends in a bare `else`, that branch takes the remaining word. `robe` and `imperialCap` are not in
 * the table: `armour` and `crown` hand over to them.
 */
#include "content/icons/Shapes.h"

#include <cmath>

namespace content::icons {

namespace {

// Rows of small plates.
void scales(Painter& p, float left, float right, float top, float bottom, const Paint& paint) {
    // Odd rows shift by 4, half of the 8 between plates, so that plates sit below the gaps of the
    // row above. The limits apply to a plate's anchor, not to its extent: it reaches 4 to the left
    // and 7 down. With -28, 29, -22, 18 there are six rows, from y = -22 to 13, ending at 20; even
    // rows hold 8 plates and odd rows 7.
    int row = 0;
    for (float y = top; y < bottom; y += 7, ++row)
        for (float x = left + (row % 2 ? 4 : 0); x < right; x += 8) {
            p.line({"M % % S % % % % % %", x - 4, y, x - 3, y + 5, x, y + 7, x + 3, y + 5}, 1, paint, 0.05f, 0.6f);
            p.line({"M % % L % %", x - 1.5f, y + 4, x + 1, y + 5}, 1, paint, 0.95f, 0.6f);
        }
}

void helmet(Painter& p) {
    p.colors("steel", "gold", "vermilion");
    const std::string_view crest = p.choose({"plumed", "tasselled", "winged"});
    // The gold tip below reaches y = -62, beyond the cut at 55; the move brings it to -52. It must
    // come before the first part, so that the whole helmet moves and not just the crest.
    if (crest == "tasselled") p.move(0, 10);  // room for its tip
    // The plume is drawn ahead of the shell, which then hides its root; the tassel comes after the
    // shell and hangs over it.
    if (crest == "plumed") {
        p.part({"M -3 -26 S -10 -42 2 -50 20 -50 30 -40 36 -24 S 26 -34 18 -34 10 -32 4 -24 Z"}, p.c, dome(9));
        p.line({"M 2 -32 S 8 -42 20 -42 M 0 -36 S 4 -46 16 -47"}, 1, p.c, 0.1f, 0.6f);
    }
    p.part({"M 0 0 L 28 0 S 34 20 32 36 L 0 36 W"}, p.a.darker(0.8f), dome(8));
    p.part({"M 0 4 L 19 4 S 20 26 14 38 L 0 40 W"}, paint("ink").darker(1), dome(4));
    p.part({"M 0 -32 S 18 -29 27 -12 29 6 L 0 6 W"}, p.a, dome(24));
    p.part({"M 0 -34 L 3.5 -32 L 4 4 L 0 4 W"}, p.b, dome(3));
    if (crest == "tasselled") {
        p.part({"M 0 -48 S 12 -46 18 -36 24 -18 20 -10 L 15 -17 L 11 -10 L 6 -20 L 0 -14 W"}, p.c, dome(8));
        p.line({"M 5 -42 S 13 -32 16 -18 M -5 -42 S -13 -32 -16 -18 M 0 -42 L 0 -20"}, 1.1f, p.c, 0.1f, 0.6f);
        p.part({"M 0 -62 L 4 -50 L 5 -42 L 0 -41 W"}, p.b, cut(4));
    }
    p.onBothSides([&] {
        p.part({"M 17 8 L 31 8 S 34 26 24 42 S 14 32 17 8 Z"}, p.a, dome(8));
        p.line({"M 29 14 S 30 26 23 37"}, 1.6f, p.b, 0.6f);
        if (crest == "winged")
            p.part({"M 18 4 S 26 -12 42 -26 S 44 -16 40 -12 S 42 -4 36 -2 S 36 6 28 8 Z"}, p.b, dome(6));
    });
    p.part({"M 0 -2 S 18 0 32 6 L 31 14 S 16 8 0 8 W"}, p.b, dome(5));
    p.part({"M 0 -14 S 7 -8 7 2 0 12 W"}, p.c.as(Finish::Gloss), dome(7));
}

void robe(Painter& p) {
    p.colors("azure", "gold", "ivory");
    p.part({"M 14 -34 S 30 -26 42 -4 44 8 L 28 20 S 22 4 18 -6 Z M -14 -34 S -30 -26 -42 -4 -44 8 L -28 20 S -22 4 "
            "-18 -6 Z"},
           p.a, dome(10));
    p.line({"M 42 2 L 26 15 M -42 2 L -26 15"}, 3, p.b, 0.6f);
    p.part({"M 0 -34 L 15 -36 S 22 -20 19 2 S 24 24 28 42 L 0 44 W"}, p.a, dome(13));
    // A fold starts at 0.6 of x, passes x and ends at 1.3 of it, so the cloth widens downwards: 15
    // gives 9, 15 and 19.5.
    for (float x : {-12.f, -4.f, 7.f, 15.f})
        p.line({"M % 12 S % 28 % 42", x * 0.6f, x, x * 1.3f}, 1.2f, p.a, 0.12f, 0.6f);
    p.part({"M -16 -37 L -8 -38 L 16 0 L 8 4 Z"}, p.c, dome(3));
    // The second lapel lies over the first, and the sash over the lower ends of both.
    p.part({"M 16 -37 L 8 -38 L -15 -2 L -9 4 Z"}, p.c, dome(3));
    p.part({"M 0 0 L 20 -1 L 20 10 L 0 11 W"}, p.b, dome(4));
    p.bead(0, 5, 4.5f, paint("jade"));
}

void armour(Painter& p) {
    const std::string_view variant = p.choose({"plate", "scaled", "robe"});
    // This returns before `p.colors`, since `robe` sets a palette of its own.
    if (variant == "robe") return robe(p);
    p.colors("steel", "gold", "vermilion");
    p.part({"M 0 20 L 26 18 L 31 42 S 14 44 0 40 W"}, p.c, dome(7));
    p.part({"M 0 -24 S 9 -26 12 -38 L 25 -36 S 25 -20 34 -12 S 27 2 25 24 L 0 26 W"}, p.a,
           dome(variant == "scaled" ? 14 : 20));
    if (variant == "scaled") scales(p, -28, 29, -22, 18, p.a);
    else {
        p.line({"M 0 -22 L 0 20 M -24 4 S -10 12 0 8 10 12 24 4"}, 1.4f, p.a, 0.05f, 0.7f);
        // The same creases again, lower and in a light tone, so that they look like grooves.
        p.line({"M -22 6 S -10 14 0 10 M 1.6 10 S 10 14 22 6"}, 0.9f, p.a, 1, 0.7f);
    }
    for (float x : {-12.f, 12.f}) {
        p.part({"O % -7 9 9", x}, p.b, dome(4));
        p.part({"O % -7 5.6 5.6", x}, p.a, dome(6));
    }
    p.part({"M 0 -26 S 10 -28 12 -39 L 18 -38 S 16 -22 0 -18 W"}, p.b, dome(4));
    p.part({"M 0 18 L 26 16 L 27 26 L 0 28 W"}, p.b, dome(4));
    p.part({"O 0 22 8 8"}, p.b, dome(6));
    p.bead(0, 22, 4.6f, p.c);
}

void shoulder(Painter& p) {
    p.colors("steel", "gold", "any");
    const std::string_view variant = p.choose({"round", "spiked"});
    p.part({"M 0 -24 S 10 -24 16 -30 L 20 -10 S 10 0 0 12 W"}, p.c, dome(8));
    // Inside this call the right side's coordinates serve both sides, `scales` included. The gold
    // plate is slightly larger than the steel one over it, which leaves a rim. The spike goes
    // before the rounded cap, which hides its base.
    p.onBothSides([&] {
        p.part({"M 10 -4 L 42 -4 S 46 14 47 32 S 28 42 9 33 Z"}, p.b, dome(4));
        p.part({"M 12 -4 L 40 -4 S 43 14 43 28 S 28 36 13 29 Z"}, p.a, dome(9));
        scales(p, 15, 44, -2, 26, p.a);
        if (variant == "spiked") p.part({"M 18 -22 S 30 -34 38 -48 S 46 -28 40 -12 Z"}, paint("ivory"), dome(7));
        p.part({"M 6 2 S 4 -30 26 -33 46 -22 46 4 S 26 -6 6 2 Z"}, p.a, dome(17));
        p.line({"M 7 -1 S 26 -9 45 1"}, 3.4f, p.b, 0.6f);
        p.part({"O 26 -16 8.5 8.5"}, p.b, dome(5));
        p.bead(26, -16, 4.6f, p.c);
    });
    p.bead(0, -14, 6, p.b);
}

void bracer(Painter& p) {
    p.colors("leather", "gold", "jade");
    p.turn(32);
    p.part({"M 0 -36 L 23 -38 S 22 0 15 34 L 0 37 W"}, p.a, dome(18));
    // The straps follow the taper of the arm: half their width is 21 - 0.12y, so about 23.2 at y =
    // -18 and 19.1 at y = 16.
    if (p.choose({"strapped", "scaled"}) == "scaled") scales(p, -18, 19, -24, 24, p.a);
    else
        for (float y : {-18.f, 16.f})
            p.part({"M 0 % L % % L % % L 0 % W", y, 21 - y * 0.12f, y - 2, 21 - y * 0.12f, y + 4, y + 6},
                   p.a.darker(0.9f), dome(3));
    p.part({"M 0 -42 S 14 -42 25 -45 L 25 -33 S 14 -30 0 -29 W"}, p.b, dome(5));
    p.part({"M 0 29 S 10 29 17 27 L 17 37 S 10 40 0 40 W"}, p.b, dome(5));
    p.part({"M 0 -16 L 10 0 L 0 16 W"}, p.b, dome(4));
    p.part({"M 0 -10 L 6 0 L 0 10 W"}, p.c.as(Finish::Gem), cut(6));
}

void belt(Painter& p) {
    p.colors("vermilion", "gold", "jade");
    p.part({"M -40 -10 S -30 -26 0 -28 30 -26 40 -10 L 34 0 S 20 -14 0 -15 -20 -14 -34 0 Z"}, p.a.darker(1), dome(6));
    p.part({"M -9 12 L -14 42 L -7 39 L -3 43 L 1 12 Z M 0 12 L 5 42 L 11 38 L 16 41 L 9 10 Z"}, p.a, dome(4));
    p.part({"M 0 4 S 26 4 41 -12 L 42 6 S 26 22 0 22 W"}, p.a, dome(9));
    p.line({"M -40 -7 S -24 8 0 8 24 8 40 -7 M -40 3 S -24 18 0 18 24 18 40 3"}, 1.6f, p.b, 0.65f);
    for (float x : {-29.f, 29.f}) p.bead(x, 8, 4.5f, p.b);
    if (p.choose({"round", "square"}) == "round") p.part({"O 0 13 14 14"}, p.b, dome(5));
    else p.part({"B -14 1 14 26 4"}, p.b, dome(5));
    p.part({"O 0 13 7.5 7.5"}, p.c.as(Finish::Gloss), dome(8));
    p.shine(-2.5f, 10, 3, 2);
}

void trousers(Painter& p) {
    p.colors("cloth", "gold", "leather");
    const std::string_view variant = p.choose({"wide", "armoured"});
    p.part({"M 0 -34 L 21 -34 S 30 -4 32 34 S 20 38 9 36 S 6 14 2 0 L 0 0 W"}, p.a, dome(11));
    p.line(
        {"M 0 -26 L 0 0 M 14 -20 S 20 4 20 30 M -14 -20 S -20 4 -20 30 M 8 -12 S 14 8 14 28 M -8 -12 S -14 8 -14 28"},
        1.1f, p.a, 0.1f, 0.55f);
    p.onBothSides([&] {
        if (variant == "armoured") {
            p.part({"M 5 -28 L 24 -30 S 32 -10 30 4 S 18 8 9 0 Z"}, paint("steel"), dome(7));
            p.line({"M 8 -8 S 20 -4 29 -8 M 7 -18 S 18 -14 27 -18"}, 1.2f, paint("steel"), 0.05f, 0.7f);
        }
        p.part({"M 10 28 S 22 32 31 28 L 32 40 S 20 43 10 40 Z"}, p.c, dome(5));
    });
    // The waistband comes late to cover the tops of the legs and of the thigh plates.
    p.part({"M 0 -40 L 22 -40 L 23 -29 L 0 -28 W"}, p.b, dome(4));
    p.bead(0, -34, 5, paint("vermilion"));
}

void boots(Painter& p) {
    p.colors("leather", "gold", "ivory");
    const std::string_view variant = p.choose({"tall", "feathered"});
    // The far boot comes first, darker and shifted to (12, -5); the near one follows at (-6, 5)
    // and covers part of it. Only the near boot, `i` = 1, gets feathers.
    for (int i = 0; i < 2; ++i) {
        const Paint main = i ? p.a : p.a.darker(0.7f);
        p.at({.x = i ? -6.f : 12.f, .y = i ? 5.f : -5.f}, [&] {
            p.part({"M -21 25 L 30 25 S 40 24 42 16 S 46 28 34 36 L -20 36 Z"}, p.c, dome(4));
            p.part({"M -20 -38 L 7 -38 S 5 -14 9 -5 S 24 0 34 9 S 40 14 44 8 S 46 24 34 30 L -21 30 S -17 6 -20 -38 Z"},
                   main, dome(14));
            p.line({"M -8 0 S 0 5 8 0 M -9 8 S 2 12 14 4"}, 1.3f, main, 0.05f, 0.6f);
            p.part({"M 14 2 S 22 4 27 10 S 18 18 17 30 L 9 30 S 8 12 14 2 Z"}, p.b, dome(4));
            p.part({"M -24 -42 S -8 -36 10 -42 L 9 -28 S -8 -22 -22 -28 Z"}, p.b, dome(6));
            if (i && variant == "feathered")
                p.part({"M -10 6 S -26 2 -38 -20 S -30 -16 -27 -19 S -24 -12 -19 -15 S -14 -10 -8 -8 Z"},
                       paint("ivory"), dome(5));
        });
    }
}

void necklace(Painter& p) {
    p.colors("jade", "gold", "vermilion");
    const std::string_view variant = p.choose({"beaded", "golden"});
    if (variant == "golden") p.wire({"M -26 -36 S -36 -12 -20 10 0 20 20 10 36 -12 26 -36"}, 5, p.b, dome(3));
    else
        for (int i = 0; i <= 14; ++i) {
            // `t` runs from -1 to 1 over 15 beads. The height is a parabola, from -38 at the ends
            // to 16 in the middle. The second term of x is 0 at both ends and in the middle, and
            // pushes the string outwards in between: bead 10 has t = 3/7 and lands near (19.2,
            // 6.1). The sign chosen at t = 0 does not matter, as it is multiplied by 0.
            const float t = float(i) / 7 - 1, x = t * 30 + (t > 0 ? 1 : -1) * 18 * (1 - t * t) * std::abs(t);
            // Indices 2, 5, 8, 11 and 14 get the smaller bead in the second colour.
            p.bead(x, 16 - 54 * t * t, i % 3 == 2 ? 4.f : 5.f, i % 3 == 2 ? p.b : p.a);
        }
    p.part({"M 0 8 S 12 10 15 22 8 36 0 40 W"}, p.b, dome(5));
    p.part({"M 0 14 S 8 16 9 23 5 30 0 34 W"}, (variant == "golden" ? p.a : p.c).as(Finish::Gem), dome(9));
    p.shine(-3, 20, 3, 2.4f);
}

void ring(Painter& p) {
    p.colors("gold", "vermilion", "jade");
    p.turn(14);
    const std::string_view stone = p.choose({"round", "square", "dragon"});
    // The band comes before the collar and the stone, so that they cover its top, which lies
    // between about y = -13.5 and -4.5.
    p.wire({"O 0 13 23 22"}, 9, p.a, dome(5));
    p.line({"A 0 13 25 110 60"}, 1.2f, p.a, 0.1f, 0.5f);
    p.part({"M 0 -2 L 15 -8 S 18 -16 15 -20 L 0 -20 W"}, p.a, dome(5));
    if (stone == "round") p.part({"O 0 -21 15 14"}, p.b.as(Finish::Gem), dome(14));
    else if (stone == "square")
        p.part({"M 0 -37 L 11 -37 L 17 -29 L 17 -17 L 10 -9 L 0 -9 W"}, p.b.as(Finish::Gem), cut(8));
    else {
        p.part({"M -20 -16 S -30 -34 -14 -42 S -18 -30 -8 -26 L 8 -26 S 18 -30 14 -42 S 30 -34 20 -16 S 8 -8 0 -6 S -8 "
                "-8 -20 -16 Z"},
               p.a, dome(7));
        p.part({"O 0 -19 8 9"}, p.b.as(Finish::Gem), dome(9));
    }
    p.shine(-5, -26, 5, 3.5f);
}

void pendant(Painter& p) {
    p.colors("jade", "gold", "any");
    const std::string_view variant = p.choose({"disc", "lock", "drop"});
    p.wire({"M 0 -18 S -9 -27 0 -34 9 -27 0 -18"}, 2.8f, p.c, dome(2));
    // Cord and tassel go behind the stone; the bead at the end of the function covers the place
    // where cord and stone meet.
    p.tassel(0, 21, 18, p.c);
    if (variant == "disc") {
        // A stroke 14 wide on a radius of 14 covers 7 to 21, which leaves a round hole of radius 7
        // in the middle without cutting it out.
        p.wire({"O 0 0 14 14"}, 14, p.a, dome(6));
        p.line({"O 0 0 18 18 O 0 0 10 10"}, 1, p.a, 0.12f, 0.6f);
        p.around(8, [&] { p.line({"M -2 -14 S 0 -16 2 -14 0 -12"}, 1.2f, p.a, 0.1f, 0.7f); });
    } else if (variant == "lock") {
        p.part({"M 0 -14 S 8 -22 18 -18 26 -8 20 4 12 18 0 20 W"}, p.a, dome(8));
        p.line({"M 0 -8 S 6 -14 14 -12 18 -4 14 2 8 12 0 14 -8 12 -14 2 -18 -4 -14 -12 -6 -14 0 -8"}, 1.4f, p.b, 0.7f);
        p.bead(0, 1, 4, p.b);
    } else {
        p.part({"M 0 -22 S 8 -10 17 2 12 20 0 22 W"}, p.a, dome(15));
        p.line({"M -8 8 S -2 2 4 6 6 14 0 14 -4 10 0 9"}, 1.6f, p.a, 0.1f, 0.7f);
        p.shine(-6, -2, 4, 6);
    }
    p.bead(0, -21, 4, p.b);
}

// A board over a cap, with strings of beads on both sides.
void imperialCap(Painter& p) {
    // The strings and the board's edge use `p.a`, `p.b` and `p.c`, so the caller must have set the
    // colours.
    const Paint cap = paint("ink");
    p.part({"M 0 -22 L 20 -22 S 27 4 25 26 S 12 33 0 33 W"}, cap, dome(14));
    p.part({"M 0 12 S 16 12 26 8 L 27 24 S 14 31 0 31 W"}, p.a, dome(5));
    p.part({"M 0 10 L 7 20 L 0 30 W"}, p.b.as(Finish::Gem), cut(6));
    p.part({"B -36 0 36 5 2"}, p.a, dome(3));
    for (float x : {-38.f, -29.f, -20.f, 20.f, 29.f, 38.f}) {
        p.wire({"M % -24 L % 14", x, x}, 1.2f, p.a, dome(1));
        for (int i = 0; i < 4; ++i) p.bead(x, -13 + 9 * float(i), 3.4f, i % 2 ? p.c : p.b);
    }
    // The board reaches down to y = -22 and so hides the upper ends of the strings, which start at
    // -24.
    p.part({"M 0 -38 L 34 -38 L 46 -22 L 0 -22 W"}, cap, dome(4));
    p.line({"M -34 -36 L 34 -36 L 43 -24 L -43 -24 L -34 -36"}, 2, p.a, 0.65f);
}

void crown(Painter& p) {
    p.colors("gold", "vermilion", "jade");
    const std::string_view variant = p.choose({"imperial", "lotus", "spired"});
    // Unlike `robe`, the cap shares this palette, so the return comes after `p.colors`.
    if (variant == "imperial") return imperialCap(p);
    p.part({"M 0 10 S 20 10 32 2 L 30 12 S 16 22 0 22 W"}, p.a.darker(1), dome(5));
    if (variant == "spired")
        p.part({"M 0 -40 S 4 -22 10 -14 L 22 -30 S 22 -14 27 -8 L 42 -20 S 38 8 34 26 S 16 34 0 34 W"}, p.a, dome(9));
    else {
        p.onBothSides([&] {
            p.part({"M 20 26 S 42 10 42 -16 S 26 -10 18 8 Z"}, p.a, dome(8));
            p.part({"M 6 26 S 28 4 24 -28 S 8 -18 4 6 Z"}, p.a, dome(8));
        });
        p.part({"M 0 -42 S 12 -22 13 0 0 28 W"}, p.a, dome(9));
        p.part({"M 0 16 S 20 16 34 12 L 32 28 S 16 36 0 36 W"}, p.a, dome(5));
    }
    p.line({"M -33 17 S -16 25 0 25 16 25 33 17"}, 1.3f, p.a, 0.08f, 0.7f);
    p.part({"M 0 -16 L 7 -4 L 0 10 W"}, p.b.as(Finish::Gem), cut(7));
    for (float x : {-22.f, 22.f}) p.bead(x, 8, 4.2f, p.c);
    // The beads sit on the five points: 0 gets y = -40, 22 gets 22 * 22 = 484 and so -30, and 40
    // gets 1600, over 900, and so -20. The square treats left and right alike.
    if (variant == "spired")
        for (float x : {-40.f, -22.f, 0.f, 22.f, 40.f}) p.bead(x, x == 0 ? -40 : x * x > 900 ? -20 : -30, 3.6f, p.b);
}

void mask(Painter& p) {
    p.colors("ivory", "vermilion", "gold");
    const std::string_view face = p.choose({"fox", "demon", "opera"});
    const Paint dark = paint("ink").darker(1);
    if (face == "fox") p.part({"M 0 -18 S 10 -20 14 -26 L 30 -46 S 36 -20 32 -2 14 28 0 40 W"}, p.a, dome(18, 0.8f));
    else {
        // Horns go before the face, which covers their roots.
        if (face == "demon")
            p.part({"M 14 -20 S 22 -30 20 -46 S 38 -34 28 -10 Z M -14 -20 S -22 -30 -20 -46 S -38 -34 -28 -10 Z"}, p.c,
                   dome(6));
        p.part({"M 0 -36 S 20 -35 31 -18 30 10 18 32 0 41 W"}, p.a, dome(20, 0.8f));
    }
    // Both faces other than the fox have painted brows and cheeks; the demon differs from the
    // opera face in its horns, its fangs and the colour of cheeks and mouth.
    p.onBothSides([&] {
        if (face == "fox") {
            p.inlay({"M 21 -24 L 28 -36 S 30 -24 28 -14 Z"}, p.b, dome(4));
            p.line({"M 10 14 L 24 8 M 10 18 L 22 16"}, 1.6f, p.b, 0.4f);
        } else {
            p.inlay({"M 3 -16 S 14 -32 27 -22 S 16 -20 8 -10 Z"}, p.b, dome(4));
            p.inlay({"M 14 14 S 26 6 28 -2 S 26 18 16 26 Z"}, face == "demon" ? p.c : p.b, dome(4));
        }
        p.inlay({"M 6 0 S 14 -10 24 -9 S 20 2 6 0 Z"}, dark, dome(2));
        p.line({"M 5 -2 S 14 -13 26 -11"}, 2, p.b, 0.3f);
    });
    p.inlay({"M 0 -30 L 4 -20 L 0 -12 W"}, p.c, dome(3));
    if (face == "fox") p.inlay({"M 0 24 L 5 24 L 0 31 W"}, dark, dome(2));
    else {
        p.line({"M -4 12 S 0 15 4 12"}, 1.6f, p.a, 0.1f);
        p.inlay({"M 0 21 S 10 18 15 20 S 8 31 0 31 W"}, face == "demon" ? dark : p.b, dome(3));
        if (face == "demon") p.shade({"M -11 20 L -8 28 L -5 21 Z M 11 20 L 8 28 L 5 21 Z"}, paint("ivory"), 0.9f);
    }
}

constexpr Shape clothesShapes[] = {{"helmet", helmet},   {"armour", armour},     {"shoulder", shoulder},
                                   {"bracer", bracer},   {"belt", belt},         {"trousers", trousers},
                                   {"boots", boots},     {"necklace", necklace}, {"ring", ring},
                                   {"pendant", pendant}, {"crown", crown},       {"mask", mask}};
}

std::span<const Shape> clothes() { return clothesShapes; }

}

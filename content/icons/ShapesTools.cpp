/*
 * Draws tools, instruments and festive objects in layers on a Painter and lists them by name for
 * tools(). Parts that should look farther away are drawn first, and later parts cover the joins,
 * so moving a call changes what hides what. A turn made on the painter tilts what is drawn after
 * it, which lets a shape keep one part straight and tilt another. Variants picked with choose swap
 * single parts or, for the clock, the whole drawing. emblem is a helper shared by flag and banner
 * and has no entry in the table.
 */
#include "content/icons/Shapes.h"

#include <cmath>

namespace content::icons {

namespace {

void key(Painter& p) {
    p.colors("gold", "vermilion");
    p.turn(40);
    p.part({"B -4 -14 4 50 2"}, p.a, dome(4));
    p.part({"M 2 26 L 18 26 L 18 33 L 11 33 L 11 38 L 18 38 L 18 46 L 2 46 Z"}, p.a, cut(4));
    // The variant is needed twice, for the bow here and for the height of the bead at the end.
    const bool clover = p.choose({"ring", "clover"}) == "clover";
    if (!clover) p.wire({"O 0 -30 14 14"}, 8, p.a, dome(4));
    else
        for (float angle : {-90.f, 90.f, 0.f})
            p.at({.y = -24, .turn = angle}, [&] { p.wire({"O 0 -14 7 8"}, 6, p.a, dome(3)); });
    p.part({"B -8 -14 8 -7 2"}, p.a, dome(3));
    p.bead(0, clover ? -24 : -30, 5.5f, p.b);
}

void drum(Painter& p) {
    p.colors("vermilion", "ivory", "gold");
    // The sticks go first, so the drum and its skin cover their lower ends.
    p.onBothSides([&] {
        p.turn(38);
        p.part({"B -2 -58 2 -8 2"}, paint("wood"), dome(2));
        p.bead(0, -56, 6, p.c);
    });
    p.part({"M 0 -14 L 32 -14 S 39 2 38 18 30 32 16 39 0 41 W"}, p.a, dome(22));
    // Every number carries the f suffix because the list's type is deduced from its elements,
    // which must agree.
    for (float x : {-33.f, -20.f, -7.f, 7.f, 20.f, 33.f}) {
        // Follows an ellipse 40 wide each way and 9 deep, so the studs curve round the drum: x 7
        // drops 8.9, x 33 drops 5.1. Beyond 40 the root would be of a negative number.
        const float drop = 9 * std::sqrt(1 - x * x / 1600);
        p.bead(x * 0.96f, -4 + drop, 2.6f, p.c);
        p.bead(x * 0.9f, 27 + drop, 2.6f, p.c);
    }
    p.part({"O 0 -14 34 13"}, p.c, dome(3));
    p.part({"O 0 -15 30 10.5"}, p.b, dome(10, 0.5f));
    p.line({"O 0 -15 12 4"}, 1.6f, p.a, 0.4f, 0.8f);
}

void bell(Painter& p) {
    p.colors("bronze", "gold", "vermilion");
    p.wire({"O 0 -34 7 7"}, 4.5f, p.b, dome(2));
    // Drawn before the body and lip, so that just the lower part of the clapper shows beneath
    // them.
    p.bead(0, 34, 7, p.b);
    p.part({"M 0 -32 S 11 -30 18 -20 21 -2 25 14 33 28 L 0 32 W"}, p.a, dome(22));
    p.line({"M -21 -6 S 0 0 21 -6 M -25 10 S 0 17 25 10"}, 2.2f, p.b, 0.75f, 0.9f);
    // The outer beads sit 1.4 higher than the middle one, at y 2.6 against 4.
    for (float x : {-14.f, 0.f, 14.f}) p.bead(x, 4 - std::fabs(x) * 0.1f, 3, p.b);
    p.part({"M 0 24 S 20 24 34 20 L 35 30 S 18 36 0 36 W"}, p.a, dome(5));
    if (p.choose({"plain", "ribboned"}) == "ribboned") {
        p.part({"M 0 -28 S 14 -36 24 -30 S 22 -20 0 -22 W"}, p.c, dome(5));
        p.bead(0, -26, 4.5f, p.c);
    }
}

// Picks its own sign, independent of the cloth it is placed on. The last branch catches every
// other name, so a further sign needs a branch of its own.
void emblem(Painter& p, float x, float y, float size, const Paint& paint) {
    const std::string_view kind = p.choose({"sun-sign", "cloud-sign", "star-sign"});
    p.at({.x = x, .y = y, .scale = size}, [&] {
        if (kind == "sun-sign") {
            p.inlay({"O 0 0 10 10"}, paint, dome(6));
            p.line({"O 0 0 14 14"}, 1.8f, paint, 0.7f);
        } else if (kind == "cloud-sign") {
            p.line({"M -14 7 S -18 -4 -9 -7 -2 -1 -7 3 M 14 7 S 18 -4 9 -7 2 -1 7 3 M -14 8 S 0 13 14 8 M -7 -8 S 0 "
                    "-16 7 -8"},
                   2.8f, paint, 0.7f);
        } else {
            p.inlay({"M 0 -15 L 4 -5 L 15 -4 L 6 3 L 9 14 L 0 8 W"}, paint, cut(6));
        }
    });
}

void flag(Painter& p) {
    p.colors("vermilion", "gold", "wood");
    p.turn(6);
    p.part({"B -33 -40 -28 44 2"}, p.c, dome(3));
    p.bead(-30.5f, -42, 5, p.b);
    // Both cloths share the edge at the pole, from y -36 to 14. Its middle is y -11, where the
    // emblem goes in either case.
    if (p.choose({"triangle", "swallow"}) == "triangle") {
        p.part({"M -28 -36 S -10 -36 8 -26 26 -16 40 -10 S 22 -2 4 6 -14 16 -28 14 Z"}, p.a, dome(7));
        p.line({"M -26 -33 S -8 -32 8 -22 34 -11 M -26 11 S -8 12 6 2 34 -9"}, 2, p.b, 0.7f);
    } else {
        p.part({"M -28 -36 S -10 -42 6 -36 24 -32 40 -38 L 32 -14 L 40 10 S 22 16 6 10 -12 8 -28 14 Z"}, p.a, dome(7));
        p.line({"M -26 -32 S -10 -38 6 -32 24 -28 35 -33 M -26 10 S -12 4 6 6 22 12 35 7"}, 2, p.b, 0.7f);
    }
    emblem(p, -8, -11, 0.85f, p.b);
}

void banner(Painter& p) {
    p.colors("azure", "gold", "wood");
    p.part({"M -26 -34 L 26 -34 L 27 38 L 13 28 L 0 43 L -13 28 L -27 38 Z"}, p.a, dome(7));
    p.line({"M -21 -32 L -21 27 L -13 21 L 0 35 L 13 21 L 21 27 L 21 -32"}, 1.8f, p.b, 0.7f);
    // The rod covers the top of the cloth, which is why the trim line above is left open there.
    p.part({"B -36 -40 36 -32 3"}, p.c, dome(4));
    for (float x : {-37.f, 37.f}) {
        // Tassel before bead, so the bead hides the point where the tassel starts.
        p.tassel(x, -33, 22, p.b);
        p.bead(x, -36, 5, p.b);
    }
    emblem(p, 0, -4, 1.15f, p.b);
}

void lantern(Painter& p) {
    p.colors("vermilion", "gold", "amber");
    // The glow lies behind everything, and the two caps at the end close the top and bottom of
    // either body.
    p.glow(0, 0, 46, p.c, 0.9f);
    p.wire({"M 0 -44 L 0 -34"}, 2, p.b, dome(1));
    p.tassel(0, 28, 16, p.a);
    const bool round = p.choose({"round", "palace"}) == "round";
    if (round) {
        p.part({"M 0 -28 S 26 -28 37 -4 24 22 0 23 W"}, p.a, dome(26, 0.8f));
        p.shine(0, 0, 22, 19, 0.34f);
        // Each pass draws a mirrored pair of ribs. The middle control point is pushed out by 1.12,
        // so w 25 reaches for 28 and the rib bulges with the paper.
        for (float w : {12.f, 25.f})
            p.line(
                {"M 0 -27 S % -18 % -3 % 14 0 22 M 0 -27 S % -18 % -3 % 14 0 22", w, w * 1.12f, w, -w, -w * 1.12f, -w},
                1.2f, p.b, 0.7f, 0.75f);
    } else {
        p.part({"M 0 -26 L 20 -26 L 27 -2 L 20 22 L 0 22 W"}, p.a, cut(9, 0.7f));
        p.inlay({"M 0 -20 L 9 -20 L 12 -2 L 9 16 L 0 16 W"}, p.c, dome(9));
        p.part({"M 0 -36 L 16 -34 S 26 -28 36 -31 L 32 -21 L 0 -21 W"}, p.b, dome(5));
    }
    p.part({"M 0 -34 L 15 -34 L 17 -25 L 0 -25 W"}, p.b, dome(4));
    p.part({"M 0 19 L 17 19 L 14 28 L 0 28 W"}, p.b, dome(4));
}

void firework(Painter& p) {
    p.colors("vermilion", "gold", "azure");
    p.at({.x = 10, .y = -12}, [&] {
        p.around(12, [&](int i) {
            // Even rays are long and odd ones short, each kind in its own colour. An even number
            // of rays keeps that alternation unbroken round the circle.
            const float far = i % 2 ? 22 : 31;
            p.light({"M 0 -8 L 2.2 % L 0 % W", -far + 3, -far}, i % 2 ? p.c : p.b, 3, 4);
        });
    });
    p.at({.x = -12, .y = 16, .turn = 32}, [&] {
        // The stick starts at y 8, inside the tube that ends at 18, so no gap shows between them.
        p.part({"B -2 8 2 36 1"}, paint("wood"), dome(2));
        p.part({"B -9 -14 9 18 2"}, p.a, dome(9));
        p.part({"M 0 -32 L 13 -12 L 0 -12 W"}, p.b, dome(9));
        p.line({"M -10 -2 L 10 -8 M -10 8 L 10 2 M -10 18 L 10 12"}, 2.6f, p.b, 0.7f);
    });
}

void map(Painter& p) {
    p.colors("ivory", "leaf", "vermilion");
    p.part({"M -40 -26 L -14 -34 L 13 -25 L 40 -33 L 40 25 L 13 34 L -14 25 L -40 33 Z"}, p.a, dome(4, 0.7f));
    p.inlay({"M -36 8 S -24 -12 -14 -4 0 4 10 -8 26 -18 36 -10 L 36 22 L 13 30 L -14 21 L -36 28 Z"}, p.b,
            dome(4, 0.5f));
    p.inlay({"M -36 -18 S -20 -14 -8 -26 L -14 -30 L -36 -23 Z"}, paint("azure"), dome(3, 0.5f));
    // Shades the middle panel between the folds at x -14 and 13. These edges repeat corners of the
    // paper outline and must move with it.
    p.shade({"M -14 -34 L 13 -25 L 13 34 L -14 25 Z"}, paint("ink"), 0, 0.16f);
    p.line({"M -14 -33 L -14 24 M 13 -24 L 13 33"}, 1.1f, p.a, 0, 0.6f);
    // Only the first entry spells out the pair type; the others are converted to it. The dots lead
    // from the left towards the pin, whose point is at (20, 14).
    for (auto [x, y] : {std::pair{-29.f, 18.f}, {-21.f, 11.f}, {-12.f, 9.f}, {-3.f, 12.f}, {5.f, 10.f}})
        p.shade({"O % % 2.3 2", x, y}, p.c, 0.45f);
    p.part({"M 20 14 S 8 -4 9 -12 20 -24 31 -12 20 14 Z"}, p.c, dome(9));
    p.bead(20, -11, 4.4f, paint("ivory"));
}

void compass(Painter& p) {
    p.colors("gold", "ivory", "vermilion");
    p.part({"O 0 0 41 41"}, p.a, dome(6));
    p.part({"O 0 0 32 32"}, p.b, dome(5, 0.6f));
    // Every fourth of the 16 marks is longer and thicker, reaching in to 22 instead of 26.
    p.around(
        16, [&](int i) { p.line({"M 0 -30 L 0 %", i % 4 ? -26.f : -22.f}, i % 4 ? 1.4f : 2.6f, paint("ink"), 0.25f); });
    p.line({"O 0 0 18 18"}, 1, paint("ink"), 0.25f, 0.5f);
    // Turned only after the dial is finished, so the needle swings while the marks stay upright.
    p.turn(p.vary(20, 50));
    p.part({"M 0 -27 L 6.5 0 L 0 0 W"}, p.c, cut(6));
    p.part({"M 0 27 L 6.5 0 L 0 0 W"}, paint("steel"), cut(6));
    p.bead(0, 0, 4.5f, p.a);
}

void anvil(Painter& p) {
    p.colors("iron", "wood", "flame");
    p.part({"M 0 18 L 25 18 L 31 42 L 0 42 W"}, p.b, dome(6));
    p.part({"M -22 -16 L 26 -16 L 12 4 S 12 14 24 22 L -24 22 S -12 14 -12 4 Z"}, p.a, cut(8));
    p.part({"M -44 -24 S -30 -26 -20 -26 L 34 -26 L 34 -10 L -18 -9 S -36 -10 -44 -24 Z"}, p.a, cut(7));
    // The hot piece rests on the top face at y -26 and is drawn over it, with the sparks above.
    p.light({"B -6 -33 26 -27 2"}, p.c, 3, 6);
    p.spark(-12, -34, 7);
    p.spark(32, -36, 6);
}

void seal(Painter& p) {
    p.colors("jade", "vermilion", "gold");
    const Paint stone = p.a.as(Finish::Gloss);
    p.part({"M -30 6 L 30 6 L 33 32 L -33 32 Z"}, stone, dome(7));
    p.part({"M -33 31 L 33 31 L 32 40 L -32 40 Z"}, p.b, dome(3));
    p.line({"M -26 14 L 26 14 M -27 25 L 27 25"}, 1.8f, p.c, 0.7f);
    // The grip reaches down to y 8, past the top of the block at 6, so the two join without a gap.
    p.part({"M 0 -40 S 16 -39 20 -26 18 -10 22 7 L 0 8 W"}, stone, dome(9));
    p.inlay({"O 0 -18 8 9"}, paint("ink").darker(1), dome(3));
    p.wire({"M 0 -18 S 20 -24 30 -8"}, 3.4f, p.b, dome(1));
    p.tassel(30, -4, 26, p.b);
}

void clock(Painter& p) {
    p.colors("gold", "ivory", "azure");
    if (p.choose({"dial", "hourglass"}) == "dial") {
        p.part({"O 0 0 41 41"}, p.a, dome(7));
        p.part({"O 0 0 32 32"}, p.b, dome(5, 0.6f));
        p.around(12, [&](int i) {
            p.line({"M 0 -28 L 0 %", i % 3 ? -25.f : -21.f}, i % 3 ? 1.8f : 3.4f, paint("ink"), 0.2f);
        });
        // The hands show about one minute to four: this one points 120 degrees clockwise from the
        // top, and the longer one 5 degrees short of it.
        p.wire({"M 0 0 L 14 8"}, 4, p.c, dome(2));
        p.wire({"M 0 0 L -2 -21"}, 3.4f, p.c, dome(2));
        p.bead(0, 0, 4.5f, p.a);
        return;
    }
    p.part({"M 0 -34 L 22 -34 S 22 -12 5 0 S 22 12 22 34 L 0 34 W"}, paint("crystal").darker(0.3f), dome(12));
    p.inlay({"M 0 -16 L 16 -17 S 10 -6 3 0 L 2 20 S 12 22 19 33 L 0 33 W"}, p.c.as(Finish::Gem), dome(8));
    p.shine(-11, -22, 3, 8);
    p.shine(-13, 22, 3, 7);
    // Each % takes the next argument in reading order, so only the left and right sides vary here.
    // The plates drawn next vary top and bottom instead, and cover the ends of posts and glass.
    for (float x : {-26.f, 26.f}) p.part({"B % -36 % 36 2", x - 2.5f, x + 2.5f}, p.a, dome(3));
    for (float y : {-38.f, 38.f}) p.part({"B -32 % 32 % 3", y - 5, y + 5}, p.a, dome(5));
}

void trophy(Painter& p) {
    p.colors("gold", "vermilion", "wood");
    // Handles come first so that the cup covers their ends.
    p.onBothSides([&] { p.wire({"M 22 -28 S 42 -32 38 -12 18 2"}, 5, p.a, dome(3)); });
    p.part({"M 0 26 L 20 26 L 23 41 L 0 41 W"}, p.c, dome(5));
    p.part({"M 0 4 L 5 4 S 5 18 15 27 L 0 28 W"}, p.a, dome(7));
    p.part({"M 0 -36 L 27 -36 S 28 -6 12 6 0 10 W"}, p.a, dome(20));
    p.part({"O 0 -36 28 5"}, p.a.darker(0.6f), dome(3));
    p.inlay({"M 0 -25 L 4 -16 L 14 -15 L 6 -9 L 9 0 L 0 -5 W"}, p.b, cut(6));
    p.shine(-17, -18, 4, 9);
}

void gear(Painter& p) {
    p.colors("gold", "azure");
    p.around(8, [&] { p.part({"M 0 -42 L 6 -42 L 9.5 -26 L 0 -26 W"}, p.a, cut(5)); });
    // A ring of radius 22 and thickness 17 covers 13.5 to 30.5, hiding the inner ends of the teeth
    // at 26 and leaving a gap round the hub of radius 10.
    p.wire({"O 0 0 22 22"}, 17, p.a, dome(6));
    p.around(8, [&] { p.line({"M 0 -31 L 0 -37"}, 6, p.a, 0.62f, 0.55f); });
    p.part({"O 0 0 10 10"}, p.b.as(Finish::Gloss), dome(10));
    p.shine(-3, -4, 4, 3);
}

void bag(Painter& p) {
    p.colors("leather", "gold", "vermilion");
    p.part({"M 0 -20 L 16 -20 S 24 -30 22 -40 S 12 -34 8 -40 S 2 -34 0 -36 W"}, p.a, dome(7));
    p.part({"M 0 -20 L 13 -20 S 38 0 38 22 26 40 0 41 W"}, p.a, dome(24));
    p.line({"M -8 -14 S -18 -4 -20 8 M 9 -14 S 20 -4 22 8 M 2 -14 L 3 -4"}, 1.4f, p.a, 0.1f, 0.6f);
    // The cord lies over the seam at y -20, where neck and body meet.
    p.wire({"M -15 -20 S 0 -14 15 -20"}, 5, p.c, dome(3));
    p.tassel(14, -18, 22, p.c);
    p.part({"O -3 14 12 12"}, p.b, dome(4));
    p.part({"B -6.5 10.5 .5 17.5 .5"}, p.a.darker(1), dome(2));
}

// A shape can be reached through tools() only if it has a row here.
constexpr Shape toolsShapes[] = {
    {"key", key},         {"drum", drum},         {"bell", bell},     {"flag", flag},       {"banner", banner},
    {"lantern", lantern}, {"firework", firework}, {"map", map},       {"compass", compass}, {"anvil", anvil},
    {"seal", seal},       {"clock", clock},       {"trophy", trophy}, {"gear", gear},       {"bag", bag}};
}

std::span<const Shape> tools() { return toolsShapes; }

}

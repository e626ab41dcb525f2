/*
 * Draws skill pictures from glowing shapes and the three backgrounds that make up a second table.
 * A skill function sets its colours, usually scatters embers, picks a variant and layers light
 * from the wide outer shape to the small bright core. Turns and moves made directly on the painter
 * hold until the function ends, while those given to at cover only its block. Whether embers is
 * called before or after such a turn therefore decides if the sparks turn with the picture.
 */
#include "content/icons/Shapes.h"

#include <cmath>
#include <tuple>

namespace content::icons {

// Most skill icons glow: white at the core, coloured at the edges, without outlines.
namespace {

// Sparks fall in a square reaching spread to each side of the current origin, not in a circle.
// Position and size come from vary, called in the order x, y, r for each spark, and a count of 0
// draws none.
void embers(Painter& p, int count, float spread, const Paint& paint) {
    for (int i = 0; i < count; ++i) {
        const float x = p.vary(-spread, spread), y = p.vary(-spread, spread), r = p.vary(0.8f, 2.2f);
        p.light({"O % % % %", x, y, r, r}, paint, 2, 3);
    }
}

void crescent(Painter& p, float size, const Paint& paint) {
    p.at({.scale = size},
         [&] { p.light({"M -44 16 S -22 34 6 22 34 -10 36 -44 S 20 -16 -2 2 -26 16 -44 16 Z"}, paint, 8, 9); });
}

void slash(Painter& p) {
    p.colors("azure", "amber");
    const std::string_view variant = p.choose({"single", "double", "crossed"});
    embers(p, 9, 38, p.a);
    if (variant == "single") {
        // The tilt comes after the embers, so only the blade strokes follow it, by up to 12
        // degrees either way.
        p.turn(p.vary(-12, 12));
        p.move(-1, 4);
        crescent(p, 0.98f, p.a);
        p.light({"M -34 2 S -12 2 2 -10 18 -28 20 -38 S 8 -18 -4 -12 -20 0 -34 2 Z"}, p.a.darker(0.2f), 5, 4);
        p.light({"M -10 38 S 12 34 26 18 37 -2 40 -14 S 34 10 24 22 4 38 -10 38 Z"}, p.a, 3, 4);
    } else if (variant == "double") {
        // The first crescent is placed with at, so its offset is gone again when the second is
        // moved the opposite way and turned by 180. The two then face each other around the
        // origin.
        p.at({.x = 7, .y = 8}, [&] { crescent(p, 0.86f, p.a); });
        p.move(-7, -8);
        p.turn(180);
        crescent(p, 0.86f, p.b);
    } else
        p.onBothSides([&](float side) {
            // The turn sits inside the mirrored block, so one side leans right and the other left
            // and the two strokes cross. The sign of side also picks the paint.
            p.turn(45);
            p.light({"M 0 -60 S 8 -20 8 6 0 60 S -3 20 -3 0 0 -60 Z"}, side < 0 ? p.b : p.a, 6, 8);
            p.light({"M 13 -36 S 16 -10 12 26 S 12 -6 13 -36 Z"}, side < 0 ? p.b : p.a, 3, 3);
        });
}

void whirl(Painter& p) {
    p.colors("jade", "ivory");
    // Every name but threefold gives four arms, so a new variant needs its own case here.
    const int arms = p.choose({"threefold", "fourfold"}) == "threefold" ? 3 : 4;
    embers(p, 8, 38, p.a);
    p.around(arms, [&] {
        p.light({"M -8 -6 S -14 -30 8 -38 34 -30 42 -6 S 28 -24 12 -24 -2 -16 -8 -6 Z"}, p.a, 7, 7);
        p.light({"M -2 -13 S 12 -22 27 -11 S 12 -15 -2 -13 Z"}, p.b, 3, 4);
    });
    p.light({"O 0 0 5 5"}, p.a, 5, 9);
}

void thrust(Painter& p) {
    p.colors("amber", "vermilion");
    // Everything below is drawn pointing straight up and this turn aims it at the upper right.
    p.turn(45);
    const std::string_view variant = p.choose({"ray", "blade"});
    for (auto [x, top, end] :
         {std::tuple{-14.f, -8.f, 44.f}, {14.f, -14.f, 38.f}, {-24.f, 8.f, 34.f}, {24.f, 2.f, 40.f}})
        p.light({"M % % S % % % % % % % % Z", x, top, x + 2.4f, top + 10, x, end, x - 2.4f, top + 10, x, top}, p.b, 3,
                4);
    p.light({"M 0 -58 S 11 -34 9 -14 4 20 0 56 W"}, p.a, 8, 10);
    // Each arrowhead hangs from its tip at y and gets wider lower down: the right half for y = -30
    // runs through (0, -30), (15, -4), (11, -3) and (0, -23), while y = -12 reaches out to 20.4.
    for (float y : {-30.f, -12.f})
        p.light({"M 0 % L % % L % % L 0 % W", y, 24 + y * 0.3f, y + 26, 20 + y * 0.3f, y + 27, y + 7}, p.a, 3, 4);
    if (variant == "blade") p.part({"M 0 -60 S 9 -44 11 -32 4 -8 L 0 -2 W"}, paint("steel"), cut(10));
}

void lightning(Painter& p) {
    p.colors("thunder", "amber");
    const std::string_view variant = p.choose({"bolt", "forked"});
    // These thin branches belong to both variants and go under the main bolts.
    for (auto path : {"M 4 -20 L 24 -8 L 18 2 L 36 18", "M -8 4 L -26 10 L -20 20 L -34 34",
                      "M -2 -30 L -22 -24 L -20 -12 L -36 -6"})
        p.light({path}, p.a, 2, 4, 2.2f);
    if (variant == "bolt") p.light({"M 14 -46 L -18 4 L -2 3 L -14 46 L 24 -10 L 6 -8 L 30 -46 Z"}, p.a, 8, 9);
    else
        for (float x : {-15.f, 15.f})
            p.at({.x = x, .y = x * 0.3f, .turn = x * -0.7f}, [&] {
                // Narrowed to 0.8 so that two bolts fit side by side. The left one sits at (-15,
                // -4.5) turned by 10.5 degrees and the right one at (15, 4.5) turned by -10.5, so
                // their tops lean together and their feet spread.
                p.scale(0.8f, 0.92f);
                p.light({"M 4 -46 L -13 4 L -1 3 L -9 46 L 15 -10 L 4 -8 L 16 -46 Z"}, x < 0 ? p.a : p.b, 7, 8);
            });
}

void flame(Painter& p, const Paint& paint) {
    p.light({"M 0 42 S -28 40 -31 16 -22 -4 -20 -20 S -12 -14 -10 -4 S -8 -26 6 -44 S 8 -26 18 -14 S 24 -20 23 -28 S "
             "36 -4 31 20 18 42 0 42 Z"},
            paint, 20, 9);
    // The inner tongue uses the same ramp moved along by one step. The last entry is repeated to
    // keep five, so a paint passed in must have a ramp of at least five entries.
    p.light({"M 0 40 S -16 38 -16 22 -6 6 -2 -10 S 4 2 9 6 S 18 18 15 30 0 40 0 40 Z"},
            {{paint.ramp[1], paint.ramp[2], paint.ramp[3], paint.ramp[4], paint.ramp[4]}}, 8, 4);
}

void fire(Painter& p) {
    p.colors("flame", "amber");
    embers(p, 8, 40, p.a);
    // The blaze returns before the turn below, so it stands upright; only the ball with its trail
    // is tilted.
    if (p.choose({"blaze", "ball"}) == "blaze") {
        flame(p, p.a);
        return;
    }
    p.turn(45);
    p.light({"M 0 40 S -22 38 -24 18 -14 -8 -16 -34 S -6 -24 -4 -14 S 0 -40 6 -54 S 8 -28 12 -18 S 18 -24 20 -34 S 26 "
             "0 24 18 20 38 0 40 Z"},
            p.a, 20, 9);
    p.light({"O 0 18 14 14"}, p.b, 10, 5);
}

void ice(Painter& p) {
    p.colors("ice", "azure");
    const std::string_view variant = p.choose({"flake", "spikes"});
    embers(p, 8, 40, p.a);
    if (variant == "flake")
        p.around(6, [&] {
            p.light({"M 0 -4 L 5 -14 L 0 -44 W"}, p.a, 5, 5);
            p.light({"M 0 -22 L 12 -34 M 0 -22 L -12 -34 M 0 -13 L 8 -20 M 0 -13 L -8 -20"}, p.a, 2, 3, 2.6f);
        });
    else
        for (auto [angle, length] : {std::pair{-52.f, 46.f}, {50.f, 48.f}, {-26.f, 66.f}, {27.f, 64.f}, {0.f, 80.f}})
            p.at({.y = 42, .turn = angle}, [&] {
                // A spike grows from its base at y = 42 and is widest at 0.62 of its length. The
                // upright one, 80 long, peaks at y = -38; it is last in the list and so stands in
                // front of the shorter, leaning ones.
                p.part({"M 0 % L 9 % L 5 0 L 0 0 W", -length, -length * 0.62f}, p.a, cut(9));
                p.line({"M -2 % L 0 %", -length * 0.3f, -length * 0.92f}, 1.4f, p.a, 1, 0.8f);
            });
}

void wind(Painter& p) {
    p.colors("jade", "ivory");
    embers(p, 6, 38, p.a);
    // In these entries turn is a sign, not an angle: -1 flips the third ribbon upside down through
    // the vertical scale. The size also serves as a test, as only the 0.78 ribbon is below 0.8 and
    // gets shifted to x = 6.
    for (auto [y, turn, size] : {std::tuple{-14.f, 1.f, 1.f}, {4.f, 1.f, 0.78f}, {16.f, -1.f, 0.95f}})
        p.at({.x = size < 0.8f ? 6.f : -1.f, .y = y}, [&] {
            p.scale(size, turn * size);
            // A ribbon that swells, then curls in on itself.
            p.light(
                {"M -44 3 S -12 -2 8 -5 20 -14 14 -22 4 -18 6 -13 S 1 -22 10 -28 26 -24 26 -10 10 4 -10 5 -44 3 -44 3 Z"},
                p.a, 5, 7);
        });
    p.light({"M -34 -24 S -16 -26 -2 -25 S -16 -23.4 -34 -24 Z M 10 12 S 28 10 44 11 S 28 13.4 10 12 Z M -36 32 S -20 "
             "30 -6 31 S -20 33.4 -36 32 Z"},
            p.b, 2, 4);
}

void heal(Painter& p) {
    p.colors("jade", "amber");
    const std::string_view variant = p.choose({"lotus", "drop"});
    embers(p, 10, 38, p.a);
    if (variant == "lotus") {
        for (float angle : {-74.f, 74.f, -48.f, 48.f, -24.f, 24.f, 0.f})
            p.at({.y = 34, .turn = angle}, [&] {
                p.light({"M 0 0 S 10 -14 10 -28 0 -46 W"}, p.a, 11, 3);
                // The line spells out both halves of the petal, where the filled shape before it
                // gives only the right half and ends in W. The two must be changed together.
                p.line({"M 0 0 S 10 -14 10 -28 0 -46 S -10 -28 -10 -14 0 0"}, 1.2f, p.a, 0.25f, 0.7f);
            });
        p.light({"O 0 -26 6 6"}, p.b, 5, 8);
    } else {
        p.light({"M 0 -42 S 12 -18 22 2 20 30 0 36 W"}, p.a, 16, 9);
        p.light({"M 0 -8 L 5 -8 L 5 5 L 17 5 L 17 14 L 5 14 L 5 26 L 0 26 W"}, p.b, 4, 3);
    }
    // Both variants get these plus signs; each bar is 14 long and they cross at y = -17.
    for (float x : {-30.f, 30.f}) p.light({"M % -24 L % -10 M % -17 L % -17", x, x, x - 7, x + 7}, p.b, 2, 4, 3.4f);
}

void ward(Painter& p) {
    p.colors("azure", "amber");
    if (p.choose({"shield", "dome"}) == "shield") {
        p.light({"M 0 -41 S 16 -33 33 -32 S 36 -2 25 20 0 42 W"}, p.a.darker(0.6f), 30, 7);
        // The rim repeats the outline of the filled shield with its left half written out, so a
        // new shield shape has to be entered twice.
        p.light({"M 0 -41 S 16 -33 33 -32 S 36 -2 25 20 0 42 S -25 20 -36 -2 -33 -32 S -16 -33 0 -41"}, p.a, 3, 5, 4);
        p.light({"M 0 -22 L 16 0 L 0 22 W"}, p.b, 9, 6);
        return;
    }
    p.light({"O 0 0 38 38"}, p.a.darker(0.7f), 46, 5);
    // Six copies of the short edge close into a hexagon: at a distance of 17 an exact side would
    // be about 19.6 and this one is 20. The spoke runs from a corner to about 36.7 from the
    // centre, just inside the rim of 39.
    p.around(6, [&] { p.light({"M -10 -17 L 10 -17 M 10 -17 L 18 -32"}, p.a, 2, 3, 2); });
    p.light({"O 0 0 39 39"}, p.a, 3, 6, 4);
    p.light({"M 0 -10 L 8 0 L 0 10 W"}, p.b, 5, 6);
}

void rage(Painter& p) {
    p.colors("flame", "amber");
    // The stretch is kept inside at so that it widens the flames only; the face and horns below
    // are drawn at normal size.
    p.at({.y = -3}, [&] {
        p.scale(1.26f, 1.08f);
        p.light(
            {"M 0 42 S -28 40 -33 12 -26 -8 -28 -24 S -18 -18 -16 -10 S -16 -28 -4 -42 S 0 -30 4 -24 S 8 -34 16 -38 S "
             "14 -20 18 -10 S 26 -18 28 -26 S 38 2 31 20 18 42 0 42 Z"},
            p.a.darker(0.25f), 34, 8);
    });
    const Paint night = paint("ink").darker(0.6f);
    p.onBothSides([&] { p.part({"M 10 -12 S 28 -14 30 -36 S 42 -14 22 4 Z"}, night, dome(6)); });
    p.part({"M 0 -14 L 8 -18 L 24 -12 S 28 4 24 14 L 28 24 L 18 26 L 14 36 L 0 41 W"}, night, dome(14));
    p.inlay({"M 0 14 S 12 12 17 18 L 12 32 L 0 35 W"}, p.a, dome(8));
    // Teeth and eyes are given for one side and repeated for the other. They come after the mouth
    // because they lie on top of it and the mask.
    p.onBothSides([&] {
        p.shade({"M 5 13 L 12 14 L 8 24 Z M 4 35 L 11 33 L 8 26 Z"}, paint("ivory"), 0.95f);
        p.light({"M 4 5 L 22 -6 S 21 6 12 8 Z"}, p.b, 4, 5);
    });
}

void palm(Painter& p) {
    p.colors("amber", "vermilion");
    for (int i = 0; i < 10; ++i)
        p.at({.turn = 36.f * float(i) + 10}, [&] { p.light({"M 0 -32 L 1.6 -38 L 0 -48 W"}, p.b, 2, 4); });
    // The tilt follows the rays, so only the hand leans by 6 degrees.
    p.turn(-6);
    const struct {
        float x, y, angle, length;
    } fingers[] = {{-13, -4, -13, 27}, {-4, -8, -4, 32}, {5, -7, 5, 30}, {13, -2, 15, 24}, {15, 16, 58, 25}};
    // A finger reaches from f.length above its pivot to 6 below it. The palm drawn afterwards
    // hides those lower ends, so it has to stay after this loop.
    for (auto f : fingers)
        p.at({.x = f.x, .y = f.y, .turn = f.angle},
             [&] { p.part({"B -5 % 5 6 5", -f.length}, p.a.as(Finish::Gloss), dome(6)); });
    p.part({"M -18 -6 S 0 -14 18 -6 20 16 12 34 L -12 34 S -20 16 -18 -6 Z"}, p.a.as(Finish::Gloss), dome(12));
    p.light({"M 0 2 S 2 10 9 12 S 2 14 0 22 W"}, p.b, 3, 6);
}

void meteor(Painter& p) {
    p.colors("flame", "iron");
    // Turning before the embers lets sparks, trail and rock all share the slant.
    p.turn(38);
    embers(p, 8, 36, p.a);
    p.light({"M 0 42 S -22 40 -24 20 -16 -6 -20 -30 S -8 -20 -6 -10 S -2 -40 2 -58 S 6 -28 8 -14 S 16 -24 21 -36 S 26 "
             "0 24 20 20 42 0 42 Z"},
            p.a, 16, 9);
    p.part({"M -17 12 L -8 3 L 2 7 L 12 2 L 20 16 L 15 24 L 17 33 L 2 39 L -14 34 L -21 22 Z"}, p.b, cut(10));
    // The glowing cracks go on after the rock, which would otherwise cover them.
    p.light({"M -12 14 L -5 18 L -7 25 L 1 29 M -5 18 L 4 14 L 8 18 M 9 28 L 13 30"}, p.a, 2, 3, 1.8f);
}

constexpr Shape skillsShapes[] = {{"slash", slash}, {"whirl", whirl}, {"thrust", thrust}, {"lightning", lightning},
                                  {"fire", fire},   {"ice", ice},     {"wind", wind},     {"heal", heal},
                                  {"ward", ward},   {"rage", rage},   {"palm", palm},     {"meteor", meteor}};

void scene(Painter& p) {
    p.colors("violet");
    const Paint deep = p.a.darker(0.9f);
    p.shadeOpen({"B -48 -48 48 48 9"}, deep, 0.2f);
    p.wash(0, 2, 52, 52, p.a.at(0.4f), 0.9f);
    // The random start angle makes the rays fall differently, while the plate and its wash above
    // are already drawn and stay square.
    p.turn(p.vary(0, 360));
    for (int i = 0; i < 7; ++i)
        p.at({.turn = 51.f * float(i)}, [&] {
            p.scale(p.vary(0.9f, 1.4f), p.vary(0.8f, 1.3f));
            p.shade({"M 6 -14 S 22 -30 52 -34 L 56 -22 S 28 -20 6 -14 Z"}, p.a, i % 2 ? 0.5f : 0.12f, 0.13f);
        });
}

void round(Painter& p) {
    p.colors("azure", "gold");
    p.part({"O 0 0 45.5 45.5"}, p.b, dome(5, 0.7f));
    p.line({"O 0 0 43 43"}, 1.7f, p.b, 0.84f, 0.75f);
    // The inner disc is 6 smaller in radius than the one below it, and the strip left showing is
    // the rim. The thin line at 43 lies within that strip.
    p.part({"O 0 0 39.5 39.5"}, p.a.darker(1), dome(8, 0.5f));
    p.wash(0, -2, 37, 37, p.a.at(0.66f), 0.95f, 0.1f);
    // The highlight arc runs from 190 to 290 degrees, from the left edge over the top, as 270 is
    // straight up.
    p.line({"A 0 0 37 190 290"}, 1.6f, p.a, 0.95f, 0.5f);
}

void plaque(Painter& p) {
    p.colors("vermilion", "gold");
    p.part({"M 0 -45 S 10 -38 24 -40 S 32 -42 40 -38 S 38 -28 41 -10 38 14 24 32 0 46 W"}, p.b, dome(5, 0.7f));
    // This is the outer outline drawn about 6 units further in, at -39 and 40 instead of -45 and
    // 46, which leaves an even border. Both outlines have to change together.
    p.part({"M 0 -39 S 11 -32.5 24 -34.5 S 31 -36 36 -33.5 S 33.5 -25 36 -9 33 11 21 27.5 0 40 W"}, p.a.darker(1),
           dome(8, 0.5f));
    p.wash(0, -3, 36, 37, p.a.at(0.66f), 0.95f, 0.1f);
}

constexpr Shape backgroundShapes[] = {{"scene", scene}, {"round", round}, {"plaque", plaque}};
}

// Both spans point at constexpr arrays that live as long as the program, so callers may keep them.
std::span<const Shape> skills() { return skillsShapes; }
std::span<const Shape> backgrounds() { return backgroundShapes; }

}

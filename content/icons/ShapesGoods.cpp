/*
 * Paints goods such as potions, scrolls, books and coins, and lists them by name for icon
 * descriptions. A draw function sets its colours, picks a variant and builds from back to front,
 * so things that hold something are split into back, contents and front. Turning the painter at
 * the top of a function applies to all it draws after that, whereas `p.at` limits a shift to the
 * drawing in its braces. `stopper` and `vase` are helpers of `potion` and depend on the colours it
 * has set.
 */
#include "content/icons/Shapes.h"

#include <cmath>

namespace content::icons {

namespace {

// Called last for both glass and vase, so that the cork and its ring cover the mouth of the neck.
// The ring takes `p.b`; the parameter `paint` colours only the cork and hides the function of that
// name here.
void stopper(Painter& p, const Paint& paint) {
    p.part({"M 0 -40 L 7 -40 L 6 -24 L 0 -24 W"}, paint, dome(5));
    p.part({"B -11 -27 11 -18 3"}, p.b, dome(4));
}

void vase(Painter& p) {
    p.part({"M 0 -22 L 9 -22 S 10 -16 22 -8 27 4 14 26 15 40 L 0 42 W"}, p.a.as(Finish::Gloss), dome(22));
    p.line({"M -20 -6 S 0 0 20 -6 M -16 28 S 0 33 16 28"}, 2, p.b, 0.7f);
    p.line({"M -8 12 S -12 2 -2 2 6 10 0 14 M 6 16 S 14 12 12 4"}, 2, p.a, 0.95f, 0.8f);
    p.shine(-14, 6, 4, 8, 0.8f);
    stopper(p, paint("vermilion"));
}

void potion(Painter& p) {
    static constexpr struct {
        std::string_view name;
        const char *glass, *drink;  // none: not of glass
        float shineX, shineY, shineHigh;
    } kinds[] = {{"round", "M 0 -20 L 8 -20 L 8 -10 S 28 -4 31 14 20 38 0 40 W",
                  "M -30 6 S -14 2 0 6 16 10 31 5 L 31 14 S 20 38 0 40 S -20 38 -31 14 Z", -14, 6, 8},
                 {"tall", "M 0 -20 L 8 -20 L 9 -12 S 19 -8 20 2 L 20 34 S 16 41 0 41 W",
                  "M -20 -2 S -8 -5 0 -2 10 1 20 -2 L 20 34 S 16 41 0 41 S -16 41 -20 34 Z", -12, 6, 12},
                 {"flask", "M 0 -22 L 8 -22 L 8 -8 L 29 28 S 30 39 22 40 L 0 40 W",
                  "M -20 14 S -8 10 0 13 10 16 20 13 L 29 28 S 30 39 22 40 L -22 40 S -30 39 -29 28 Z", -14, 20, 8},
                 {"vase", nullptr, nullptr, 0, 0, 0}};
    p.colors("vermilion", "gold", "wood");
    const auto& kind = p.choose(kinds);
    // No glass path means the vase, which shows no drink. The test also keeps the null `drink`
    // from being used further down, so a row must have both paths or neither.
    if (!kind.glass) return vase(p);
    p.part({kind.glass}, paint("crystal").darker(0.35f), dome(18, 0.7f));
    // The drink has nearly the outline of the glass, so it is shrunk and lowered by 3 to leave a
    // wall round it: on the round bottle, 31 at the side becomes 26.7, and the bottom at 40
    // becomes 0.87 * 40 + 3 = 37.8.
    p.at({.y = 3}, [&] {
        p.scale(0.86f, 0.87f);
        p.inlay({kind.drink}, p.a.as(Finish::Gem), dome(16));
        for (float x : {-8.f, 6.f, 12.f}) p.shade({"O % % % %", x, 22 - x * 0.5f, 2.f, 2.f}, p.a, 1, 0.6f);
    });
    p.shine(kind.shineX, kind.shineY, 4, kind.shineHigh, 0.8f);
    stopper(p, p.c);
}

void gourd(Painter& p) {
    p.colors("amber", "vermilion", "wood");
    // The turn comes before the drawing, so gourd, cord and tassel lean together.
    p.turn(p.choose({"upright", "tilted"}) == "tilted" ? 18.f : 0.f);
    p.part({"M 0 -40 L 5 -40 L 5 -28 L 0 -28 W"}, p.c, dome(4));
    p.part({"M 0 -32 S 10 -30 17 -20 16 -8 10 -1 S 22 4 29 16 28 30 18 39 8 42 0 42 W"}, p.a.as(Finish::Gloss),
           dome(22));
    p.shine(-9, -20, 4, 5);
    p.shine(-14, 12, 5, 8);
    p.wire({"M -12 -1 S 0 4 12 -1"}, 4.4f, p.b, dome(2));
    p.tassel(10, 2, 24, p.b);
}

void pill(Painter& p) {
    p.colors("vermilion", "gold", "jade");
    const std::string_view variant = p.choose({"single", "dish", "swirled"});
    if (variant != "dish") p.bulk = 0.78f;
    if (variant == "dish") {
        p.part({"M 0 12 L 40 12 S 34 36 14 38 L 14 42 L 0 42 W"}, p.c.as(Finish::Gloss), dome(12));
        // The pills go between the bowl and its front rim, which hides the lower part of the outer
        // two, so that they lie in the dish. The middle pill comes last and 12 higher, on top of
        // the others.
        for (float x : {-17.f, 17.f, 0.f}) {
            p.part({"O % % 14 14", x, x == 0 ? -8.f : 4.f}, p.a.as(Finish::Gloss), dome(14));
            p.shine(x - 5, x == 0 ? -14.f : -2.f, 4, 3);
        }
        p.part({"M 0 12 L 42 10 L 41 20 L 0 22 W"}, p.c.as(Finish::Gloss), dome(5));
        return;
    }
    p.halo = 0.9f;
    p.part({"O 0 0 28 28"}, p.a.as(Finish::Gloss), dome(28));
    if (variant == "swirled")
        p.line({"M -24 6 S -12 -8 2 -2 6 12 -4 12 -8 4 -2 3 M 22 10 S 20 -10 6 -18 -10 -16"}, 3, p.b, 0.75f, 0.9f);
    else {
        p.line({"M -28 2 S -14 13 0 13 14 13 28 2"}, 4.4f, p.b, 0.3f);
        // The same band again, narrower and 1 higher; the darker stroke stays visible as its edge.
        p.line({"M -28 1 S -14 12 0 12 14 12 28 1"}, 2.8f, p.b, 0.75f);
        p.part({"O 0 13 6 6"}, p.b, dome(5));
    }
    p.shine(-10, -14, 7, 5, 0.95f);
}

void scroll(Painter& p) {
    p.colors("ivory", "wood", "vermilion");
    p.turn(-24);
    if (p.choose({"rolled", "open"}) == "rolled") {
        p.part({"B -46 -6 46 6 4"}, p.b, dome(5));
        for (float x : {-44.f, 44.f}) p.bead(x, 0, 7, paint("gold"));
        p.part({"M -34 -15 L 34 -15 S 38 0 34 15 L -34 15 S -38 0 -34 -15 Z"}, p.a, dome(15));
        p.line({"M -32 -8 L 32 -8 M -33 8 L 33 8"}, 1, p.a, 0.15f, 0.4f);
        p.part({"M -8 -16 L 8 -16 S 11 0 8 16 L -8 16 S -5 0 -8 -16 Z"}, p.c, dome(15));
        p.bead(2, 0, 6, paint("gold"));
    } else {
        p.part({"M -30 -22 L 30 -22 L 30 22 L -30 22 Z"}, p.a, dome(5, 0.5f));
        // Four lines of writing, at y = -14, -6, 2 and 10. The last one stops at x = 4 instead of
        // 20 to leave room for the seal at (15, 12).
        for (float y = -14; y < 18; y += 8)
            p.line({"M -20 % L % %", y, y > 9 ? 4.f : 20.f, y}, 2, paint("ink"), 0.3f, 0.65f);
        p.part({"O 15 12 6 6"}, p.c, dome(4));
        for (float x : {-33.f, 33.f}) {
            p.part({"B % -36 % 36 3", x - 3, x + 3}, p.b, dome(4));
            p.part({"B % -26 % 26 5", x - 7, x + 7}, p.a, dome(7));
            for (float y : {-37.f, 37.f}) p.bead(x, y, 5, paint("gold"));
        }
    }
}

// A blueprint, as a background for the thing to build.
void plan(Painter& p) {
    p.colors("azure", "ivory", "wood");
    p.turn(-8);
    p.part({"M -38 -34 L 38 -34 L 38 30 L -38 30 Z"}, p.a, dome(4, 0.5f));
    // The sheet runs from y = -34 to 30, so its middle is at -2; `k - 2` centres the level lines
    // on it.
    for (float k : {-24.f, -12.f, 0.f, 12.f, 24.f})
        p.line({"M % -32 L % 30 M -36 % L 36 %", k, k, k - 2, k - 2}, 1, p.a, 0.9f, 0.45f);
    for (float y : {-35.f, 33.f}) {
        p.part({"B -44 % 44 % 3", y - 3, y + 3}, p.c, dome(4));
        p.part({"B -38 % 38 % 5", y - 6, y + 6}, p.b, dome(6));
    }
}

void die(Painter& p) {
    p.colors("ivory", "vermilion", "ink");
    p.part({"M 0 -42 L 37 -23 L 36 19 S 35 23 31 25 L 0 42 L -31 25 S -35 23 -36 19 L -37 -23 Z"}, p.a, dome(6));
    // The outline is filled once, then the two side faces are toned over it, the left lighter than
    // the right; the top keeps the plain fill.
    p.shade({"M -36 -22 L 0 -3 L 0 41 L -35 22 Z"}, p.a, 0.45f, 0.45f);
    p.shade({"M 36 -22 L 0 -3 L 0 41 L 35 22 Z"}, p.a, 0.2f, 0.5f);
    p.line({"M -35 -22 L 0 -3 L 35 -22 M 0 -3 L 0 40"}, 1.6f, p.a, 1, 0.8f);
    p.shade({"O 0 -23 10 5.5"}, p.b, 0.45f);
    // The pips on the left face follow its slant: 18 to the right means 9 or 10 down, as the
    // face's upper edge falls 19 over 36.
    for (auto [x, y] : {std::pair{-27.f, -6.f}, {-9.f, 24.f}, {-27.f, 15.f}, {-9.f, 4.f}})
        p.shade({"O % % 4 5", x, y}, p.b, 0.4f);
    for (auto [x, y] : {std::pair{27.f, -7.f}, {18.f, 9.f}, {9.f, 25.f}}) p.shade({"O % % 4 5", x, y}, p.c, 0.1f);
}

void book(Painter& p) {
    p.colors("azure", "ivory", "gold");
    p.turn(-10);
    // Back cover, pages and front cover are stacked, each a little higher, so that the lower ones
    // show at the bottom and right.
    p.part({"M -26 -32 L 30 -38 L 36 32 L -20 40 Z"}, p.a.darker(0.7f), dome(3));
    p.part({"M -26 -35 L 31 -40 L 35 28 L -20 36 Z"}, p.b, dome(3));
    p.line({"M -20 33 L 34 25 M -20 30 L 34 22"}, 0.8f, p.b, 0.1f, 0.6f);
    p.part({"M -30 -37 L 27 -42 L 31 23 L -25 31 Z"}, p.a, dome(4, 0.7f));
    p.line({"M -20 -38 L -15 30"}, 1.6f, p.b, 0.8f);
    // The stitches follow the slanting spine: x moves by 0.07 per unit of y, from about -28.2 at y
    // = -26 to -24.9 at y = 21.
    for (float y : {-26.f, -10.f, 6.f, 21.f})
        p.line({"M % % L % %", -29 + (y + 37) * 0.07f, y + 0.8f, -19 + (y + 37) * 0.07f, y}, 1.6f, p.b, 0.8f);
    if (p.choose({"titled", "sealed"}) == "titled") {
        p.part({"M -8 -32 L 5 -33 L 7 6 L -6 7 Z"}, p.b, dome(2));
        for (float y : {-25.f, -15.f, -5.f})
            p.line({"M -4 % L 2 % M -1 % L -1 % M -4 % L 2 %", y - 2, y - 2, y - 3, y + 4, y + 2, y + 2}, 1.4f,
                   paint("ink"), 0.2f);
    } else {
        p.part({"O 5 -7 15 15"}, p.c, dome(4));
        p.part({"O 5 -7 9 9"}, paint("jade"), dome(8));
    }
    p.line({"M 18 -38 L 27 -39 L 28 -28 M 30 14 L 31 22 L 22 23"}, 2.4f, p.c, 0.65f);
}

void letter(Painter& p) {
    p.colors("ivory", "vermilion", "gold");
    p.turn(-8);
    p.part({"M -40 -24 L 40 -24 L 40 28 L -40 28 Z"}, p.a, dome(5, 0.6f));
    p.line({"M -38 26 L -8 2 M 38 26 L 8 2"}, 1.6f, p.a, 0.1f, 0.6f);
    p.part({"M -41 -25 L 41 -25 L 3 9 L -3 9 Z"}, p.a, dome(7, 0.6f));
    p.line({"M -33 -21 L 33 -21"}, 1.4f, p.c, 0.6f);
    p.part({"M -1 -10 S 8 -9 13 -3 12 7 7 13 -2 15 -11 11 -13 2 -9 -6 -1 -10 Z"}, p.b, dome(8));
    p.line({"O 0 3 6 6"}, 1.2f, p.b, 0.1f, 0.7f);
    p.shine(-4, -2, 3, 2);
}

void chest(Painter& p) {
    p.colors("wood", "gold", "vermilion");
    const bool open = p.choose({"closed", "open"}) == "open";
    // Raised lid, glow and heap lie behind the box. The box front, drawn next, hides the lower
    // part of the heap.
    if (open) {
        p.part({"M -36 2 L -38 -22 S -32 -38 0 -38 32 -38 38 -22 L 36 2 Z"}, p.a.darker(0.8f), dome(8));
        p.line({"M -36 -20 S -28 -34 0 -34 28 -34 36 -20"}, 3.4f, p.b, 0.6f);
        p.glow(0, -6, 46, paint("amber"), 1);
        // Six beads, 10.4 apart. The cosine heaps them: those at x = -5.2 and 5.2 are at about y =
        // -6.6 and the outermost at 0.4. The two middle ones, within 8 of the centre, are jade.
        for (float x = -26; x <= 26; x += 10.4f)
            p.bead(x, -2 - 5 * std::cos(x * 0.08f), 8, std::fabs(x) < 8 ? paint("jade") : p.b);
    }
    p.part({"M -38 -2 L 38 -2 L 35 36 L -35 36 Z"}, p.a, dome(6));
    p.line({"M -37 10 L 37 10 M -36 22 L 36 22"}, 1.3f, p.a, 0.05f, 0.7f);
    if (!open) {
        p.part({"M -39 0 S -40 -34 -22 -36 L 22 -36 S 40 -34 39 0 Z"}, p.a, dome(18));
        p.line({"M -36 -14 L 36 -14 M -33 -25 L 33 -25"}, 1.3f, p.a, 0.05f, 0.6f);
    }
    p.onBothSides([&] {
        if (!open) p.part({"M 22 -37 L 30 -35 S 33 -20 32 -2 L 23 -2 S 25 -20 22 -37 Z"}, p.b, dome(4));
        p.part({"M 23 0 L 32 0 L 30 37 L 22 37 Z"}, p.b, dome(4));
    });
    p.part({"M -41 -5 L 41 -5 L 40 5 L -40 5 Z"}, p.b, dome(4));
    p.part({"M 0 -11 L 10 -11 L 10 8 S 6 15 0 16 W"}, p.b, dome(5));
    p.part({"O 0 0 5 5"}, p.c, dome(5));
}

void gift(Painter& p) {
    p.colors("vermilion", "gold", "amber");
    p.part({"M -32 -6 L 32 -6 L 30 38 L -30 38 Z"}, p.a, dome(7));
    p.part({"M -7 -6 L 7 -6 L 7 38 L -7 38 Z"}, p.b, dome(4));
    p.part({"M -37 -16 L 37 -16 L 36 0 L -36 0 Z"}, p.a, dome(5));
    p.part({"M -8 -16 L 8 -16 L 8 0 L -8 0 Z"}, p.b, dome(4));
    p.onBothSides([&] {
        p.part({"M 2 -18 S 14 -44 28 -40 32 -24 24 -18 10 -16 2 -18 Z"}, p.b, dome(8));
        p.inlay({"M 9 -22 S 18 -34 24 -32 S 22 -22 9 -22 Z"}, p.b.darker(1), dome(3));
    });
    p.bead(0, -19, 7, p.c);
}

void redpacket(Painter& p) {
    p.colors("vermilion", "gold", "amber");
    p.turn(10);
    p.part({"B -27 -40 27 41 4"}, p.a, dome(5, 0.8f));
    p.line({"M -22 36 L 22 36 L 22 -8 M -22 36 L -22 -8"}, 1.3f, p.b, 0.6f, 0.9f);
    p.part({"M -28 -41 L 28 -41 L 28 -22 S 14 -6 0 -5 -14 -6 -28 -22 Z"}, p.a, dome(7));
    p.line({"M -26 -23 S -14 -9 0 -8 14 -9 26 -23"}, 1.5f, p.b, 0.7f);
    // The coin covers the tip of the flap, which ends at the coin's centre, y = -5.
    p.part({"O 0 -5 11 11"}, p.b, dome(4));
    p.part({"B -3.6 -8.6 3.6 -1.4 .5"}, p.a.darker(1), dome(2));
    p.line({"M -10 20 S -4 14 0 20 4 26 10 20 M -10 27 S -4 21 0 27 4 33 10 27"}, 1.6f, p.b, 0.7f);
}

void coin(Painter& p) {
    p.colors("gold", "vermilion", "gold");
    const std::string_view variant = p.choose({"single", "stacked", "strung"});
    // One coin, drawn around the origin with a radius of 36 and then placed. `r` is a scale and
    // not a radius: 1.12 gives 40.3, and 0.66 gives 23.8.
    auto face = [&](float x, float y, float r) {
        p.at({.x = x, .y = y, .scale = r}, [&] {
            p.part({"O 0 0 36 36"}, p.a, dome(6));
            p.part({"O 0 0 28 28"}, p.a.darker(0.25f), dome(3, 0.7f));
            p.part({"B -10 -10 10 10 1"}, p.a, dome(4));
            p.part({"B -6.5 -6.5 6.5 6.5 .5"}, paint("ink").darker(1), dome(2));
            p.line(
                {"M -4 -22 L 4 -22 M 0 -25 L 0 -15 M -4 -16 L 4 -16 M -4 17 L 4 17 M -4 21 L 4 21 M 0 15 L 0 25 M -22 "
                 "-4 L -16 -4 M -22 3 L -15 3 M -19 -7 L -19 6 M 16 -5 L 22 -5 M 16 5 L 22 5 M 19 -5 L 19 5"},
                2.2f, p.a, 0.95f, 0.85f);
        });
    };
    if (variant == "single") face(0, 0, 1.12f);
    else if (variant == "stacked") {
        // From the bottom up: bars 10 high in steps of 8, so each new one covers the top 2 of the
        // one below.
        for (int i = 0; i < 5; ++i) p.part({"B -38 % 8 % 4", 26 - 8 * i, 36 - 8 * i}, p.a, dome(4));
        face(12, 12, 0.74f);
    } else {
        // The cord lies under the coins, and each further coin covers part of the one before.
        p.wire({"M -26 -38 S -10 -20 26 30"}, 4, p.b, dome(2));
        face(-14, -14, 0.66f);
        face(0, 2, 0.66f);
        face(14, 18, 0.66f);
    }
}

void ingot(Painter& p) {
    p.colors("gold", "vermilion", "gold");
    // Far rim, dome, near hull: the hull hides the lower part of the dome, which then seems to
    // rise from inside.
    p.part({"M 0 -16 S 26 -18 40 -27 44 -24 S 36 2 0 8 W"}, p.a.darker(0.8f), dome(5));
    p.part({"O 0 -7 25 18"}, p.a, dome(22));
    p.shine(-9, -15, 8, 5, 0.9f);
    p.part({"M 0 3 S 16 2 30 -8 38 -26 46 -28 S 47 -10 40 10 28 28 L 0 31 W"}, p.a, dome(13));
    p.line({"M -41 -18 S -30 0 -16 6 0 8 16 6 30 0 41 -18"}, 1.5f, p.a, 0.97f, 0.7f);
    if (p.choose({"plain", "marked"}) == "marked") {
        p.part({"B -8 10 8 24 2"}, p.b, dome(3));
        p.line({"M -4 14 L 4 14 M 0 12 L 0 22 M -5 20 L 5 20"}, 1.4f, p.a, 0.9f);
    }
}

constexpr Shape goodsShapes[] = {{"potion", potion}, {"gourd", gourd}, {"pill", pill},           {"scroll", scroll},
                                 {"plan", plan},     {"die", die},     {"book", book},           {"letter", letter},
                                 {"chest", chest},   {"gift", gift},   {"redpacket", redpacket}, {"coin", coin},
                                 {"ingot", ingot}};
}

std::span<const Shape> goods() { return goodsShapes; }

}

/*
 * Draws symbols and signs: hearts, stars, sky bodies, people, speech bubbles, marks, arrows and a
 * gate. Most functions are complete pictures, but hero, friends and guild all go through person,
 * which draws one bust around the origin and leaves placing and scaling to its caller. Arrow and
 * chevron share one table of directions and turn a shape drawn pointing up. The halo field and any
 * bare turn stay in force on the painter, so they are set before the shapes that rely on them.
 */
#include "content/icons/Shapes.h"

#include <cmath>

namespace content::icons {

namespace {

void heart(Painter& p) {
    p.colors("vermilion", "gold");
    p.part({"M 0 -19 S 6 -29 16 -34 29 -32 38 -20 37 -4 25 15 0 39 W"}, p.a.as(Finish::Gloss), dome(24));
    p.shine(-20, -17, 7, 5, 0.9f);
    if (p.choose({"plain", "bound"}) == "bound") {
        p.line({"M -40 -4 S -10 10 40 8"}, 4, p.b, 0.6f);
        p.bead(2, 5, 5, p.b);
    }
}

void star(Painter& p) {
    p.colors("gold", "vermilion");
    if (p.choose({"five", "four"}) == "five")
        p.part({"M 0 -42 L 12 -15 L 41 -12 L 19 8 L 26 37 L 0 22 W"}, p.a, cut(18, 0.8f));
    else {
        // Only the four-pointed star sets halo; the five-pointed one leaves the painter's value as
        // it was.
        p.halo = 0.7f;
        p.part({"M 0 -44 S 6 -10 10 -10 L 44 0 S 10 6 10 10 L 0 44 W"}, p.a, cut(12));
    }
    p.shine(-6, -14, 5, 4, 0.7f);
}

void taiji(Painter& p) {
    p.colors("jade", "ivory", "gold");
    p.part({"O 0 0 41 41"}, p.c, dome(5));
    p.part({"O 0 0 34 34"}, p.a, dome(30));
    // Three arcs join end to end, given as centre, radius and two angles, with -90 at the top. The
    // first bulges right from (0, -34) to the centre, the second bulges left from there to (0,
    // 34), and the third returns along the left rim. Changing a radius or angle alone breaks the
    // joins.
    p.inlay({"M 0 -34 A 0 -17 17 -90 90 A 0 17 17 -90 -270 A 0 0 34 90 270 Z"}, p.b, dome(9));
    // The two dots sit at the centres of the small arcs, y = -17 and 17, so each is in the middle
    // of its lobe.
    p.shade({"O 0 -17 5.5 5.5"}, p.a, 0.3f);
    p.shade({"O 0 17 5.5 5.5"}, p.b, 0.8f);
}

void moon(Painter& p) {
    p.colors("amber", "azure");
    p.halo = 0.6f;
    p.part({"M 12 -40 S -22 -40 -36 -8 -28 30 2 40 30 26 38 10 S 18 22 0 10 -8 -18 12 -40 Z"}, p.a, dome(15));
    p.shade({"O -18 14 4 3.4 O -24 -4 2.6 2.6 O -4 26 3 2.4"}, p.a, 0.35f, 0.6f);
    // This is the outline of the five-pointed star above, scaled by 0.32; its top point lands at y
    // = -14 - 42 * 0.32, about -27.4. A change to the star's shape has to be made in both places.
    p.at({.x = 20, .y = -14, .scale = 0.32f},
         [&] { p.part({"M 0 -42 L 12 -15 L 41 -12 L 19 8 L 26 37 L 0 22 W"}, p.b, dome(6)); });
}

void sun(Painter& p) {
    p.colors("amber", "vermilion");
    p.halo = 0.8f;
    const bool curled = p.choose({"rayed", "curled"}) == "curled";
    // Odd rays take the other paint, and the straight ones are also shorter, reaching 36 instead
    // of 43. The curled ones keep one size. The rays start 18 to 20 from the centre, so the disc
    // of radius 23 drawn next covers their roots.
    p.around(12, [&](int i) {
        if (curled) p.part({"M -7 -20 S -4 -34 8 -42 S 4 -32 8 -20 Z"}, i % 2 ? p.b : p.a, dome(5));
        else p.part({"M 0 % L 6.5 -20 L 0 -18 W", i % 2 ? -36.f : -43.f}, i % 2 ? p.b : p.a, cut(6));
    });
    p.part({"O 0 0 23 23"}, p.a.as(Finish::Gloss), dome(23));
    p.line({"O 0 0 15 15"}, 1.8f, p.b, 0.5f, 0.55f);
    p.shine(-8, -9, 6, 4.5f, 0.9f);
}

// The robe comes from the caller so that figures in a group can differ, while hair, skin and
// collar are the same for all. The order matters: back hair, robe, neck, collar, face, features
// and then the fringe over the forehead.
void person(Painter& p, const Paint& robe, bool man) {
    const Paint hair = paint("ink"), skin{{hex(0x8a4450), hex(0xd48c78), hex(0xf7cba4), hex(0xffe6cc), hex(0xffffff)}};
    if (!man) {
        p.part({"M 0 -37 S 15 -34 24 -22 26 -4 26 14 22 28 L 0 26 W"}, hair, dome(8));
        for (float x : {-17.f, 17.f}) p.bead(x, -33, 8.5f, hair);
    }
    p.part({"M 0 12 L 10 12 S 30 17 35 42 L 0 43 W"}, robe, dome(12));
    p.inlay({"M 0 10 L 9 10 L 0 24 W"}, skin, dome(6, 0.3f));
    // The second collar flap is drawn over the first, which gives the crossed front.
    p.inlay({"M 8 9 L 14 11 L -6 42 L -13 42 Z"}, paint("ivory"), dome(3));
    p.inlay({"M -8 9 L -14 11 L 0 34 L 5 26 Z"}, paint("ivory"), dome(3));
    if (man) {
        p.bead(0, -39, 8, hair);
        p.part({"M 0 -37 L 7 -39 L 8 -31 L 0 -30 W"}, paint("gold"), dome(3));
    }
    p.part({"M 0 -30 S 13 -28 20 -17 20 -3 14 8 6 14 0 15 W"}, skin, dome(12, 0.45f));
    // Coordinates are written for the right side only, and the painter repeats the block for the
    // other.
    p.onBothSides([&] {
        p.wash(13, 3, 6, 4, hex(0xf07a6c), 0.6f);
        p.shade({"O 9 -5 3.3 5"}, hair, 0.05f);
        p.line({"M 4 -13 S 9 -16 14 -13"}, 1.8f, hair, 0.1f);
    });
    // The glints stay outside the mirrored block because both lie one unit left of their eye, at
    // -10 and 8 for eyes at -9 and 9. Mirroring would turn them towards each other.
    p.shade({"O -10 -7 1.2 1.6 O 8 -7 1.2 1.6"}, skin, 1);
    p.line({"M -3 6 S 0 8.5 3 6"}, 1.5f, paint("vermilion"), 0.3f);
    if (man) p.part({"M 0 -37 S 14 -35 22 -25 25 -12 23 0 L 19 -2 S 18 -14 12 -20 L 0 -24 W"}, hair, dome(7));
    else p.part({"M 0 -37 S 14 -35 22 -25 25 -12 24 2 L 20 1 S 20 -10 14 -17 5 -23 0 -28 W"}, hair, dome(7));
    p.line({"M -14 -27 S -6 -32 2 -32"}, 1.8f, hair, 0.75f, 0.6f);
    if (!man) {
        p.bead(-20, -20, 4, paint("vermilion"));
        p.bead(20, -20, 4, paint("vermilion"));
    }
}

void hero(Painter& p) {
    p.colors("azure", "vermilion");
    person(p, p.a, p.choose({"man", "woman"}) == "man");
}

void friends(Painter& p) {
    p.colors("azure", "pink");
    // The figure behind goes first and is smaller; the one in front overlaps it.
    p.at({.x = 16, .y = -2, .scale = 0.78f}, [&] { person(p, p.b, false); });
    p.at({.x = -13, .y = 4, .scale = 0.86f}, [&] { person(p, p.a, true); });
}

void guild(Painter& p) {
    p.colors("vermilion", "azure", "jade");
    p.at({.x = -23, .y = -6, .scale = 0.62f}, [&] { person(p, p.b, false); });
    p.at({.x = 23, .y = -6, .scale = 0.62f}, [&] { person(p, p.c, true); });
    p.at({.y = 6, .scale = 0.84f}, [&] { person(p, p.a, true); });
}

void speech(Painter& p) {
    p.colors("ivory", "azure");
    const bool two = p.choose({"single", "double"}) == "double";
    if (two) p.part({"M 4 -36 S 40 -38 42 -16 36 4 L 40 14 L 24 8 S 0 8 -2 -10 -6 -32 4 -36 Z"}, p.b, dome(8));
    // The push happens for both variants so that the pop below always has a partner. Bubble and
    // dots share the shifted, smaller frame, so the dots keep their place inside the bubble.
    p.push();
    if (two) {
        p.move(-7, 7);
        p.scale(0.86f, 0.86f);
    }
    p.part({"M 0 -30 S 22 -28 36 -18 39 -1 30 14 2 21 L -22 38 L -17 19 S -34 12 -40 -3 -35 -19 -20 -28 0 -30 Z"}, p.a,
           dome(9));
    for (float x : {-17.f, 0.f, 17.f}) p.bead(x, -4, 5, p.b);
    p.pop();
}

void question(Painter& p) {
    p.colors("gold", "vermilion");
    p.part({"M -24 -18 S -22 -42 2 -42 26 -26 22 -8 8 6 7 18 L -8 18 S -10 2 2 -8 10 -24 0 -28 -9 -22 -9 -14 Z"}, p.a,
           dome(8));
    p.part({"O 0 33 9 9"}, p.a, dome(9));
    p.shine(-3, 30, 3, 2.4f);
}

void exclaim(Painter& p) {
    p.colors("gold", "vermilion");
    p.part({"M 0 -42 S 12 -42 12 -30 6 16 L 0 17 W"}, p.a, dome(8));
    p.part({"O 0 32 9.5 9.5"}, p.a, dome(9));
    p.shine(-3, 29, 3, 2.4f);
}

// An angle of 0 is up because the shapes that use this table point to negative y. Positive angles
// turn clockwise, so 90 points right.
constexpr struct {
    std::string_view name;
    float angle;
} directions[] = {{"up", 0}, {"rightward", 90}, {"down", 180}, {"leftward", 270}};

void arrow(Painter& p) {
    p.colors("jade", "gold");
    p.turn(p.choose(directions).angle);
    p.part({"M 0 -42 L 34 -4 L 15 -4 L 15 38 L 0 38 W"}, p.a, dome(9));
}

void chevron(Painter& p) {
    p.colors("gold", "jade");
    p.turn(p.choose(directions).angle);
    p.part({"M 0 -22 L 46 4 L 46 24 L 0 -1 W"}, p.a, dome(6));
}

void gate(Painter& p) {
    p.colors("vermilion", "gold", "azure");
    // The dark opening and the light in it come first, so posts, beams and roof frame them and
    // cover their edges.
    p.part({"M -20 -10 L 20 -10 L 20 40 L -20 40 Z"}, paint("ink").darker(1), dome(4));
    p.glow(0, 20, 34, p.c, 0.9f);
    p.light({"M 0 -2 S 10 8 10 22 L 12 40 L 0 40 W"}, p.c, 8, 6);
    // Each post is 10 wide around x and its foot 16, so at x = 25 they span 20 to 30 and 17 to 33.
    for (float x : {-25.f, 25.f}) {
        p.part({"B % -12 % 38 1", x - 5, x + 5}, p.a, dome(5));
        p.part({"B % 34 % 42 1", x - 8, x + 8}, paint("iron"), dome(4));
    }
    p.part({"B -34 -10 34 -2 1"}, p.a, dome(4));
    p.part({"M 0 -32 L 20 -30 S 32 -24 45 -26 L 38 -12 L 0 -12 W"}, p.c, dome(8));
    // Eight ridges spread downwards: the first runs from x = -19.6 at the top to -28 at the eaves.
    for (float x = -28; x <= 28; x += 8) p.line({"M % -28 L % -14", x * 0.7f, x}, 1.3f, p.c, 0.1f, 0.7f);
    p.part({"M 0 -40 L 20 -38 L 26 -42 L 24 -30 L 0 -31 W"}, p.b, dome(4));
    p.part({"B -9 -14 9 -1 1"}, p.b, dome(3));
}

constexpr Shape signsShapes[] = {{"heart", heart},     {"star", star},         {"taiji", taiji},     {"moon", moon},
                                 {"sun", sun},         {"hero", hero},         {"friends", friends}, {"guild", guild},
                                 {"speech", speech},   {"question", question}, {"exclaim", exclaim}, {"arrow", arrow},
                                 {"chevron", chevron}, {"gate", gate}};
}

std::span<const Shape> signs() { return signsShapes; }

}

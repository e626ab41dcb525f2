/*
 * Draws food, household goods, instruments, creatures and buildings as stacked parts on a Painter,
 * listed by name for wares(). Most functions set their colours, draw what lies behind, then add
 * the main body, its markings and the small details on top. food differs: it picks one of four
 * complete drawing functions from its own table and lets that one set the colours and do the work.
 * Shapes that lean turn the painter first, and those with a hanging tassel turn it back before
 * drawing it.
 */
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

void bun(Painter& p) {
    p.colors("ivory", "amber", "wood");
    // The tray is drawn first and its edge is at y 22, so the bun, which reaches down to 31,
    // appears to sit in it.
    p.part({"M -42 22 L 42 22 S 38 38 26 40 L -26 40 S -38 38 -42 22 Z"}, p.c, dome(6));
    p.part({"M 0 -26 S 8 -24 14 -17 30 -4 36 12 30 26 16 30 0 31 W"}, p.a, dome(28));
    // The pleats fan out from the top: for x 24 the line starts at 2.9, bends by 13.2 and ends at
    // 24. The bead then covers where they gather.
    for (float x : {-24.f, -15.f, -5.f, 5.f, 15.f, 24.f})
        p.line({"M % -20 S % -12 % 2", x * 0.12f, x * 0.55f, x}, 1.5f, p.a, 0.18f, 0.6f);
    p.bead(0, -23, 4.6f, paint("vermilion"));
}

void mooncake(Painter& p) {
    p.colors("amber", "amber", "wood");
    // Twelve petals on a circle of radius 32 lie about 17 apart and are 20 wide, so they overlap.
    // The disc drawn next covers their inner halves.
    p.around(12, [&] { p.part({"O 0 -32 10 9"}, p.a, dome(7)); });
    p.part({"O 0 0 33 33"}, p.a, dome(8));
    p.line({"O 0 0 25 25 M -14 8 S -18 -6 -6 -8 2 -2 -4 2 M 14 8 S 18 -6 6 -8 -2 -2 4 2 M -14 9 S 0 16 14 9"}, 2.2f,
           p.a, 0.12f, 0.8f);
    // Repeats the upper curls of the dark pattern, moved by (1, 1.6) in a light tone, so that they
    // look pressed in. Changes to those curls have to be made here too.
    p.line({"M -13 9.6 S -17 -4.4 -5 -6.4 M 15 9.6 S 19 -4.4 7 -6.4"}, 1, p.a, 0.97f, 0.8f);
}

void dumpling(Painter& p) {
    p.colors("ivory", "amber", "wood");
    p.part({"M 0 -26 S 16 -26 30 -16 42 2 44 16 S 40 22 34 18 L 0 12 W"}, p.a.darker(0.2f), dome(6));
    // Nine pleats turn about (0, 16), from -60 to 60 degrees. Steps of 15 are exact in float, so
    // the last one at 60 is not lost.
    for (float angle = -60; angle <= 60; angle += 15)
        p.at({.y = 16, .turn = angle}, [&] { p.line({"M 0 -30 L 2 -44"}, 2, p.a, 0.15f, 0.6f); });
    // The body covers the inner ends of the pleats; the middle one starts at y -14, right at its
    // top edge.
    p.part({"M 0 -14 S 14 -14 26 -5 35 12 36 20 S 20 31 0 31 W"}, p.a, dome(20));
    p.shine(-13, -3, 10, 5);
}

void skewer(Painter& p) {
    p.colors("vermilion", "amber", "wood");
    p.turn(35);
    p.part({"B -1.8 -50 1.8 50 1.5"}, p.c, dome(2));
    // Pieces are 23 high but only 20 apart, so each one overlaps the one before it.
    for (float y : {-32.f, -12.f, 8.f}) {
        p.part({"O 0 % 13 11.5", y}, p.a.as(Finish::Gloss), dome(12));
        p.shine(-5, y - 4, 4, 3, 0.9f);
    }
}

// No colours are set here because the chosen function sets its own. A new dish needs a row in this
// table and none in the main one.
void food(Painter& p) {
    static constexpr Shape kinds[] = {{"bun", bun}, {"mooncake", mooncake}, {"dumpling", dumpling}, {"skewer", skewer}};
    p.choose(kinds).draw(p);
}

void tea(Painter& p) {
    p.colors("jade", "gold", "amber");
    const Paint glaze = p.a.as(Finish::Gloss);
    if (p.choose({"cup", "pot"}) == "cup") {
        p.part({"O 0 33 38 8"}, glaze, dome(5));
        p.part({"M 0 -14 L 32 -14 S 32 8 20 24 12 32 0 32 W"}, glaze, dome(20));
        // Rim first, then the smaller ellipse of tea, which leaves a band of the rim visible all
        // round.
        p.part({"O 0 -14 33 9"}, p.b, dome(3));
        p.part({"O 0 -13.5 28 6.5"}, p.c, dome(6));
        // Each wisp sways about its start: x 2 passes 7 and 0 and ends at 5.
        for (float x : {-10.f, 2.f, 13.f})
            p.light({"M % -24 S % -32 % -38 % -46", x, x + 5, x - 2, x + 3}, paint("ivory"), 2, 3, 2.4f);
    } else {
        // Handle and spout go before the belly, which covers the places where they join it.
        p.wire({"M 26 -8 S 46 -8 43 8 26 18"}, 5, glaze, dome(3));
        p.part({"M -24 2 S -36 0 -40 -18 L -47 -18 S -44 14 -22 18 Z"}, glaze, dome(5));
        p.part({"M 0 -18 S 18 -18 28 -4 30 14 20 28 0 31 W"}, glaze, dome(24));
        p.part({"M 0 -26 S 14 -25 18 -15 L 0 -12 W"}, glaze, dome(7));
        p.bead(0, -29, 5, p.b);
        p.line({"M -22 20 S 0 28 22 20"}, 2.2f, p.b, 0.7f);
    }
}

void jar(Painter& p) {
    p.colors("wood", "vermilion", "paper");
    p.part({"M 0 -18 L 16 -18 S 32 -8 35 10 24 36 18 40 L 0 41 W"}, p.a.as(Finish::Gloss), dome(24));
    p.part({"M 0 -38 S 14 -38 20 -30 L 23 -14 L 15 -17 L 8 -12 L 0 -16 W"}, p.b, dome(9));
    p.wire({"M -17 -21 S 0 -17 17 -21"}, 3.4f, paint("gold"), dome(2));
    // A square turned by 45 degrees makes the diamond label, its corners about 18 from the centre.
    // The writing is drawn after this block and so stays upright.
    p.at({.y = 13, .turn = 45}, [&] {
        p.part({"B -13 -13 13 13 1"}, p.b, dome(3));
        p.line({"B -10 -10 10 10 1"}, 1.2f, p.c, 0.7f);
    });
    p.line({"M -6 7 L 6 7 M 0 3 L 0 22 M -7 14 L 7 14 M -5 20 L 5 20"}, 2.2f, p.c, 0.7f);
}

void silk(Painter& p) {
    p.colors("azure", "gold", "wood");
    p.part({"M -36 -10 L 20 -10 S 24 10 18 26 24 38 20 42 L -36 38 S -32 22 -36 -10 Z"}, p.a, dome(8, 0.7f));
    for (float x : {-24.f, -10.f, 4.f}) p.line({"M % 0 S % 18 % 36", x, x + 4, x - 1}, 1.4f, p.a, 0.15f, 0.5f);
    p.line({"M -34 31 S -10 33 19 35"}, 3, p.b, 0.65f);
    for (auto [x, y] : {std::pair{-22.f, 14.f}, {-4.f, 20.f}, {10.f, 10.f}})
        p.line({"O % % 3.4 3.4", x, y}, 1.6f, p.b, 0.7f, 0.9f);
    // The roll covers the top edge of the hanging cloth. Its middle is y -18 and its half height
    // 12, which the end ellipse repeats.
    p.part({"B -42 -30 34 -6 12"}, p.a, dome(12));
    p.part({"O 33 -18 9 12"}, p.a, dome(4));
    p.line({"O 33 -18 5 7"}, 1.4f, p.a, 0.1f, 0.7f);
    p.part({"O 33 -18 3 4"}, p.c, dome(3));
}

void pelt(Painter& p) {
    p.colors("leather", "wood");
    // The space before the closing quote matters: the two strings are joined as they stand, and
    // without it 34 and 3 would read as 343.
    p.part({"M 0 -30 L 6 -42 L 14 -30 S 24 -30 40 -38 S 36 -20 28 -14 S 24 4 28 16 S 36 22 40 36 S 24 34 17 28 S 8 34 "
            "3 44 L 0 44 W"},
           p.a, dome(8));
    p.inlay({"M 0 -22 S 14 -22 18 -10 15 10 18 20 S 6 24 0 32 W"}, p.a, dome(5, 0.5f));
    p.wash(-2, -2, 18, 30, hex(0xffe2b0), 0.6f, 0.3f);
    p.line(
        {"M 0 -18 L 0 26 M 4 -8 L 10 -12 M 4 4 L 10 0 M 4 16 L 9 13 M -4 -8 L -10 -12 M -4 4 L -10 0 M -4 16 L -9 13"},
        1.5f, p.b, 0.35f, 0.7f);
}

void logs(Painter& p) {
    p.colors("wood", "amber", "vermilion");
    // The upper log comes last so that it rests on the other two. Within each log the side is
    // drawn before the round end that covers its edge.
    for (auto [x, y] : {std::pair{-16.f, 14.f}, {14.f, 18.f}, {-2.f, -9.f}})
        p.at({.x = x, .y = y}, [&] {
            p.part({"M -10 -13 L 14 -27 S 26 -26 27 -14 L 6 12 Z"}, p.a, dome(10));
            p.part({"O 0 0 15 15"}, p.b.darker(0.2f), dome(4, 0.6f));
            p.line({"O 0 0 10 10 O 0 0 5 5"}, 1.3f, p.a, 0.3f, 0.8f);
        });
}

void bone(Painter& p) {
    p.colors("ivory", "gold", "vermilion");
    // Each variant sets its own tilt, so the turn belongs inside the branch and ahead of its
    // parts.
    if (p.choose({"bone", "fang"}) == "bone") {
        p.turn(45);
        p.part({"M 0 -34 S 4 -44 12 -42 15 -34 12 -27 6 -20 L 5 20 S 13 26 15 34 11 42 4 42 0 35 W"}, p.a, dome(8));
    } else {
        p.turn(10);
        p.part({"M -20 -20 L 18 -22 S 22 10 -14 44 S 2 14 -20 -20 Z"}, p.a, dome(13));
        p.part({"M -25 -30 S 0 -26 23 -32 L 23 -14 S 0 -8 -22 -12 Z"}, p.b, dome(6));
        p.wire({"M -14 -30 S -8 -46 0 -46 10 -40 14 -30"}, 3, p.c, dome(2));
        p.bead(0, -20, 4.6f, p.c);
    }
}

void umbrella(Painter& p) {
    p.colors("vermilion", "ivory", "wood");
    p.turn(18);
    p.part({"B -2 -36 2 42 2"}, p.c, dome(2));
    p.part({"M 0 -38 S 16 -32 32 -16 44 6 S 36 0 29 8 S 20 2 14 10 S 8 4 0 11 W"}, p.a, dome(17));
    // The ribs end just above the points between the scallops, at x 0, 14 and 29 on either side.
    // If the canopy's edge changes, these ends must follow.
    p.line(
        {"M 0 -36 S 10 -18 14 8 M 0 -36 S -10 -18 -14 8 M 0 -36 S 22 -20 29 6 M 0 -36 S -22 -20 -29 6 M 0 -36 L 0 9"},
        1.2f, p.a, 0.1f, 0.7f);
    p.line({"M -35 -9 S -18 -6 0 -5 18 -6 35 -9"}, 2.6f, p.b, 0.85f, 0.85f);
    p.bead(0, -40, 4, paint("gold"));
}

void brush(Painter& p) {
    p.colors("wood", "ink", "gold");
    p.turn(40);
    p.wire({"M 0 -50 S -5 -58 0 -62 5 -58 0 -50"}, 1.8f, paint("vermilion"), dome(1));
    p.part({"B -4.5 -50 4.5 12 2"}, p.a, dome(5));
    p.part({"M 0 14 L 6.5 14 S 10 28 6 36 0 50 W"}, paint("ivory"), dome(8));
    p.inlay({"M 0 28 S 6 24 12 30 L 8 52 L 0 54 W"}, p.b, dome(6));
    // The lower band, y 8 to 16, hides the gap between the handle's end at 12 and the start of the
    // hair at 14.
    for (float y : {-48.f, 8.f}) p.part({"B -6.5 % 6.5 % 2", y, y + 8}, p.c, dome(4));
}

void flute(Painter& p) {
    p.colors("jade", "gold", "vermilion");
    p.turn(48);
    p.part({"B -5.5 -50 5.5 48 3"}, p.a.as(Finish::Gloss), dome(6));
    for (float y : {-30.f, -8.f, 2.f, 12.f, 22.f}) p.shade({"O 0 % 2.4 3", y}, paint("ink"), 0);
    for (float y : {-50.f, -20.f, 34.f}) p.part({"B -7 % 7 % 2", y, y + 6}, p.b, dome(4));
    // Undoes the tilt so that the tassel hangs straight down. Its position is therefore in
    // untilted coordinates: the lowest band, around 37 along the flute, ends up near (-27, 25),
    // just above it.
    p.turn(-48);
    p.tassel(-28, 33, 22, p.c);
}

void horn(Painter& p) {
    p.colors("gold", "vermilion", "wood");
    p.turn(-32);
    p.part({"M -44 -4 L -20 -5 L -20 5 L -44 4 Z"}, p.c, dome(4));
    // The horn lies on its side and is symmetric about y 0, so both edges are written out and the
    // path closes with Z.
    p.part({"M -22 -7 S 4 -9 18 -20 28 -34 32 -36 L 34 36 S 28 34 18 20 4 9 -22 7 Z"}, p.a, dome(16));
    p.part({"O 34 0 9 36"}, p.a, dome(5));
    p.part({"O 35 0 5 29"}, p.a.darker(1), dome(4));
    p.part({"O -46 0 4 8"}, p.a, dome(4));
    for (float x : {-22.f, -6.f}) p.part({"B % -11 % 11 2", x, x + 6}, p.b, dome(3));
    // The opposite of the first turn, so the tassel hangs straight; the two angles must stay
    // equal.
    p.turn(32);
    p.tassel(-8, 16, 20, p.b);
}

void zither(Painter& p) {
    p.colors("wood", "gold", "vermilion");
    p.turn(38);
    p.part({"M 0 -54 L 11 -54 S 15 -44 13 -36 L 16 44 S 12 52 0 52 W"}, p.a, dome(9));
    // Strings spread with the body as it widens: x 7 runs from 5.6 at the top to 8.4 at the
    // bottom. The bars drawn next cover both ends.
    for (float x : {-7.f, -3.5f, 0.f, 3.5f, 7.f})
        p.line({"M % -46 L % 42", x * 0.8f, x * 1.2f}, 0.9f, paint("ivory"), 0.95f, 0.9f);
    for (float y : {-46.f, 38.f}) p.part({"B -13 % 13 % 1.5", y, y + 5}, p.b, dome(3));
    for (float y : {-26.f, -8.f, 10.f, 26.f}) p.bead(-11, y, 2, p.b);
}

void lock(Painter& p) {
    p.colors("gold", "vermilion");
    // The shackle ends at y 0, below the body's top edge at -6, so the body hides its ends.
    p.wire({"M -17 0 S -18 -18 -14 -30 0 -38 14 -30 18 -18 17 0"}, 8, paint("steel"), dome(4));
    p.part({"B -30 -6 30 40 7"}, p.a, dome(9));
    p.part({"O 0 12 10 10"}, p.b, dome(5));
    p.shade({"M 0 6 S 5 8 4 13 L 5 23 L 0 23 W"}, paint("ink"), 0);
}

void butterfly(Painter& p) {
    p.colors("violet", "pink", "gold");
    p.turn(16);
    // Only the right-hand wings are written out. The lower wing comes first so the upper one
    // overlaps it, and the body drawn afterwards covers the inner edges.
    p.onBothSides([&] {
        p.part({"M 2 4 S 22 2 32 14 26 36 16 34 6 20 2 4 Z"}, p.b, dome(9));
        p.part({"M 2 0 S 10 -26 30 -38 44 -30 40 -8 22 8 2 0 Z"}, p.a, dome(12));
        p.line({"M 5 -2 S 18 -16 32 -30 M 5 -1 S 20 -8 38 -14 M 5 8 S 14 16 20 29"}, 1.2f, p.a, 0.1f, 0.6f);
        p.inlay({"O 30 -22 5 5"}, p.c, dome(4));
        p.inlay({"O 20 22 4 4"}, p.c, dome(4));
        p.wire({"M 1 -14 S 4 -26 12 -34"}, 1.6f, paint("ink"), dome(1));
    });
    p.part({"M 0 -16 S 5 -12 4 4 0 26 W"}, paint("ink"), dome(4));
}

void skull(Painter& p) {
    p.colors("ivory", "flame");
    const Paint dark = paint("ink").darker(1);
    p.part({"M 0 12 L 17 12 L 16 36 S 8 42 0 41 W"}, p.a.darker(0.3f), dome(8));
    p.part({"M 0 -40 S 16 -38 28 -26 35 -8 31 8 22 16 20 24 L 0 26 W"}, p.a, dome(22));
    p.onBothSides([&] {
        p.inlay({"M 5 -2 S 12 -12 24 -8 24 6 14 9 5 -2 Z"}, dark, dome(3));
        // The light goes over the dark socket; in the other order the socket would cover it.
        p.light({"O 14 0 3.4 3.4"}, p.b, 3, 5);
    });
    p.inlay({"M 0 8 L 5 17 L 0 16 W"}, dark, dome(2));
    p.line({"M -12 26 L -12 37 M -6 26 L -6 39 M 0 26 L 0 40 M 6 26 L 6 39 M 12 26 L 12 37"}, 1.5f, dark, 0.1f);
}

void pagoda(Painter& p) {
    p.colors("azure", "vermilion", "gold");
    p.part({"B -36 34 36 42 1"}, paint("iron"), dome(4));
    float y = 34, w = 26;
    // Floors have y 34, 10 and -14 and w 26, 20 and 14. A roof peaks at y - 27 while the next wall
    // starts at y - 24, so that wall overlaps it by 3 and leaves no gap.
    for (int floor = 0; floor < 3; ++floor, y -= 24, w -= 6) {
        p.part({"B % % % % 1", -w, y - 16, w, y}, p.b, dome(6));
        p.shade({"B % % % % 1", -w * 0.3f, y - 11, w * 0.3f, y}, paint("amber"), 0.7f);
        p.part({"M 0 % L % % S % % % % L % % L 0 % W", y - 27, w * 0.5f, y - 26, w + 4, y - 19, w + 13, y - 21, w + 6,
                y - 11, y - 11},
               p.a, dome(6));
    }
    // Placed for three floors: the last roof peaks at -14 - 27 = -41, inside the spire's range of
    // -50 to -33. Another floor count means moving it.
    p.part({"M 0 -50 L 3 -40 L 4 -34 L 0 -33 W"}, p.c, dome(3));
}

void cauldron(Painter& p) {
    p.colors("bronze", "gold", "flame");
    // Flames come first so the rim hides their foot; the cold variant simply skips them.
    if (p.choose({"burning", "cold"}) == "burning")
        p.light({"M 0 -12 S -18 -14 -16 -28 -6 -34 -6 -46 S 4 -38 6 -30 10 -34 10 -38 S 20 -26 16 -16 0 -12 0 -12 Z"},
                p.c, 9, 8);
    p.onBothSides([&] {
        p.wire({"M 22 -12 L 23 -28 L 36 -28 L 35 -8"}, 5, p.a, dome(3));
        p.part({"M 14 20 L 28 16 S 26 30 32 43 L 20 43 S 16 32 14 20 Z"}, p.a, dome(6));
    });
    p.part({"M 0 -8 L 36 -8 S 38 10 28 22 14 29 0 30 W"}, p.a, dome(22));
    p.part({"M 0 -14 L 40 -14 L 40 -5 L 0 -4 W"}, p.b, dome(4));
    p.line({"M -37 1 L 37 1 M -33 13 L 33 13"}, 1.8f, p.b, 0.7f);
    for (float x : {-24.f, -12.f, 0.f, 12.f, 24.f}) p.bead(x, 7, 2.8f, p.b);
}

void mirror(Painter& p) {
    p.colors("bronze", "ice", "vermilion");
    p.part({"B -5 20 5 46 2"}, p.a, dome(5));
    p.tassel(0, 45, 14, p.c);
    // Moving the pivot to y -8 centres the eight petals on the mirror's disc, which then covers
    // their inner parts.
    for (int i = 0; i < 8; ++i)
        p.at({.y = -8, .turn = 45.f * float(i)}, [&] { p.part({"O 0 -27 10 8"}, p.a, dome(6)); });
    p.part({"O 0 -8 29 29"}, p.a, dome(6));
    p.part({"O 0 -8 22 22"}, p.b.as(Finish::Gloss), dome(8, 0.5f));
    p.shade({"M -14 0 L 4 -26 L 11 -23 L -8 6 Z M 0 8 L 15 -16 L 18 -12 L 5 10 Z"}, p.b, 1, 0.6f);
}

// bun, mooncake, dumpling and skewer have no rows here, as they are reached through food.
constexpr Shape waresShapes[] = {
    {"food", food},     {"tea", tea},       {"jar", jar},           {"silk", silk},           {"pelt", pelt},
    {"logs", logs},     {"bone", bone},     {"umbrella", umbrella}, {"brush", brush},         {"flute", flute},
    {"zither", zither}, {"horn", horn},     {"lock", lock},         {"butterfly", butterfly}, {"skull", skull},
    {"pagoda", pagoda}, {"mirror", mirror}, {"cauldron", cauldron}};
}

std::span<const Shape> wares() { return waresShapes; }

}

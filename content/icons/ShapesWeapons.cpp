/*
 * Draws weapon icons on a painter handed in by the caller and lists them by name in one table.
 * Each listed function first names its three colours, then stacks parts, lines and beads; what
 * comes later lies over what came before, so guards, collars and beads hide the joints beneath
 * them. Coordinates are written for the upright weapon, and a turn, where there is one, tilts the
 * whole. Where a path string holds "%", the numbers listed after it fill these places in order, so
 * their counts must match.
 */
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

// Works downward from y, the height of the guard: the grip fills y to y + length, the pommel bead
// sits 2 below it, and the guard with its own bead comes last, over the top of the grip.
// swordUpright passes 22 and 22, so the grip runs from 22 to 44 and the pommel lies at 46.
void hilt(Painter& p, float y, float length) {
    const std::string_view guard = p.choose({"winged", "disc", "cloud"});
    p.part({"B -3.4 % 3.4 % 2", y, y + length}, p.c, dome(4));
    // The wrap starts 5 below the guard and stops 2 short of the grip's end: for 22 and 22, k
    // takes 27, 31.5, 36 and 40.5. Each stroke rises by 3 from left to right.
    for (float k = y + 5; k < y + length - 2; k += 4.5f)
        p.line({"M -4 % L 4 %", k + 1.5f, k - 1.5f}, 1.1f, p.c, 0.05f, 0.8f);
    p.bead(0, y + length + 2, 4.6f, p.b);
    // All heights are offsets from y. The last branch takes whatever is not "winged" or "disc", so
    // a fourth name in choose needs a branch of its own.
    if (guard == "winged")
        p.part({"M 0 % S 8 % 17 % S 15 % 6 % 0 % W", y - 5, y - 3, y - 9, y + 2, y + 5, y + 5}, p.b, dome(5));
    else if (guard == "disc") p.part({"O 0 % 12 5.5", y}, p.b, dome(5));
    else p.part({"M 0 % S 7 % 13 % 14 % 8 % 0 % W", y - 7, y - 4, y - 6, y + 2, y + 4, y + 7}, p.b, dome(6));
    p.bead(0, y, 3.2f, p.c);
}

void swordUpright(Painter& p) {
    const std::string_view variant = p.choose({"long", "broad", "willow"});
    // Only the straight blades use w. A broad one has its tip at -52, is 11 wide to each side at
    // -39 and 10 at its foot; a long one has -57, 8 at -44 and 7. The willow blade has a fixed
    // outline and takes just the tip from here.
    const float w = variant == "broad" ? 11 : 8, tip = variant == "broad" ? -52 : -57;
    if (variant == "willow") p.part({"M 0 % S 7 -40 8.5 -26 5 -4 7 20 L 0 20 W", tip}, p.a, cut(9));
    else p.part({"M 0 % L % % L % 20 L 0 20 W", tip, w, tip + 13, w - 1}, p.a, cut(w));
    p.line({"M 0 % L 0 14", tip + 14}, 1.2f, p.a, 0.1f, 0.55f);
    p.line({"M -1.4 % L -1.4 14", tip + 14}, 0.8f, p.a, 1, 0.8f);
    // The blade ends at 20 and the grip begins at 22. The guard, centred on 22, closes that gap,
    // so the hilt has to follow the blade.
    hilt(p, 22, 22);
}

void sword(Painter& p) {
    p.colors("steel", "metal", "any");
    p.turn(45);
    swordUpright(p);
    // The pommel bead lies at 46 with a radius of 4.6, so a tassel hung at 50 starts at its lower
    // edge.
    if (p.vary(0, 1) > 0.5f) p.tassel(0, 50, 13, p.c);
}

void sheath(Painter& p) {
    p.colors("ink", "gold", "vermilion");
    p.turn(45);
    p.part({"B -3.4 -50 3.4 -26 2"}, p.c, dome(4));
    for (float y : {-44.f, -39.f, -34.f}) p.line({"M -4 % L 4 %", y + 1.5f, y - 1.5f}, 1.1f, p.c, 0.05f, 0.8f);
    p.bead(0, -52, 4.6f, p.b);
    p.part({"M -7 -22 L 7 -22 L 6 46 S 0 54 -6 46 Z"}, p.a.as(Finish::Gloss), dome(7));
    // The cap is 8 wide to each side where the body is less than 7, and has to follow the body to
    // cover its end.
    p.part({"M -8 34 S 0 29 8 34 L 7 46 S 0 58 -7 46 Z"}, p.b, dome(5));
    for (float y : {-20.f, 4.f}) p.part({"B -9 % 9 % 2", y, y + 8}, p.b, dome(3));
    p.part({"M 0 -29 S 8 -28 16 -31 14 -23 6 -20 0 -20 W"}, p.b, dome(4));
    p.wire({"M 8 -14 S 22 -10 20 2 8 8 8 8"}, 3, p.c, dome(1));
    // Undoes the turn above, so that 14 and 18 count in upright axes and the tassel hangs straight
    // down instead of along the sheath.
    p.turn(-45);
    p.tassel(14, 18, 18, p.c);
}

void swords(Painter& p) {
    p.colors("steel", "gold", "vermilion");
    p.scale(0.92f, 0.92f);
    // One sword is written here and drawn for both sides, the second time mirrored. The turn
    // belongs inside: made before this call, it would tilt both the same way and they would not
    // cross.
    p.onBothSides([&] {
        p.turn(42);
        p.part({"M 0 -56 L 7 -45 L 6 20 L 0 20 W"}, p.a, cut(7));
        p.line({"M 0 -42 L 0 14"}, 1.2f, p.a, 0.1f, 0.55f);
        p.part({"B -3.4 22 3.4 42 2"}, p.c, dome(4));
        p.part({"M 0 17 S 8 19 16 13 14 23 6 26 0 27 W"}, p.b, dome(5));
        p.bead(0, 45, 4.6f, p.b);
    });
}

void sabre(Painter& p) {
    p.colors("steel", "metal", "any");
    p.turn(40);
    const std::string_view variant = p.choose({"broad", "slender", "toothed"});
    if (variant == "broad") p.part({"M -5 22 S -8 -4 -7 -26 L -4 -56 S 11 -44 15 -24 11 0 6 22 Z"}, p.a, cut(7, 0.9f));
    else if (variant == "slender") p.part({"M -5 22 S -6 0 -4 -20 3 -42 13 -58 S 12 -34 7 -12 5 22 Z"}, p.a, cut(6));
    else
        p.part({"M -5 22 L -8 6 L -5 2 L -9 -12 L -5 -16 L -9 -32 L -3 -56 S 12 -44 14 -24 10 0 6 22 Z"}, p.a,
               cut(7, 0.9f));
    p.line({"M -1 16 S -3 -6 -2 -26 1 -42"}, 1.3f, p.a, 0.12f, 0.6f);
    p.line({"M 0.5 16 S -1.6 -6 -.6 -26 2 -40"}, 0.8f, p.a, 1, 0.8f);
    p.part({"M -3 24 L 4 24 S 4 34 7 46 L 0 48 S -4 36 -3 24 Z"}, p.c, dome(4));
    for (float y = 28; y < 45; y += 4.5f) p.line({"M -6 % L 9 %", y + 2, y - 1}, 1, p.c, 0.05f, 0.8f);
    // The blade ends at 22 and the grip starts at 24; this oval reaches 4.5 to either side of 22
    // and covers both ends, so it comes after them.
    p.part({"O 0 22 11 4.5"}, p.b, dome(5));
    p.bead(4, 50, 5, p.b);
}

void spear(Painter& p) {
    p.colors("steel", "wood", "any");
    p.turn(45);
    const std::string_view head = p.choose({"plain", "hooked", "trident"});
    p.part({"B -3.2 -30 3.2 40 2"}, p.b, dome(3));
    p.part({"B -4.4 35 4.4 42 2"}, paint("gold"), dome(3));
    p.part({"M 0 -22 S 6 -18 10 -4 L 6 -7 L 4 0 L 0 -5 W"}, p.c, dome(6));
    if (head == "plain") p.part({"M 0 -62 S 7 -50 8.5 -40 3.5 -27 L 0 -25 W"}, p.a, cut(8));
    else if (head == "hooked") {
        // The hook goes first, so that the main point covers its inner end at x = 2.
        p.part({"M 2 -30 S 14 -34 17 -48 S 8 -43 2 -40 Z"}, p.a, cut(5));
        p.part({"M 0 -62 S 6 -50 7 -42 3.5 -27 L 0 -25 W"}, p.a, cut(8));
    } else p.part({"M 0 -62 L 4 -50 L 3 -38 S 9 -38 11 -44 L 10 -56 L 17 -46 S 16 -30 4 -28 L 0 -26 W"}, p.a, cut(5));
    // Spans -27 to -20 and hides where the foot of any of the three heads, at -25 or -26, meets
    // the shaft. Keep it after the branches.
    p.part({"B -4.4 -27 4.4 -20 2"}, paint("gold"), dome(4));
}

void bow(Painter& p) {
    p.colors("wood", "gold", "vermilion");
    p.turn(-45);
    p.move(0, -6);
    const std::string_view variant = p.choose({"curved", "horned"});
    // The string is drawn back: its middle lies at 36, where the arrow's shaft begins, so the two
    // must change together. Its ends have to stay near the limb tips of both variants.
    p.wire({"M -50 14 L 0 36 L 50 14"}, 1.1f, paint("ivory"), dome(1));
    p.wire({"M 0 36 L 0 -34"}, 2.4f, paint("wood"), dome(2));
    p.part({"M 0 -50 L 6 -34 L 0 -37 W"}, paint("steel"), cut(5));
    p.part({"M 0 26 L 6 31 L 6 42 L 0 36 W"}, p.c, dome(3));
    if (variant == "curved")
        p.part({"M 0 -24 S 14 -22 28 -10 42 4 53 10 L 54 15 S 40 14 26 2 12 -13 0 -14 W"}, p.a, dome(5));
    else p.part({"M 0 -18 S 14 -26 30 -18 44 2 50 14 58 8 L 56 18 S 46 22 40 10 28 -8 12 -13 0 -9 W"}, p.a, dome(5));
    // The middle of the limbs at x = 0: -24 to -14 gives -19 for the curved bow, -18 to -9 gives
    // about -14 for the horned one. Grip and clasps hang on this height, so a changed limb outline
    // needs a new value here.
    const float y = variant == "curved" ? -19 : -14;
    p.part({"B -8 % 8 % 3", y - 6, y + 6}, p.c, dome(5));
    for (float x : {-8.f, 8.f}) p.part({"B % % % % 1.5", x - 2, y - 7, x + 2, y + 7}, p.b, dome(2));
}

void staff(Painter& p) {
    p.colors("jade", "wood", "gold");
    p.turn(40);
    const std::string_view head = p.choose({"orb", "ringed", "lotus"});
    p.part({"M 0 -30 L 3.6 -30 L 3.2 38 L 0 40 W"}, p.b, dome(3));
    for (float y : {-14.f, 32.f}) p.part({"B -4.5 % 4.5 % 1.5", y, y + 6}, p.c, dome(3));
    if (head == "orb") {
        p.part({"M 0 -28 S 10 -28 15 -38 13 -52 L 18 -46 S 22 -32 10 -20 L 0 -17 W"}, p.c, dome(4));
        p.bead(0, -42, 10, p.a);
    } else if (head == "ringed") {
        p.wire({"O 0 -42 13 14"}, 5, p.c, dome(3));
        p.part({"M 0 -56 L 6 -42 L 0 -28 W"}, p.a, cut(6));
        for (float x : {-13.f, 13.f}) p.wire({"O % -27 4 5", x}, 1.8f, p.c, dome(1));
    } else {
        // From back to front: the outer petals, the middle one, then the cup that covers the roots
        // of both.
        p.part({"M 0 -22 S 14 -24 20 -40 S 10 -40 0 -30 W"}, p.a, dome(5));
        p.part({"M 0 -60 S 9 -48 10 -38 0 -22 W"}, p.a, dome(8));
        p.part({"M 0 -24 S 8 -26 11 -24 S 7 -17 0 -16 W"}, p.c, dome(4));
    }
}

void fan(Painter& p) {
    p.colors("ivory", "wood", "vermilion");
    p.move(0, 2);
    if (p.choose({"folding", "feathered"}) == "folding") {
        p.turn(20);
        p.part({"M 0 28 A 0 28 64 -150 -30 Z"}, p.b, dome(5));
        // Angles are in degrees about the pivot 0, 28, with -90 straight up. The outer arc runs
        // from -148 to -32 at radius 62 and the inner one runs back at radius 28, which closes the
        // sheet. The frame beneath shows by 2 in radius and by 2 degrees on each side.
        p.part({"A 0 28 62 -148 -32 A 0 28 28 -32 -148 Z"}, p.a, dome(4, 0.6f));
        // Ten ribs about the same pivot: the turns go from -53 to 53.2, inside the sheet's 58 to
        // either side. Seen from the pivot, the first two lines stay between 29 and 61, on the
        // sheet, and the third between 4 and 27, on the bare frame.
        for (int i = 0; i < 10; ++i)
            p.at({.y = 28, .turn = -53.f + 11.8f * float(i)}, [&] {
                p.line({"M 0 -29 L 0 -61"}, 1.1f, p.a, 0.2f, 0.6f);
                p.line({"M 1.6 -29 L 3 -61"}, 1.6f, p.a, 1, 0.55f);
                p.line({"M 0 -4 L 0 -27"}, 1, p.b, 0, 0.8f);
            });
        p.line({"A 0 28 58 -148 -32"}, 2.2f, p.c, 0.45f);
        p.inlay({"O 10 -14 6 6"}, p.c);
        p.inlay({"M -26 -4 S -18 -14 -10 -11 -4 -18 S -8 -6 -26 -4 Z"}, paint("ink"));
        p.bead(0, 28, 4, paint("gold"));
    } else {
        p.turn(24);
        // The outermost pair comes first and the upright feather last, so the feathers overlap
        // towards the middle.
        for (float angle : {-66.f, 66.f, -44.f, 44.f, -22.f, 22.f, 0.f})
            p.at({.y = 16, .turn = angle}, [&] {
                p.part({"M 0 0 S 8 -20 10 -38 0 -56 W"}, p.a, dome(8, 0.7f));
                p.line({"M 0 -4 L 0 -50"}, 1, p.a, 0.2f, 0.7f);
                p.inlay({"M 0 -56 S 7 -50 8 -42 0 -40 W"}, p.c, dome(5));
            });
        p.part({"M 0 6 S 10 8 12 16 5 24 L 3 46 L 0 48 W"}, p.b, dome(6));
        p.bead(0, 15, 4.5f, paint("gold"));
    }
}

void hammer(Painter& p) {
    p.colors("iron", "wood", "gold");
    p.turn(40);
    p.part({"B -3.8 -30 3.8 44 2.5"}, p.b, dome(4));
    for (float y : {28.f, 33.f, 38.f}) p.line({"M -4 % L 4 %", y, y - 2}, 1.4f, paint("vermilion"), 0.4f);
    if (p.choose({"square", "round"}) == "square")
        p.part({"M 0 -46 L 15 -46 L 18 -50 L 28 -50 L 28 -18 L 18 -18 L 15 -22 L 0 -22 W"}, p.a, cut(6));
    else p.part({"M 0 -44 S 10 -44 14 -50 24 -51 30 -34 24 -17 14 -18 10 -24 0 -24 W"}, p.a, dome(14));
    p.part({"B -7 -48 7 -20 2"}, p.c, dome(4));
    p.bead(0, -34, 4, paint("vermilion"));
}

void pick(Painter& p) {
    p.colors("steel", "wood", "gold");
    p.turn(40);
    p.part({"B -3.8 -38 3.8 46 2.5"}, p.b, dome(4));
    p.part({"M 0 -46 S 16 -46 28 -38 40 -20 S 26 -28 14 -31 0 -32 W"}, p.a, cut(7));
    p.part({"B -6 -48 6 -29 2"}, p.c, dome(4));
}

void shield(Painter& p) {
    p.colors("azure", "gold", "vermilion");
    const std::string_view variant = p.choose({"pointed", "round", "tower"});
    if (variant == "pointed") {
        p.part({"M 0 -42 S 14 -36 33 -35 S 36 -4 26 20 0 43 W"}, p.b, dome(5));
        p.part({"M 0 -34 S 14 -29 27 -28 S 29 -4 21 16 0 34 W"}, p.a, dome(20, 0.7f));
        p.line({"M 0 -34 L 0 34"}, 3.4f, p.b, 0.5f);
    } else if (variant == "round") {
        p.part({"O 0 0 40 40"}, p.b, dome(5));
        p.part({"O 0 0 33 33"}, p.a, dome(26, 0.7f));
        // One bead, repeated eight times about the centre; 36.5 is the middle of the rim, which
        // shows between the radii 33 and 40.
        p.around(8, [&] { p.bead(0, -36.5f, 2.2f, p.b); });
    } else {
        p.part({"M 0 -43 L 20 -43 L 29 -34 L 29 34 L 20 43 L 0 43 W"}, p.b, dome(5));
        p.part({"M 0 -36 L 17 -36 L 23 -30 L 23 30 L 17 36 L 0 36 W"}, p.a, dome(16, 0.7f));
    }
    p.part({"M 0 -17 L 5 -6 L 16 0 L 5 6 L 0 17 W"}, p.b, cut(6));
    p.bead(0, 0, 5.5f, p.c);
}

void axe(Painter& p) {
    p.colors("steel", "wood", "any");
    p.turn(40);
    const bool twin = p.choose({"single", "twin"}) == "twin";
    p.part({"B -3.8 -40 3.8 44 2.5"}, p.b, dome(4));
    // Both outlines are written at positive x, whichever side is drawn. The side that is not above
    // 0 gets a full blade on a twin axe and a short butt on a single one.
    p.onBothSides([&](float side) {
        if (side > 0 || twin) p.part({"M 2 -32 S 16 -32 28 -46 S 40 -24 30 2 S 18 -10 2 -12 Z"}, p.a, cut(9));
        else p.part({"M 2 -30 L 14 -27 L 14 -18 L 2 -14 Z"}, p.a, cut(5));
    });
    p.part({"B -6.5 -36 6.5 -8 2"}, paint("gold"), dome(4));
    p.bead(0, -22, 4, p.c);
}

void dagger(Painter& p) {
    p.colors("steel", "metal", "any");
    p.turn(45);
    if (p.choose({"straight", "wavy"}) == "straight") p.part({"M 0 -44 S 9 -26 10 -12 L 7 10 L 0 10 W"}, p.a, cut(10));
    else
        p.part({"M 2 -46 S 10 -36 5 -26 12 -14 6 -4 8 10 L -8 10 S -12 0 -6 -8 -10 -20 -5 -30 -6 -38 2 -46 Z"}, p.a,
               cut(8));
    p.part({"B -4 12 4 34 2"}, p.c, dome(4));
    for (float y : {18.f, 23.f, 28.f}) p.line({"M -5 % L 5 %", y + 1.5f, y - 1.5f}, 1.3f, p.c, 0.05f, 0.8f);
    // The blade ends at 10 and the grip starts at 12; the guard spans 6 to 17 and covers both
    // ends.
    p.part({"M 0 6 S 14 6 20 14 S 12 17 0 17 W"}, p.b, dome(5));
    p.wire({"O 0 39 5.5 5.5"}, 4, p.b, dome(2));
}

// Has to stand below the functions it points to. A new icon needs a line here; hilt and
// swordUpright are only helpers and have none.
constexpr Shape weaponsShapes[] = {{"sword", sword},   {"swords", swords}, {"sabre", sabre},   {"spear", spear},
                                   {"bow", bow},       {"sheath", sheath}, {"staff", staff},   {"fan", fan},
                                   {"hammer", hammer}, {"pick", pick},     {"shield", shield}, {"axe", axe},
                                   {"dagger", dagger}};
}

// The table lives as long as the program, so the span may be kept.
std::span<const Shape> weapons() { return weaponsShapes; }

}

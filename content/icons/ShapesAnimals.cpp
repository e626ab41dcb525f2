/*
 * Paints the animal pictures and lists them by name, so that a word in an icon description can
 * lead to a draw function. Drawing runs from back to front: later parts cover earlier ones, so the
 * order of calls is part of the picture. `p.colors` fills `p.a`, `p.b` and `p.c`, which helpers
 * such as `mane` and `plume` also read, so it must come before them. In a path, the `%` marks take
 * the numbers after the text in order, and a closing `W` goes with outlines that give only the
 * right half, from x = 0 back to x = 0.
 */
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

// The ink disc comes first and the small ivory glint over it. The glint sits up and to the left by
// a share of the radius: with r = 5 at (11, 2) it is centred at (9.5, 0.25) with a radius of 2.
void eye(Painter& p, float x, float y, float r) {
    p.shade({"O % % % %", x, y, r, r}, paint("ink").darker(1), 0.1f);
    p.shade({"O % % % %", x - r * 0.3f, y - r * 0.35f, r * 0.4f, r * 0.4f}, paint("ivory"), 1);
}

void horse(Painter& p) {
    p.colors("wood", "ink", "vermilion");
    const Paint coat = p.a.as(Finish::Soft);
    p.part({"M 2 -34 S 12 -46 20 -40 L 20 -34 S 32 -34 34 -22 L 31 -20 S 44 -12 40 2 L 36 0 S 46 14 40 26 S 44 36 42 "
            "44 L 20 44 S 22 10 4 -20 Z"},
           p.b, dome(9));
    p.part({"M 2 -34 S -10 -28 -18 -14 -30 4 -38 16 -36 28 -26 30 -18 24 S -8 18 0 14 S 4 26 -8 44 L 30 44 S 36 14 28 "
            "-8 14 -32 2 -34 Z"},
           coat, dome(17));
    p.part({"M 0 -28 S -2 -40 4 -48 S 14 -38 12 -26 Z"}, coat, dome(6));
    p.part({"M 4 -36 S -6 -34 -10 -22 S -8 -12 -12 -6 S 2 -12 6 -24 Z"}, p.b, dome(5));
    p.wire({"M -27 3 S -20 12 -16 24 M -16 -14 S 0 -4 4 14 M -22 12 S -10 10 3 4"}, 2.8f, p.c, dome(2));
    p.bead(-20, 12, 3.8f, paint("gold"));
    p.bead(2, 4, 3.4f, paint("gold"));
    eye(p, -9, -6, 3.4f);
    p.shade({"O -33 18 2 2.6"}, p.b, 0, 0.9f);
    p.line({"M -34 26 S -30 24 -27 25"}, 1.4f, coat, 0);
}

// The frame of a beast's face: a mane, fins and horns, or cheeks.
void mane(Painter& p, std::string_view kind, const Paint& face) {
    // Thirteen tufts in steps of 25 degrees run from -150 to 150, which leaves the 60 degrees
    // under the chin bare.
    if (kind == "lion")
        for (int i = 0; i < 13; ++i)
            p.at({.turn = -150.f + 25.f * float(i)},
                 [&] { p.part({"M 0 -14 S 11 -22 10 -34 2 -43 S 2 -38 -6 -36 -10 -24 0 -14 Z"}, p.b, dome(8)); });
    else if (kind == "dragon") {
        p.part({"M 0 10 L 26 -14 L 42 -18 L 34 -4 L 44 4 L 33 10 L 38 24 L 24 24 L 0 36 W"}, p.b.darker(0.4f), dome(8));
        p.part({"M 8 -18 S 10 -34 22 -46 L 22 -38 L 32 -42 S 24 -30 18 -14 Z M -8 -18 S -10 -34 -22 -46 L -22 -38 L "
                "-32 -42 S -24 -30 -18 -14 Z"},
               p.b, dome(5));
    } else
        p.part({"M 0 -20 L 24 -20 L 34 -8 L 32 0 L 42 12 L 32 14 L 32 24 L 18 26 L 0 38 W"},
               kind == "wolf" ? face.darker(0.4f) : p.b, dome(10));
}

void ears(Painter& p, bool isPointed, const Paint& face) {
    p.onBothSides([&] {
        if (isPointed) p.part({"M 8 -20 L 24 -45 S 32 -26 28 -10 Z"}, face, dome(6));
        else p.part({"O 23 -26 11 11"}, face, dome(7));
        p.inlay({"O 23 -25 5.5 6"}, paint("pink").darker(0.5f), dome(5));
    });
}

void beast(Painter& p) {
    static constexpr struct {
        std::string_view name, coat, trim;
    } kinds[] = {{"tiger", "amber", "ivory"},
                 {"lion", "gold", "vermilion"},
                 {"wolf", "cloth", "ivory"},
                 {"dragon", "jade", "gold"}};
    // The name decides the shapes below; the other two fields become `p.a` and `p.b`. A kind that
    // no test names would get the plain cheeks, round ears and a muzzle in the colour of the face.
    const auto& [kind, coat, trim] = p.choose(kinds);
    p.colors(coat, trim, "ink");
    const Paint face = p.a.as(Finish::Soft);
    const bool isFurry = kind == "tiger" || kind == "wolf";
    mane(p, kind, face);
    if (kind != "dragon") ears(p, kind == "wolf", face);
    p.part({"M 0 -32 S 20 -31 28 -14 24 10 12 22 S 8 34 0 35 W"}, face, dome(19));
    if (kind == "tiger")
        p.shade({"M 0 -31 L 3 -30 L 0 -17 W M 7 -30 L 11 -28 L 7 -20 Z M -7 -30 L -11 -28 L -7 -20 Z M 29 -6 L 17 -2 L "
                 "28 2 Z M -29 -6 L -17 -2 L -28 2 Z M 27 7 L 17 8 L 23 13 Z M -27 7 L -17 8 L -23 13 Z"},
                p.c, 0.1f, 0.9f);
    p.onBothSides([&] {
        p.inlay({"M 3 -2 S 12 -10 22 -12 S 20 -1 11 2 Z"}, paint("flame"), dome(4));
        p.shade({"O 12 -4 2 3.6"}, p.c, 0);
        p.line({"M 3 -5 S 12 -14 24 -15"}, 3, isFurry ? p.c : p.b, 0.4f);
    });
    p.part({"M 0 8 S 10 4 16 12 12 22 0 22 W"}, isFurry ? paint("ivory") : face, dome(8));
    p.part({"M 0 5 S 7 3 8 7 3 13 0 13 W"}, kind == "dragon" ? p.b : p.c, dome(4));
    p.inlay({"M 0 23 S 8 22 11 22 S 6 32 0 32 W"}, paint("vermilion").darker(1), dome(3));
    p.shade({"M 5 22 L 10 22 L 8 29 Z M -5 22 L -10 22 L -8 29 Z"}, paint("ivory"), 1);
}

// A feather that points up from (x, y) before it is turned. For length 54 its own outline ends at
// -54, and the coloured end runs from -55 to about -35.6. That end takes `p.b`, whatever `paint`
// is; the parameter hides the function `paint` in this body.
void plume(Painter& p, float x, float y, float angle, float length, const Paint& paint, bool isTipped) {
    p.at({.x = x, .y = y, .turn = angle}, [&] {
        p.part({"M 0 4 S 7 % 7 % 0 % W", -length * 0.35f, -length * 0.75f, -length}, paint, dome(7));
        if (!isTipped) return;
        p.inlay({"M 0 % S 9 % 8 % 0 % W", -length - 1, -length * 0.9f, -length * 0.76f, -length * 0.66f}, p.b, dome(5));
    });
}

void wings(Painter& p) {
    p.onBothSides([&] {
        // The angles go from the lowest feather to the highest, so higher ones overlap lower ones.
        // They are also longer: 112 degrees gives 62 - 24.6 = 37.4, and 40 degrees gives 53.2.
        for (float angle : {112.f, 94.f, 76.f, 58.f, 40.f}) plume(p, 6, 2, angle, 62 - angle * 0.22f, p.a, true);
        for (float angle : {98.f, 74.f, 50.f}) plume(p, 4, 2, angle, 27, p.a.darker(0.25f), false);
    });
}

void birdsBody(Painter& p) {
    // This scale is not undone here, so the crest, cap and eye that the callers draw afterwards
    // use the enlarged coordinates too. Wings and tail must be drawn before the call, or they
    // would grow and cover the body.
    p.scale(1.12f, 1.12f);
    p.part({"M -8 -4 S -3 -14 -3 -22 -9 -30 -6 -40 3 -41 7 -33 4 -22 7 -12 11 0 9 14 0 24 -9 14 -11 4 -8 -4 Z"}, p.a,
           dome(9));
    p.part({"M -8 -38 L -22 -31 L -8 -30 Z"}, p.c, dome(3));
}

void phoenix(Painter& p) {
    p.colors("vermilion", "amber", "gold");
    p.scale(0.92f, 0.92f);
    p.move(0, -2.5f);  // leaves room for crest and tail
    // The middle tail feather comes last to lie over its neighbours. It ends at 8 + 54 = 62, which
    // the scale of 0.92 brings to about 57 and the move to just under the cut at 55.
    for (float angle : {154.f, 206.f, 180.f}) {
        plume(p, 0, 8, angle, angle == 180 ? 54.f : 48.f, p.b, false);
        p.at({.y = 8, .turn = angle},
             [&] { p.inlay({"O 0 % 4.4 6", angle == 180 ? -42.f : -37.f}, paint("jade"), dome(4)); });
    }
    wings(p);
    birdsBody(p);
    for (float angle : {-14.f, 18.f, 50.f})
        p.at({.y = -38, .turn = angle}, [&] { p.part({"M 0 2 S 4 -6 0 -13 W"}, p.c, dome(3)); });
    eye(p, -3, -33, 2.6f);
}

void crane(Painter& p) {
    p.colors("ivory", "ink", "gold");
    // The middle tail feather reaches 8 + 54 = 62, and moving up by 7 puts the end of its outline
    // at 55, the edge of what is kept.
    p.move(0, -7);  // leaves room for the tail
    for (float angle : {154.f, 206.f, 180.f}) plume(p, 0, 8, angle, angle == 180 ? 54.f : 48.f, p.a, true);
    wings(p);
    birdsBody(p);
    p.inlay({"M -10 -40 L 6 -44 L 5 -37 Z"}, paint("vermilion"), dome(3));
    eye(p, -3, -33, 2.6f);
}

void bird(Painter& p) {
    static constexpr Shape kinds[] = {{"phoenix", phoenix}, {"crane", crane}};
    p.choose(kinds).draw(p);
}

void fish(Painter& p) {
    p.colors("vermilion", "ivory", "amber");
    p.turn(-28);
    p.part({"M 18 0 S 30 -18 46 -20 S 40 -4 34 2 S 44 10 44 24 S 28 18 18 6 Z"}, p.c, dome(9));
    p.part({"M -14 -14 S 0 -32 16 -28 S 12 -18 16 -8 Z"}, p.c, dome(6));
    p.part({"M -10 12 S -6 26 6 30 S 6 20 6 12 Z"}, p.c, dome(6));
    p.part({"M -42 2 S -34 -14 -12 -17 12 -10 24 0 S 12 14 -10 17 -34 14 -42 2 Z"}, p.a, dome(15));
    p.inlay({"M -44 2 S -34 -16 -22 -18 S -16 0 -22 18 S -38 14 -44 2 Z"}, p.b, dome(10));
    p.inlay({"M 0 -18 S 8 -8 2 4 L 12 2 L 18 -10 Z"}, p.b, dome(6));
    // Five arcs, at x = -12, -5, 2, 9 and 16, each bending to the right like the rim of a scale.
    for (float x = -12; x < 18; x += 7)
        p.line({"M % -9 S % -4 % 0 S % 5 % 9", x, x + 4, x, x + 4, x}, 1.1f, p.a, 0.08f, 0.5f);
    p.line({"M 22 -2 L 40 -15 M 24 2 L 34 2 M 22 5 L 39 19"}, 1.1f, p.c, 0.1f, 0.6f);
    eye(p, -31, -2, 3.4f);
    p.part({"M -18 6 S -8 10 -6 20 S -18 18 -20 10 Z"}, p.c, dome(4));
}

void deer(Painter& p) {
    p.colors("leather", "ivory", "wood");
    const Paint coat = p.a.as(Finish::Soft);
    p.onBothSides([&] {
        p.wire({"M 5 -18 S 8 -30 20 -35 27 -50 M 15 -33 S 14 -42 11 -50 M 22 -38 S 32 -38 37 -46"}, 5, p.c, dome(3));
        p.part({"M 10 -16 S 24 -27 37 -22 S 31 -7 13 -5 Z"}, coat, dome(6));
        p.inlay({"M 16 -14 S 25 -21 32 -19 S 27 -11 16 -9 Z"}, paint("pink").darker(0.3f), dome(4));
    });
    p.part({"M 0 -24 S 15 -23 20 -10 16 8 13 22 9 35 0 37 W"}, coat, dome(15));
    p.inlay({"M 0 12 S 11 12 16 22 10 40 0 42 W"}, p.b, dome(8));
    p.inlay({"M 0 -22 S 5 -12 0 0 W"}, p.b, dome(4));
    // Two plain calls, not `onBothSides`, keep the glint on the upper left of both eyes; mirroring
    // would flip it on one of them.
    for (float x : {-11.f, 11.f}) eye(p, x, -4, 4.4f);
    p.part({"M 0 20 S 8 19 8 24 4 29 0 30 W"}, paint("ink"), dome(4));
    p.line({"M 0 29 L 0 33 M -6 35 S 0 32 6 35"}, 1.5f, paint("ink"), 0.2f);
}

void panda(Painter& p) {
    p.colors("ivory", "ink", "leaf");
    const Paint black = p.b.darker(0.5f);
    for (float x : {-25.f, 25.f}) p.part({"O % -25 13 13", x}, black, dome(9));
    p.part({"M 0 -33 S 22 -31 34 -12 36 10 24 27 10 34 0 34 W"}, p.a, dome(24));
    // Patches and pupils are mirrored here, so the pupils, 0.6 nearer the middle than the ivory
    // discs, make both eyes look slightly inwards.
    p.onBothSides([&] {
        p.inlay({"M 8 -6 S 14 -14 22 -8 25 6 18 11 8 6 8 -6 Z"}, black, dome(5));
        p.shade({"O 15 -1 4 4"}, paint("ivory"), 1);
        p.shade({"O 14.4 -.6 2.6 2.8"}, black, 0);
    });
    p.part({"M 0 9 S 8 8 8 12 3 18 0 18 W"}, black, dome(4));
    p.line({"M 0 17 L 0 21 M -9 21 S -5 26 0 21 5 26 9 21"}, 2, black, 0.1f);
}

void mouse(Painter& p) {
    p.colors("cloth", "pink", "ivory");
    for (float x : {-24.f, 24.f}) {
        p.part({"O % -20 18 18", x}, p.a, dome(7));
        p.inlay({"O % -18 11 11", x}, p.b, dome(6));
    }
    p.part({"M 0 -24 S 18 -22 26 -4 20 16 10 28 4 36 0 36 W"}, p.a, dome(20));
    p.inlay({"M 0 10 S 12 8 15 20 6 38 0 38 W"}, p.c, dome(8));
    for (float x : {-11.f, 11.f}) eye(p, x, 2, 5);
    p.part({"M -4 30 L 4 30 L 4 39 L -4 39 Z"}, paint("ivory"), dome(3, 0.5f));
    p.line({"M 0 31 L 0 39"}, 1.2f, paint("ink"), 0.3f);
    p.part({"O 0 23 6 5"}, p.b.as(Finish::Gloss), dome(5));
    p.wire({"M 15 22 L 36 16 M 15 26 L 36 28 M -15 22 L -36 16 M -15 26 L -36 28"}, 1.3f, paint("ivory"), dome(1));
}

// The table stands after the functions because it needs them declared. `phoenix` and `crane` are
// reached only through `bird`.
constexpr Shape animalsShapes[] = {{"horse", horse}, {"beast", beast}, {"bird", bird},  {"fish", fish},
                                   {"deer", deer},   {"panda", panda}, {"mouse", mouse}};
}

std::span<const Shape> animals() { return animalsShapes; }

}

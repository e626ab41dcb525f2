// The chat's faces, made of eyes, a mouth and extras; and the signs of voice messages.
#include "content/icons/Shapes.h"

namespace content::icons {

namespace {

// Strokes for eyes, brows and mouths go through here, so that they share one ink and tone; only
// path and width differ.
void feature(Painter& p, const Path& path, float width = 5) { p.line(path, width, paint("ink"), 0.05f); }

// An eye is drawn on the right, and mirrored on the left. `side`: 1 right, -1 left.
void dots(Painter& p, float) { p.shade({"O 15 -8 5 7.5"}, paint("ink"), 0.05f); }
void merry(Painter& p, float) { feature(p, {"M 8 -5 Q 16 -19 24 -5"}); }
// The dark disc is 2 larger all round than the white one and so becomes its outline. The pupil is
// the caller's to add.
void white(Painter& p) {
    p.shade({"O 16 -9 12 12"}, paint("ink"), 0.1f);
    p.shade({"O 16 -9 10 10"}, paint("ivory"), 1);
}

// Each row pairs a word with a function for one eye. The kind is chosen once and drawn for both
// sides, so the eyes belong together. Only `wink` and `aside` use `side`: `wink` keeps the left
// eye open (`dots`) and closes the right one (`merry`).
void eyes(Painter& p) {
    static constexpr struct {
        std::string_view name;
        void (*draw)(Painter& p, float side);
    } kinds[] = {{"dots", dots},
                 {"merry", merry},
                 {"shut", [](Painter& p, float) { feature(p, {"M 8 -8 Q 16 1 24 -8"}); }},
                 {"wink", [](Painter& p, float side) { side < 0 ? dots(p, side) : merry(p, side); }},
                 {"wide",
                  [](Painter& p, float) {
        white(p);
        p.shade({"O 15 -9 4.5 4.5"}, paint("ink"), 0.05f);
    }},
                 {"hearts",
                  [](Painter& p, float) {
        p.shade({"M 17 4 C -2 -8 7 -26 17 -14 C 27 -26 36 -8 17 4 Z"}, paint("vermilion"), 0.45f);
    }},
                 {"starry",
                  [](Painter& p, float) {
        p.shade({"M 16 -24 L 20 -13 30 -9 20 -5 16 6 12 -5 3 -9 12 -13 Z"}, paint("azure"), 0.3f);
    }},
                 {"crossed", [](Painter& p, float) { feature(p, {"M 9 -15 L 23 -2 M 23 -15 L 9 -2"}); }},
                 {"squeezed", [](Painter& p, float) { feature(p, {"M 24 -16 L 9 -8 L 24 -1"}); }},
                 {"shades",
                  [](Painter& p, float) {
        // The lens starts at x = -1, past the middle, so the two mirrored halves overlap there and
        // form the bridge.
        p.shade({"M -1 -18 L 37 -18 L 31 -1 Q 18 8 6 -2 L 3 -11 L -1 -11 Z"}, paint("ink"), 0.05f);
        p.line({"M 13 -5 L 21 -13"}, 2.5f, paint("ivory"), 1, 0.7f);
    }},
                 {"aside", [](Painter& p, float side) {
        white(p);
        // In mirrored coordinates the shift must change sign to point the same way in the picture:
        // right, 16 + 5 = 21; left, 16 - 5 = 11, which lands at -11 in an eye centred on -16. Both
        // pupils thus move 5 to the right.
        p.shade({"O % -9 4.5 4.5", 16 + 5 * side}, paint("ink"), 0.05f);
    }}};
    const auto& kind = p.choose(kinds);
    p.onBothSides([&](float side) { kind.draw(p, side); });
}

void mouth(Painter& p) {
    static constexpr Shape kinds[] = {
        {"smile", [](Painter& p) { feature(p, {"M -16 13 Q 0 31 16 13"}); }},
        {"laugh",
         [](Painter& p) {
        p.shade({"M -21 8 L 21 8 C 20 38 -20 38 -21 8 Z"}, paint("ink"), 0.1f);
        p.shade({"O 0 24 10 5.5"}, paint("vermilion"), 0.6f);
    }},
        {"teeth",
         [](Painter& p) {
        p.shade({"M -22 9 L 22 9 C 20 34 -20 34 -22 9 Z"}, paint("ivory"), 1);
        // The outline retraces the edge of the white shape, so the two paths must change together.
        feature(p, {"M -22 9 L 22 9 C 20 34 -20 34 -22 9 M -7 10 L -7 26 M 7 10 L 7 26"}, 3);
    }},
        {"flat", [](Painter& p) { feature(p, {"M -13 19 L 13 19"}); }},
        {"frown", [](Painter& p) { feature(p, {"M -14 25 Q 0 10 14 25"}); }},
        {"gasp", [](Painter& p) { p.shade({"O 0 21 7.5 9.5"}, paint("ink"), 0.1f); }},
        {"wail",
         [](Painter& p) {
        p.shade({"M -15 30 C -15 4 15 4 15 30 Z"}, paint("ink"), 0.1f);
        p.shade({"O 0 26 8 4"}, paint("vermilion"), 0.6f);
    }},
        {"tongue",
         [](Painter& p) {
        p.shade({"M -5 18 L 13 16 C 16 39 -5 40 -5 18 Z"}, paint("vermilion"), 0.55f);
        feature(p, {"M -17 12 Q 0 25 17 12"});
    }},
        {"kiss", [](Painter& p) { p.line({"M -3 10 Q 12 14 0 19 Q 12 24 -3 28"}, 5, paint("vermilion"), 0.35f); }},
        {"wavy", [](Painter& p) { feature(p, {"M -17 22 S -9 16 0 22 9 16 17 22"}, 4.5f); }},
        {"smirk", [](Painter& p) { feature(p, {"M -10 21 Q 8 25 18 11"}); }}};
    p.choose(kinds).draw(p);
}

void extras(Painter& p) {
    const Paint& water = paint("azure");
    // Separate tests, not a choice: one face can have several extras, and later ones lie over
    // earlier ones. They come after eyes and mouth, so tears and sweat lie on top.
    if (p.says("angry")) p.onBothSides([&] { feature(p, {"M 6 -16 L 26 -27"}); });
    if (p.says("worried")) p.onBothSides([&] { feature(p, {"M 8 -27 L 26 -20"}, 4); });
    if (p.says("tears")) p.onBothSides([&] { p.line({"M 24 0 L 26 32"}, 9, water, 0.65f); });
    if (p.says("sweat")) p.part({"M 32 -38 C 48 -16 42 -8 32 -8 C 22 -8 18 -16 32 -38 Z"}, water, dome(8));
    if (p.says("asleep")) p.wire({"M 22 -40 L 40 -40 L 22 -22 L 40 -22"}, 6, water);
    if (p.says("halo")) p.wire({"O 0 -37 24 6"}, 5, paint("ivory"));
    if (p.says("horned")) p.onBothSides([&] { p.part({"M 14 -34 L 37 -44 L 33 -20 Z"}, p.a, dome(5)); });
}

void face(Painter& p) {
    p.colors("gold");
    // The head must be first, as all the rest is painted on it; the blush comes before the eyes so
    // that it does not tint them.
    p.part({"O 0 0 40 39"}, p.a.as(Finish::Soft), dome(14, 0.6f));
    p.wash(0, -2, 38, 37, p.a.at(0.8f), 0.75f, 0.6f);
    if (p.says("blush")) p.onBothSides([&] { p.wash(26, 9, 13, 10, paint("vermilion").at(0.6f), 0.85f, 0.4f); });
    eyes(p);
    mouth(p);
    extras(p);
}

void microphone(Painter& p) {
    p.colors("silver", "gold");
    p.wire({"M -24 -6 C -24 30 24 30 24 -6 M 0 22 L 0 37 M -15 38 L 15 38"}, 6, p.b);
    p.part({"B -14 -41 14 10 14"}, p.a, dome(12));
    p.line({"M -8 -26 L 8 -26 M -8 -17 L 8 -17 M -8 -8 L 8 -8"}, 2.5f, p.a, 0.15f);
}

void voice(Painter& p) {
    p.colors("gold");
    p.bead(-26, 0, 9, p.a);
    // Both arcs are centred on the bead, with radii 30 and 54; strokes 9 wide leave 15 between
    // them.
    p.wire({"A -26 0 30 -48 48"}, 9, p.a);
    p.wire({"A -26 0 54 -42 42"}, 9, p.a);
}

constexpr Shape facesShapes[] = {{"face", face}, {"microphone", microphone}, {"voice", voice}};

}

std::span<const Shape> faces() { return facesShapes; }

}

// Backgrounds and frames: windows, panels, tooltips, rows.
#include "content/theme/Recipes.h"

#include <algorithm>
#include <cmath>

namespace content::theme {

using namespace colors;

namespace {

// A cloud scroll for an upper left corner, about 60 units long on both sides: two curls back to back.
Shape cornerScroll() {
    const Shape arm = together({brushCurve({{13, 13}, {18, 8.5}, {27, 7}, {40, 7.2}, {66, 6.4}}, 3.4, 0.6),
                                curl(29.5, 16, 8.2, -pi * 0.62, 1.25, 2.9, 1.5)});
    // Holds its own copy of the arm, since the shape is used after this function has returned.
    const Shape mirrored = [arm](cairo_t* c) {  // across the diagonal
        cairo_save(c);
        // The matrix swaps x and y: the point (40, 7.2) of the arm along the top becomes (7.2, 40)
        // on the left side.
        const cairo_matrix_t swap = {0, 1, 1, 0, 0, 0};
        cairo_transform(c, &swap);
        arm(c);
        // Restoring brings back the old matrix but leaves the path alone, as cairo doesn't count
        // the path as part of the saved state. The points added by the arm therefore stay where
        // the swap put them.
        cairo_restore(c);
    };
    return together({arm, mirrored});
}
void fourCorners(cairo_t* c, const Shape& corner, double w, double h) {
    for (int i = 0; i < 4; ++i)
        emboss(c, placed(corner, i & 1 ? w : 0, i & 2 ? h : 0, i & 1 ? -1 : 1, i & 2 ? -1 : 1), {0, 0, w, h});
}

// Background and frame are separate sprites: weave and sheen lie between them, so the gold stays clean.
Sprite window(const Spec& s) {
    // The corner width is used for the borders and again for the gradient, so the darker zones at
    // top and bottom lie in the parts that aren't stretched.
    const double w = s.width, h = s.height, corner = s.has("small") ? 56 : 76;
    Sprite sprite = s.start(36, {corner, corner, corner, corner});
    Canvas& c = sprite.image;
    const Shape body = notchedRect(0, 0, w, h, s.has("small") ? 8 : 10);
    if (s.has("shade")) {  // over a painting, which stays visible; dark under the title and counters
        const Color deep = rgb(0x1a1012);
        fillDown(c, body, 0, h,
                 {{0, deep.alpha(0.9)},
                  {corner / h, deep.alpha(0.2)},
                  {1 - corner / h, deep.alpha(0.2)},
                  {1, deep.alpha(0.7)}});
        innerGlow(c, body, 0, 0, 16, gold.alpha(0.2));
        // Ends before the drop shadow and the opaque filling, neither of which a shaded painting
        // gets.
        return sprite;
    }
    dropShadow(c, body, 0, 8, 22, rgb(0x12060f, 0.75));
    fillDown(
        c, body, 0, h,
        {{0, rgb(0x3b2623)}, {corner * 0.8 / h, rgb(0x261a1b)}, {1 - corner / h, rgb(0x231719)}, {1, rgb(0x1a1012)}});
    innerGlow(c, body, 0, 0, 16, gold.alpha(0.2));
    return sprite;
}
Sprite windowFrame(const Spec& s) {
    // A narrow frame becomes small by itself: below 230 units, two corners of 76 would leave less
    // than 78 between them.
    const bool small = s.has("small") || s.width < 230;
    const double w = s.width, h = s.height, corner = small ? 56 : 76, notch = small ? 8 : 10;
    Sprite sprite = s.start(4, {corner, corner, corner, corner});
    Canvas& c = sprite.image;
    const Shape body = notchedRect(0, 0, w, h, notch);
    // Strokes only: the middle stays open for the window that lies below.
    stroke(c, body, 6, plum);
    strokeGold(c, body, 2.6, {0, 0, w, h});
    strokeGold(c, notchedRect(6.5, 6.5, w - 13, h - 13, notch), 1, {0, 0, w, h}, 0.6);
    // The scroll reaches about 66 units along the edge. That fits a corner of 76 as it is; at 0.78
    // of its size, moved by 1, it ends near 52.5 and fits one of 56.
    const double size = small ? 0.78 : 1;
    fourCorners(c, placed(cornerScroll(), small ? 1 : 0, small ? 1 : 0, size, size), w, h);
    return sprite;
}

Sprite titlePlate(const Spec& s) {
    const bool plain = s.has("plain");  // dark and without wings, for names and servers
    const double w = s.width, h = s.height, end = 74;
    Sprite sprite = s.start(20, {end, 0, end, 0});
    Canvas& c = sprite.image;
    // The plaque's points lie 14 units outside the inset: at 0 for the plain plate, which fills
    // its box, and at 20 for the other, which leaves room for the wings.
    const double m = h / 2, inset = plain ? 14 : 34;
    // The straight edges start at inset + 12, which is 46 at most, so the curved ends stay within
    // the 74 units of border and don't get stretched.
    const Shape plaque = [=](cairo_t* p) {
        cairo_new_sub_path(p);
        cairo_move_to(p, inset + 12, 2);
        cairo_line_to(p, w - inset - 12, 2);
        cairo_curve_to(p, w - inset - 4, m * 0.55, w - inset + 2, m * 0.8, w - inset + 14, m);
        cairo_curve_to(p, w - inset + 2, m * 1.2, w - inset - 4, m * 1.45, w - inset - 12, h - 2);
        cairo_line_to(p, inset + 12, h - 2);
        cairo_curve_to(p, inset + 4, m * 1.45, inset - 2, m * 1.2, inset - 14, m);
        cairo_curve_to(p, inset - 2, m * 0.8, inset + 4, m * 0.55, inset + 12, 2);
        cairo_close_path(p);
    };
    // The lower curl and stroke mirror the upper ones across the middle line. Both strokes end in
    // a tip at x = -14, outside the box.
    const Shape wing =
        together({curl(22, m - 11, 8, pi / 2, 1.1, 3, 1.2), brushCurve({{22, m - 3}, {8, m - 2}, {-14, m}}, 3, 0.6),
                  curl(22, m + 11, 8, -pi / 2, -1.1, 3, 1.2), brushCurve({{22, m + 3}, {8, m + 2}, {-14, m}}, 3, 0.6)});
    dropShadow(c, plaque, 0, 5, 9, rgb(0x12060f, 0.8));
    if (plain) {
        fillDown(c, plaque, 0, h, {{0, rgb(0x4a2f2a, 0.94)}, {0.5, rgb(0x2c1b1d, 0.94)}, {1, rgb(0x1c1115, 0.94)}});
    } else {
        // Painted before the plaque, which then covers the inner ends of the wings. The second
        // wing is the first one mirrored at the right edge.
        emboss(c, wing, {0, 0, w, h});
        emboss(c, placed(wing, w, 0, -1, 1), {0, 0, w, h});
        fillDown(c, plaque, 0, h, {{0, rgb(0x8f2a22)}, {0.45, rgb(0x6a1b1a)}, {1, rgb(0x43121a)}});
    }
    innerGlow(c, plaque, 0, 0, 9, rgb(0xffb25e, plain ? 0.2 : 0.35));
    stroke(c, plaque, 5.5, plum);
    strokeGold(c, plaque, 2.4, {0, 0, w, h});
    // Scales the plaque about its centre for the inner line; a scale without the two translations
    // would pull it towards the upper left. For w = 300 the factor is 0.96, which moves the box in
    // by 6 units at each side, and by 5.5 above and below.
    cairo_save(c);
    cairo_translate(c, w / 2, m);
    cairo_scale(c, (w - 12) / w, (h - 11) / h);
    cairo_translate(c, -w / 2, -m);
    strokeGold(c, plaque, 0.9, {0, 0, w, h}, 0.6);
    cairo_restore(c);
    return sprite;
}

Sprite panel(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(4, {24, 24, 24, 24});
    Canvas& c = sprite.image;
    // Parchment is a light sheet that lies on the window and casts a shadow. The usual panel
    // further down is a dark well sunk into it, with the shade inside its upper edge.
    if (s.has("parchment")) {
        const Shape sheet = notchedRect(0, 0, w, h, 6);
        dropShadow(c, sheet, 0, 1, 3, rgb(0x12060f, 0.7));
        fillDown(c, sheet, 0, h, {{0, rgb(0xf4e6c8)}, {0.3, rgb(0xecdab5)}, {0.7, rgb(0xe9d5ae)}, {1, rgb(0xdfc89c)}});
        innerGlow(c, sheet, 0, 0, 12, rgb(0x9a6a32, 0.42));
        stroke(c, sheet, 2, rgb(0x6b4522));
        stroke(c, notchedRect(4, 4, w - 8, h - 8, 6), 1, rgb(0x9a6f3a, 0.55));
        return sprite;
    }
    const Shape well = roundRect(0, 0, w, h, 6);
    stroke(c, placed(well, 0, 1), 1.4, gold.alpha(0.22));  // light caught by the lower rim
    fill(c, well, rgb(0x150c0f, 0.72));
    innerGlow(c, well, 0, 3, 8, rgb(0x0b0408, 0.7));
    stroke(c, well, 1.2, goldDeep.alpha(0.62));
    return sprite;
}

Sprite tooltip(const Spec& s) {
    const double w = s.width, h = s.height;
    // The upper border of 48 contains the lighter band for the title, which fades out over 44
    // units, so a higher tooltip doesn't stretch it.
    Sprite sprite = s.start(16, {24, 48, 24, 24});
    Canvas& c = sprite.image;
    const Shape body = notchedRect(0, 0, w, h, 6);
    dropShadow(c, body, 0, 4, 10, rgb(0x12060f, 0.7));
    fillDown(c, body, 0, h,
             {{0, rgb(0x3d2824, 0.97)}, {std::min(0.6, 44 / h), rgb(0x211518, 0.97)}, {1, rgb(0x1b1114, 0.97)}});
    innerGlow(c, body, 0, 0, 8, gold.alpha(0.2));
    stroke(c, body, 4, plum);
    strokeGold(c, body, 1.6, {0, 0, w, h});
    stroke(c, notchedRect(4, 4, w - 8, h - 8, 6), 0.8, gold.alpha(0.35));
    return sprite;
}

Sprite bubble(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(12, {20, 20, 20, 20});
    Canvas& c = sprite.image;
    const Shape body = roundRect(0, 0, w, h, 14);
    dropShadow(c, body, 0, 3, 6, plum.alpha(0.55));
    // Stroked before the filling, so only the outer half of the plum remains; the thin brown line
    // then goes on the edge itself.
    stroke(c, body, 5, plum);
    fillDown(c, body, 0, h, {{0, paperLit}, {1, rgb(0xead8b4)}});
    innerGlow(c, body, 0, 0, 6, rgb(0x9a6a32, 0.3));
    stroke(c, body, 1.6, rgb(0xb98a4a));
    return sprite;
}
Sprite bubbleTail(const Spec& s) {  // the tail's box starts at the lower edge of the bubble
    Sprite sprite = s.start(6);
    Canvas& c = sprite.image;
    const double w = s.width, h = s.height;
    // The path is left open at the top, so the strokes draw no line between tail and bubble; the
    // filling closes it by itself. It starts 3 units inside the bubble to cover the bubble's own
    // outline there.
    const Shape tail = [=](cairo_t* p) {
        cairo_new_sub_path(p);
        cairo_move_to(p, 0, -3);
        cairo_line_to(p, 0, 0);
        cairo_curve_to(p, w * 0.2, h * 0.4, w * 0.3, h * 0.7, w * 0.25, h);
        cairo_curve_to(p, w * 0.6, h * 0.85, w * 0.9, h * 0.5, w, 0);
        cairo_line_to(p, w, -3);
    };
    // The bubble's brown line is 1.6 wide and reaches 0.8 units into the bubble. Cutting the
    // tail's lines at -0.8 lets them start where that line does instead of running on into the
    // paper.
    cairo_rectangle(c, -6, -0.8, w + 12, h + 8);  // the lines join those of the bubble
    cairo_clip(c);
    stroke(c, tail, 5, plum);
    // The filling has to reach up to -3, so the clip is lifted for it and set again for the last
    // line.
    cairo_reset_clip(c);
    fill(c, tail, rgb(0xe6d2aa));
    cairo_rectangle(c, -6, -0.8, w + 12, h + 8);
    cairo_clip(c);
    stroke(c, tail, 1.6, rgb(0xb98a4a));
    return sprite;
}

Sprite row(const Spec& s) {
    const double w = s.width, h = s.height;
    const bool chosen = s.has("chosen"), card = s.has("card");
    Sprite sprite = s.start(8, {20, 20, 20, 20});
    Canvas& c = sprite.image;
    const Shape body = roundRect(0.5, 0.5, w - 1, h - 1, card ? 7 : 5);
    // A chosen card gets both the golden light and the dark shadow; the tests don't exclude each
    // other.
    if (chosen) dropShadow(c, body, 0, 0, 5, rgb(0xf1b95a, 0.55));
    if (card) dropShadow(c, body, 0, 2, 3, rgb(0x0b0408, 0.6));
    if (chosen) fillDown(c, body, 0, h, {{0, rgb(0x7a4a2a)}, {0.5, rgb(0x5a3423)}, {1, rgb(0x46261e)}});
    else fillDown(c, body, 0, h, {{0, rgb(0x44302b)}, {0.5, rgb(0x35241f)}, {1, rgb(0x2c1c1b)}});
    innerGlow(c, body, 0, 1.2, 1.4, goldWhite.alpha(chosen ? 0.4 : 0.16));
    if (chosen) strokeGold(c, body, 1.8, {0, 0, w, h});
    else stroke(c, body, 1, goldDeep.alpha(0.6));
    return sprite;
}

// Marks over an item in its cell: a bright border, a shine, a red veil for what can't be used, a plus.
Sprite cellMark(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(8);
    Canvas& c = sprite.image;
    const Shape body = roundRect(0.5, 0.5, w - 1, h - 1, 7);
    // The marks can be combined. Each is painted over the ones before it, so the border of
    // "chosen" stays on top.
    if (s.has("forbid")) {
        fill(c, body, rgb(0x8a1410, 0.5));
        // Circle and slash form one shape, so all of the plum is down before any of the red.
        // Stroked one by one, the plum of the slash would cut through the red circle. Their size
        // is fixed and doesn't follow the cell.
        const Shape sign =
            together({circle(w / 2, h / 2, 15), polygon({{w / 2 - 10, h / 2 + 10}, {w / 2 + 10, h / 2 - 10}})});
        stroke(c, sign, 7, plum);
        stroke(c, sign, 4, redLit);
    }
    if (s.has("shine")) innerGlow(c, body, 0, 0, 9, goldWhite.alpha(0.95));
    if (s.has("plus")) {
        const Shape cross =
            together({roundRect(w * 0.39, 2, w * 0.22, h - 4, 1), roundRect(2, h * 0.39, w - 4, h * 0.22, 1)});
        // The two bars overlap, and their outlines cross in the middle; the filling has to come
        // afterwards to hide that.
        stroke(c, cross, 3.5, plum);
        fillDown(c, cross, 0, h, {{0, jadeLit}, {1, jade}});
    }
    if (s.has("chosen")) {
        innerGlow(c, body, 0, 0, 6, rgb(0xffe3a0, 0.8));
        stroke(c, body, 8, rgb(0xf1b95a, 0.3));
        stroke(c, body, 3.5, goldWhite);
    }
    return sprite;
}

// Backgrounds in a single picture, whose name (sb_...) gives the widths of the borders. The node includes their
// outline. "board" is a window with its gold frame, "box" anything smaller.
Sprite box(const Spec& s) {
    // A notch takes a quarter of the shorter side at most, so that half of it stays straight: a
    // box 16 high has notches of 4 instead of 6.
    const double w = s.width, h = s.height, notch = std::min({6.0, w / 4, h / 4});
    Sprite sprite = s.start(2, {12, 12, 12, 12});
    Canvas& c = sprite.image;
    const Shape body = notchedRect(1, 1, w - 2, h - 2, notch);
    if (s.has("paper")) {
        fillDown(c, body, 0, h, {{0, rgb(0xf4e6c8)}, {1, rgb(0xe6d1a8)}});
        innerGlow(c, body, 0, 0, 5, rgb(0x9a6a32, 0.4));
        stroke(c, body, 2, rgb(0x6b4522));
        return sprite;
    }
    const bool lit = s.has("chosen");
    if (lit) fillDown(c, body, 0, h, {{0, rgb(0x7a4a2a)}, {1, rgb(0x46261e)}});
    else fillDown(c, body, 0, h, {{0, rgb(0x3d2824, 0.97)}, {0.4, rgb(0x261a1b, 0.97)}, {1, rgb(0x1b1114, 0.97)}});
    innerGlow(c, body, 0, 0, 6, gold.alpha(lit ? 0.45 : 0.2));
    stroke(c, body, 3.6, plum);
    strokeGold(c, body, 1.6, {0, 0, w, h}, lit ? 1 : 0.85);
    if (w > 40 && h > 40) stroke(c, notchedRect(5, 5, w - 10, h - 10, notch), 0.8, gold.alpha(0.35));
    return sprite;
}
Sprite board(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(4, {56, 56, 56, 56});
    Canvas& c = sprite.image;
    const Shape body = notchedRect(0, 0, w, h, 8);
    fillDown(c, body, 0, h,
             {{0, rgb(0x3b2623)}, {45 / h, rgb(0x261a1b)}, {1 - 45 / h, rgb(0x231719)}, {1, rgb(0x1a1012)}});
    innerGlow(c, body, 0, 0, 16, gold.alpha(0.2));
    cairo_save(c);
    // The frame's picture is already in pixels, with its own margin included, so it is copied
    // without the scale and offset of this canvas. The two pictures cover each other because both
    // are started with the same Spec and the same first argument, 4; change it here and in
    // windowFrame together.
    cairo_identity_matrix(c);
    // From here on the name hides the colour gold.
    const Sprite gold = windowFrame(s);
    cairo_set_source_surface(c, gold.image.surface(), 0, 0);
    cairo_paint(c);
    cairo_restore(c);
    return sprite;
}

// A hairline that fades at both ends.
Sprite line(const Spec& s) {
    const double w = s.width, h = s.height;
    // Upright only if clearly higher than wide: a box of 4 by 20 gives a line down, one of 10 by
    // 20 a line across.
    const bool down = h > w * 2.5;
    Sprite sprite = s.start(0);
    // "light" means a light background, which needs the darker gold.
    const Color color = s.has("light") ? goldDeep : gold;
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, down ? 0 : w, down ? h : 0);
    // The line is strongest between 0.42 and 0.58 and keeps a little colour at its ends. The
    // comparisons with 0 and 1 are exact because these very literals are tested.
    for (double at : {0.0, 0.42, 0.58, 1.0}) {
        cairo_pattern_add_color_stop_rgba(fade, at, color.r, color.g, color.b, at == 0 || at == 1 ? 0.12 : 0.75);
    }
    cairo_set_source(sprite.image, fade);
    cairo_pattern_destroy(fade);
    // The line is 1.2 units thick in the middle of the box, however thick the box is.
    if (down) cairo_rectangle(sprite.image, w / 2 - 0.6, 0, 1.2, h);
    else cairo_rectangle(sprite.image, 0, h / 2 - 0.6, w, 1.2);
    cairo_fill(sprite.image);
    return sprite;
}

Sprite divider(const Spec& s) {  // scaled as a whole: the diamond stays in the middle
    Sprite sprite = s.start(2);
    Canvas& c = sprite.image;
    const double w = s.width, m = s.height / 2;
    const Color line = s.has("light") ? goldDeep : gold;
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, w, 0);
    for (double at : {0.0, 0.3, 0.7, 1.0})
        cairo_pattern_add_color_stop_rgba(fade, at, line.r, line.g, line.b, at == 0 || at == 1 ? 0 : 0.75);
    cairo_set_source(c, fade);
    // Both halves stop 10 units short of the middle to leave a gap for the diamond and dots: at a
    // width of 200 they cover 0 to 90 and 110 to 200. One gradient spans both, so they fade alike.
    cairo_rectangle(c, 0, m - 0.5, w / 2 - 10, 1.1);
    cairo_rectangle(c, w / 2 + 10, m - 0.5, w / 2 - 10, 1.1);
    cairo_fill(c);
    cairo_pattern_destroy(fade);
    fill(c, polygon({{w / 2 - 5, m}, {w / 2, m - 4}, {w / 2 + 5, m}, {w / 2, m + 4}}), line);
    fill(c, together({circle(w / 2 - 9, m, 1.2), circle(w / 2 + 9, m, 1.2)}), line);
    return sprite;
}

// An almost invisible brocade lattice with a small flower in every field. Copies join without seams.
Sprite weave(const Spec& s) {
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    const double w = s.width, h = s.height;
    const Color line = rgb(0xe0a050, 0.05);
    // Draws the neighbouring tiles too, so what crosses an edge is completed from the other side.
    // The flower at (0, 0), for example, shows a quarter in each of the four corners, and these
    // join into one when copies lie side by side.
    for (int i = -1; i <= 1; ++i)
        for (int j = -1; j <= 1; ++j) {
            const double x = i * w, y = j * h;
            stroke(c, polygon({{x + w / 2, y}, {x + w, y + h / 2}, {x + w / 2, y + h}, {x, y + h / 2}}), 1, line);
            for (Point p : {Point{x, y}, Point{x + w / 2, y + h / 2}}) {
                const double r = w * 0.085;
                fill(c,
                     together({circle(p.x - r, p.y, r * 0.8), circle(p.x + r, p.y, r * 0.8),
                               circle(p.x, p.y - r, r * 0.8), circle(p.x, p.y + r, r * 0.8)}),
                     line);
                stroke(
                    c,
                    polygon({{p.x - w * 0.3, p.y}, {p.x, p.y - h * 0.3}, {p.x + w * 0.3, p.y}, {p.x, p.y + h * 0.3}}),
                    0.8, line.alpha(line.a * 0.7));
            }
        }
    speckle(c, 0.03);
    return sprite;
}

Sprite sheen(const Spec& s) {
    Sprite sprite = s.start(0);
    // The light comes from the upper edge, left of the middle. Its last stop is fully transparent,
    // so it ends without a visible rim: at a width of 100 the centre is at (30, 0) and the light
    // gone 80 units away.
    fillRadial(sprite.image, roundRect(0, 0, s.width, s.height, 0), {s.width * 0.3, 0}, s.width * 0.8,
               {{0, rgb(0xd98a4a, 0.2)}, {0.4, rgb(0xb0603a, 0.09)}, {1, rgb(0x8a3a2a, 0)}});
    return sprite;
}

}

std::span<const Recipe> frames() {
    static constexpr Recipe all[] = {{"window", window},
                                     {"window-frame", windowFrame},
                                     {"title-plate", titlePlate},
                                     {"panel", panel},
                                     {"tooltip", tooltip},
                                     {"bubble", bubble},
                                     {"bubble-tail", bubbleTail},
                                     {"row", row},
                                     {"cell-mark", cellMark},
                                     {"box", box},
                                     {"board", board},
                                     {"line", line},
                                     {"divider", divider},
                                     {"weave", weave},
                                     {"sheen", sheen}};
    return all;
}

}

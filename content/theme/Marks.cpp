// Marks on other things (stamps, tags, medals), and what is behind a figure (rays, light, a pedestal).
#include "content/theme/Recipes.h"

#include <algorithm>
#include <cmath>

namespace content::theme {

namespace {

// The words are tried in order and the first match wins, so "jade" beats "gold" when both are
// given. Red has no test of its own: it is what remains when none of the other three is there.
Color inkOf(const Spec& s) {
    s.acceptDefault("red");
    if (s.has("jade")) return rgb(0x3fbf8c);
    if (s.has("gold")) return rgb(0xf0b64a);
    if (s.has("grey")) return rgb(0xa89c94);
    return rgb(0xe8503a);
}

// A frame with words, pressed onto the page at a slant.
Sprite stamp(const Spec& s) {
    const std::string words = s.text();
    const double w = s.width, h = s.height;
    const Color ink = inkOf(s);
    Sprite sprite = s.start(4);
    Canvas& c = sprite.image;
    // The frame's height is bound by both sides of the box. In a box of 100 by 100, frameW is 96
    // and frameH is min(62, 46) = 46, which leaves the words 73 by 30.4.
    const double frameW = w * 0.96, frameH = std::min(h * 0.62, w * 0.46),
                 size = fittingSize(c, words, frameW - frameH * 0.5, frameH * 0.66);
    cairo_save(c);
    cairo_translate(c, w / 2, h / 2);
    // In radians, about 11 degrees, with the right end raised. The shapes below are centred on the
    // origin, so frame and words turn together around the middle of the box.
    cairo_rotate(c, -0.2);
    const Shape edge = notchedRect(-frameW / 2, -frameH / 2, frameW, frameH, frameH * 0.14);
    const Shape inner = notchedRect(-frameW / 2 + frameH * 0.1, -frameH / 2 + frameH * 0.1, frameW - frameH * 0.2,
                                    frameH * 0.8, frameH * 0.12);
    const Shape text = textShape(words, 0, 0, size);
    // The dark layer must come before the ink. Its strokes are wider by 2 for the frame and 2.4
    // for the words, so a rim of about 1 stays visible on either side of the ink.
    fill(c, edge, colors::plum.alpha(0.45));
    stroke(c, edge, frameH * 0.075 + 2, colors::plum.alpha(0.8));
    stroke(c, text, size * 0.05 + 2.4, colors::plum.alpha(0.8));
    stroke(c, edge, frameH * 0.075, ink);
    stroke(c, inner, 1, ink.alpha(0.8));
    stroke(c, text, size * 0.05, mix(ink, rgb(0xffffff), 0.18));
    fill(c, text, mix(ink, rgb(0xffffff), 0.18));
    cairo_restore(c);
    return sprite;
}

// A small enamel plate with a word: new, hot, a discount.
Sprite tag(const Spec& s) {
    const std::string words = s.text();
    const double w = s.width, h = s.height;
    const Color ink = inkOf(s);
    Sprite sprite = s.start(4);
    Canvas& c = sprite.image;
    // The lambda copies w and h and builds its path anew for each call below. The notch reaches h
    // * 0.22 inwards: with h = 40 its tip is at x = 10.8.
    const Shape body = [=](cairo_t* p) {  // a pennant: its tail is cut out at the left
        cairo_new_sub_path(p);
        cairo_move_to(p, 2, 2);
        cairo_line_to(p, w - 6, 2);
        cairo_curve_to(p, w - 2, 2, w - 2, h - 2, w - 6, h - 2);
        cairo_line_to(p, 2, h - 2);
        cairo_line_to(p, 2 + h * 0.22, h / 2);
        cairo_close_path(p);
    };
    dropShadow(c, body, 0, 1.5, 3, colors::plum.alpha(0.7));
    stroke(c, body, 4, colors::plum);
    fillDown(c, body, 0, h, {{0, mix(ink, rgb(0xffffff), 0.25)}, {0.5, ink}, {1, mix(ink, colors::plum, 0.4)}});
    strokeGold(c, body, 1.5, {0, 0, w, h});
    // The notch takes room from the left, so the words get less than the full width and sit right
    // of the middle: with h = 40, 22 less and 3.2 to the right.
    const double size = fittingSize(c, words, w - h * 0.55, h * 0.66);
    text(c, w / 2 + h * 0.08, h / 2, words,
         {.size = size, .color = rgb(0xfff6e0), .align = Align::centre, .outlineWidth = 2, .heavier = size * 0.03});
    return sprite;
}

// medal() unpacks a row by position, so a field that is added or moved here must also change
// there.
constexpr struct {
    std::string_view name;
    Color lit, body, deep, ribbon;
} medals[] = {{"gold", rgb(0xfff0b8), rgb(0xf0b848), rgb(0x9a5a1c), colors::red},
              {"silver", rgb(0xffffff), rgb(0xb8c4d6), rgb(0x5c6684), colors::azure},
              {"bronze", rgb(0xffdcb0), rgb(0xc8824a), rgb(0x6e3a22), colors::jade},
              {"iron", rgb(0xd8d2cc), rgb(0x8a8078), rgb(0x4a403c), rgb(0x6a5a58)}};

// A medal on ribbons, with a number or a sign.
Sprite medal(const Spec& s) {
    const std::string words = s.text();
    // The smaller side sets the radius, and the centre lies above the middle to leave room for the
    // ribbons. In a box of 100 by 100 the disc spans 4 to 84 and the ribbons end at 98.
    const double w = s.width, h = s.height, m = w / 2, r = std::min(w, h) * 0.4, y = h * 0.44;
    const auto& [name, lit, body, deep, ribbon] = s.choose(medals);
    Sprite sprite = s.start(5);
    Canvas& c = sprite.image;
    // The ribbons are painted first, because the disc has to hide their upper ends. side mirrors
    // them, and each leans outwards as it falls.
    for (double side : {-1.0, 1.0}) {
        const double x = m + side * r * 0.42;
        const Shape tail = polygon({{x - r * 0.32, y + r * 0.4},
                                    {x + r * 0.32, y + r * 0.4},
                                    {x + r * 0.32 + side * r * 0.16, h - 2},
                                    {x + side * r * 0.16, h - 2 - r * 0.2},
                                    {x - r * 0.32 + side * r * 0.16, h - 2}});
        stroke(c, tail, 4, colors::plum);
        fillDown(c, tail, y, h, {{0, mix(ribbon, colors::plum, 0.5)}, {1, ribbon}});
    }
    std::vector<Point> rim;
    for (int i = 0; i < 40; ++i) {
        // Forty points at steps of pi / 20 make one full turn. The radius alternates between 0.92
        // r and r, which gives twenty small teeth.
        const double a = i * pi / 20, d = r * (i % 2 ? 1.0 : 0.92);
        rim.push_back({m + std::cos(a) * d, y + std::sin(a) * d});
    }
    const Shape disc = polygon(rim);
    dropShadow(c, disc, 0, 2, 3, colors::plum.alpha(0.6));
    stroke(c, disc, 4.5, colors::plum);
    // The bright spot lies up and to the left. The farthest point of the rim is about 1.64 r from
    // it, less than the 1.9 r of the gradient, so the rim never gets quite as dark as deep.
    fillRadial(c, disc, {m - r * 0.4, y - r * 0.5}, r * 1.9, {{0, lit}, {0.45, body}, {1, deep}});
    stroke(c, circle(m, y, r * 0.76), 1.6, deep.alpha(0.8));
    stroke(c, circle(m, y + 0.9, r * 0.76), 0.9, lit.alpha(0.8));
    // A single "-" asks for a medal without a sign.
    if (words != "-") {
        text(c, m, y, words,
             {.size = fittingSize(c, words, r * 1.3, r * 1.15),
              .color = rgb(0xfffaf0),
              .align = Align::centre,
              .outlineWidth = r * 0.2,
              .outline = mix(deep, colors::plum, 0.5),
              .heavier = r * 0.06});
    }
    return sprite;
}

Sprite rays(const Spec& s) {
    const double w = s.width, h = s.height;
    Color light = rgb(0xffd88a);
    // These are separate tests, so the later one wins: with both words the rays are violet.
    if (s.has("azure")) light = rgb(0x9ad4ff);
    if (s.has("violet")) light = rgb(0xd9a8ff);
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    cairo_save(c);
    cairo_translate(c, w / 2, h / 2);
    // From here the box is a circle of radius 1, so that rays in a box that isn't square stretch
    // into an ellipse.
    cairo_scale(c, w / 2, h / 2);
    for (int i = 0; i < 14; ++i) {
        // Fourteen rays, pi / 7 apart, wide and narrow by turns. The outer side of a ray is a
        // straight line that comes as near as cos(0.13) = 0.99 to the middle. The light ends at
        // 0.96, so that side can't show as a hard edge.
        const double a = i * pi / 7, half = i % 2 ? 0.07 : 0.13;
        fillRadial(
            c, polygon({{0, 0}, {std::cos(a - half), std::sin(a - half)}, {std::cos(a + half), std::sin(a + half)}}),
            {0, 0}, 1,
            {{0, light.alpha(0.6)},
             {0.5, light.alpha(i % 2 ? 0.2 : 0.3)},
             {0.96, light.alpha(0)},
             {1, light.alpha(0)}});
    }
    cairo_restore(c);
    // The blur has to come before the glow in the middle, so that it softens the rays alone.
    c.blur(std::min(w, h) * 0.006);
    cairo_save(c);
    cairo_translate(c, w / 2, h / 2);
    cairo_scale(c, w / 2, h / 2);
    fillRadial(c, circle(0, 0, 1), {0, 0}, 1,
               {{0, rgb(0xfffae6, 0.85)}, {0.2, light.alpha(0.5)}, {0.55, light.alpha(0.12)}, {1, light.alpha(0)}});
    cairo_restore(c);
    return sprite;
}

// A soft spot or strip of light.
Sprite light(const Spec& s) {
    Color color = rgb(0xffce7a);
    if (s.has("azure")) color = rgb(0x8fcaff);
    if (s.has("dark")) color = rgb(0x1a0d18);
    Sprite sprite = s.start(0);
    cairo_translate(sprite.image, s.width / 2, s.height / 2);
    cairo_scale(sprite.image, s.width / 2, s.height / 2);
    fillRadial(sprite.image, circle(0, 0, 1), {0, 0}, 1,
               {{0, color.alpha(0.75)}, {0.35, color.alpha(0.42)}, {0.7, color.alpha(0.1)}, {1, color.alpha(0)}});
    return sprite;
}

Sprite pedestal(const Spec& s) {
    const double w = s.width, h = s.height, ry = std::min(h * 0.36, w * 0.17);
    Sprite sprite = s.start(6);
    Canvas& c = sprite.image;
    // Paints one round slab: y is the centre of its top, rx and r are the half axes of that
    // ellipse, and thick is the height of its wall. The wall comes first and the top over it.
    auto step = [&](double y, double rx, double r, double thick) {
        const double m = w / 2;
        // The far half of the upper ellipse, then the near half of the lower one. cairo_arc joins
        // them with a straight line at the right, and closing the path adds the one at the left.
        // Restoring undoes the scale but keeps the path, so strokes are not stretched.
        const Shape side = [=](cairo_t* p) {
            cairo_new_sub_path(p);
            cairo_save(p);
            cairo_translate(p, m, y);
            cairo_scale(p, rx, r);
            cairo_arc(p, 0, 0, 1, pi, 2 * pi);
            cairo_restore(p);
            cairo_save(p);
            cairo_translate(p, m, y + thick);
            cairo_scale(p, rx, r);
            cairo_arc(p, 0, 0, 1, 0, pi);
            cairo_restore(p);
            cairo_close_path(p);
        };
        const Shape top = placed(circle(0, 0, 1), m, y, rx, r);
        dropShadow(c, side, 0, 3, 6, rgb(0x12060f, 0.6));
        stroke(c, side, 4, colors::plum);
        fillDown(c, side, y - r, y + r + thick, {{0, rgb(0x6a463a)}, {0.6, rgb(0x452b28)}, {1, rgb(0x27171b)}});
        // A gold band around the wall. It is drawn before the top is filled, so that the top
        // covers much of the band's far half.
        strokeGold(c, placed(top, 0, thick * 0.75), 1.2, {0, y - r, w, r * 2 + thick}, 0.5);
        fillRadial(c, top, {m - rx * 0.2, y - r * 0.3}, rx,
                   {{0, rgb(0x9a6a4c)}, {0.5, rgb(0x633f34)}, {1, rgb(0x422926)}});
        strokeGold(c, top, 2, {0, y - r, w, r * 2});
        strokeGold(c, placed(circle(0, 0, 1), m, y, rx * 0.84, r * 0.84), 0.9, {0, y - r, w, r * 2}, 0.55);
    };
    // What the lower ellipse and a fifth of the height leave over is shared by two slabs, at least
    // 2 each. With 200 by 100, ry is 34 and thick is 6; the lower slab then ends at 58 + 6 + 34 =
    // 98.
    const double thick = std::max(4.0, h - ry * 2 - h * 0.2) * 0.5;
    // The lower slab goes first. The upper one is centred exactly thick higher, so it stands on
    // the lower one's top.
    step(h - ry - thick - 2, w / 2 - 2, ry, thick);
    step(h - ry - thick * 2 - 2, w * 0.4, ry * 0.8, thick);
    return sprite;
}

// Points at an icon from afar: a glowing ring around it, and the line that leads there.
Sprite pointerRing(const Spec& s) {
    const double m = s.width / 2;
    const Shape edge = circle(m, m, m - 3);
    Sprite sprite = s.start(12);
    // The translucent strokes add up towards the line: one layer at the outside, four near the
    // middle, where they cover 1 - 0.7^4 = 76%. The widest reaches 8 beyond the box.
    for (double width : {22.0, 18.0, 14.0, 11.0}) stroke(sprite.image, edge, width, rgb(0xffe9a0, 0.3));
    stroke(sprite.image, edge, 7.5, rgb(0x8a1f14));
    stroke(sprite.image, edge, 4.5, rgb(0xffd45e));
    stroke(sprite.image, edge, 1.6, rgb(0xfffbe8));
    return sprite;
}
Sprite pointerLine(const Spec& s) {
    const double y = s.height / 2;
    Sprite sprite = s.start(2, {4, 0, 4, 0});
    const Shape line = roundRect(0, y - 2, s.width, 4, 2);
    stroke(sprite.image, line, 3, colors::plum);
    fillDown(sprite.image, line, y - 2, y + 2, {{0, rgb(0xfff0b8)}, {1, rgb(0xe0993c)}});
    return sprite;
}

}

std::span<const Recipe> marks() {
    // The span that is returned points into this array, so it has to be static.
    static constexpr Recipe all[] = {{"stamp", stamp},
                                     {"tag", tag},
                                     {"medal", medal},
                                     {"rays", rays},
                                     {"light", light},
                                     {"pedestal", pedestal},
                                     {"pointer-ring", pointerRing},
                                     {"pointer-line", pointerLine}};
    return all;
}

}

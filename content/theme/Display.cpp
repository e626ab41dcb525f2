// Pieces of the main screen: round buttons, bars, rings, item cells.
#include "content/shared/Numbers.h"
#include "content/theme/Recipes.h"

#include <algorithm>
#include <cmath>

namespace content::theme {

namespace {

// Dark glass in a gold ring: the background of round pieces.
void glassDisc(Canvas& c, double m, double radius, double ring, double opacity) {
    // The opacity applies to the glass alone; shadow, glow and rings keep their own.
    const Shape disc = circle(m, m, radius);
    dropShadow(c, disc, 0, 3, 6, rgb(0x12060f, 0.6));
    // The light sits up left of the middle: with m = 50 and a radius of 40 its centre is (38, 30),
    // and the gradient ends 60 units from there.
    fillRadial(c, disc, {m - radius * 0.3, m - radius * 0.5}, radius * 1.5,
               {{0, rgb(0x6a4538, opacity)}, {0.5, rgb(0x38221f, opacity)}, {1, rgb(0x1a0f14, opacity)}});
    innerGlow(c, disc, 0, -1, radius * 0.22, rgb(0xd98a45, 0.4));
    // The clip keeps the crescent inside the disc. A clip can only shrink until the state is
    // restored, so without the save and restore it would also cut off the outer half of the rings
    // stroked afterwards.
    cairo_save(c);  // a crescent of sky in the glass
    disc(c);
    cairo_clip(c);
    fillDown(c, [=](cairo_t* p) {
        // The arc runs over the top at 0.86 of the radius, and the curve comes back below it. In
        // the middle the curve is 0.75 * 0.42 = 0.315 of the radius above the centre, so at a
        // radius of 40 the crescent lies between 34.4 and 12.6 units above it.
        cairo_new_sub_path(p);
        cairo_arc(p, m, m, radius * 0.86, pi, 2 * pi);
        cairo_curve_to(p, m + radius * 0.5, m - radius * 0.42, m - radius * 0.5, m - radius * 0.42, m - radius * 0.86,
                       m);
        cairo_close_path(p);
    }, m - radius, m, {{0, rgb(0xffe6c0, 0.26)}, {1, rgb(0xffe6c0, 0.02)}});
    cairo_restore(c);
    // The plum is 3 units wider than the gold, so 1.5 show on either side.
    stroke(c, disc, ring + 3, colors::plum);
    strokeGold(c, disc, ring, {m - radius, m - radius, radius * 2, radius * 2});
}

Sprite roundButton(const Spec& s) {
    // Drawn from the width alone, so the Spec should be square.
    const double m = s.width / 2, radius = m - 3;
    Sprite sprite = s.start(10);
    Canvas& c = sprite.image;
    glassDisc(c, m, radius, 2.2, 0.88);
    strokeGold(c, circle(m, m, radius - 3.6), 0.8, {0, 0, s.width, s.width}, 0.45);
    return sprite;
}

Sprite itemCell(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(6, {16, 16, 16, 16});
    Canvas& c = sprite.image;
    const Shape body = roundRect(2, 2, w - 4, h - 4, 6);
    // An empty cell is finished here, before the quality is looked up; it has neither shadow nor
    // gold.
    if (s.has("empty")) {
        fillDown(c, body, 0, h, {{0, rgb(0x120a0d, 0.85)}, {1, rgb(0x2a1b1b, 0.85)}});
        innerGlow(c, body, 0, 2, 5, rgb(0x080305, 0.7));
        stroke(c, body, 1.3, rgb(0x6b4522));
        return sprite;
    }
    const Color q = qualityColor(s);
    const Color deep = mix(q, rgb(0x1a0f1c), 0.78), mid = mix(q, rgb(0x2a1526), 0.45);
    dropShadow(c, body, 0, 2, 3, rgb(0x12060f, 0.6));
    // The flat colour has to come first: the light painted over it, which rises from the lower
    // edge, fades to nothing at its end.
    fill(c, body, deep);
    fillRadial(c, body, {w / 2, h * 0.95}, h * 0.95, {{0, mid}, {0.55, mix(mid, deep, 0.6)}, {1, deep.alpha(0)}});
    innerGlow(c, body, 0, 0, 7, q.alpha(0.55));
    stroke(c, body, 4.6, colors::plum);
    // The gold frame is tinted with the quality's colour, but keeps its light and shade.
    cairo_push_group(c);
    strokeGold(c, body, 2.2, {0, 0, w, h});
    cairo_set_operator(c, CAIRO_OPERATOR_ATOP);
    // The rectangle covers the full box and with it the whole frame, whose outer edge is 0.9 units
    // inside. Orange is tinted less than the other qualities.
    fill(c, roundRect(0, 0, w, h, 0), q.alpha(s.has("orange") ? 0.3 : 0.72));
    cairo_pop_group_to_source(c);
    cairo_paint(c);
    fill(c,
         together({circle(7.5, 7.5, 1.5), circle(w - 7.5, 7.5, 1.5), circle(7.5, h - 7.5, 1.5),
                   circle(w - 7.5, h - 7.5, 1.5)}),
         mix(q, colors::goldWhite, 0.5).alpha(0.8));
    return sprite;
}

Sprite barTrack(const Spec& s) {
    // The borders are 3 units more than the radius of the ends, so a track 20 high keeps 13 units
    // at each end and only the straight part between them is stretched.
    const double w = s.width, h = s.height, end = h / 2 + 3;
    Sprite sprite = s.start(6, {end, 0, end, 0});
    Canvas& c = sprite.image;
    const Shape body = roundRect(1, 1, w - 2, h - 2, h / 2);
    dropShadow(c, body, 0, 1.5, 3, rgb(0x12060f, 0.6));
    fillDown(c, body, 0, h, {{0, rgb(0x0f0709, 0.92)}, {1, rgb(0x33211f, 0.92)}});
    stroke(c, body, 3.2, colors::plum);
    strokeGold(c, body, 1.3, {0, 0, w, h}, 0.95);
    return sprite;
}
// barFill binds these fields by position, so their order matters: lit is the upper edge, body the
// main colour, deep the lower edge.
constexpr struct {
    std::string_view name;
    Color lit, body, deep;
} barColors[] = {{"health", rgb(0xff8d6e), rgb(0xd93a2c), rgb(0x8c1a22)},
                 {"anger", rgb(0xffe79a), rgb(0xf0a02e), rgb(0xa8521a)},
                 {"experience", rgb(0xb9f5d2), rgb(0x3fb489), rgb(0x1a6b58)},
                 {"energy", rgb(0x86c4ec), rgb(0x3077b6), rgb(0x143864)}};
Sprite barFill(const Spec& s) {  // its height in a .pictures file should be the track's minus 6 units
    const double w = s.width, h = s.height, end = h / 2 + 1;
    Sprite sprite = s.start(0, {end, 0, end, 0});
    Canvas& c = sprite.image;
    const auto& [name, lit, body, deep] = s.choose(barColors);
    const Shape shape = roundRect(0, 0, w, h, h / 2);
    fillDown(c, shape, 0, h, {{0, lit}, {0.38, body}, {0.62, mix(body, deep, 0.25)}, {1, deep}});
    // The gloss is about a quarter of the height, so on a bar of 7 units or less it would be under
    // 2 units thin and is left out. At a height of 14 it is 3.6 units high and starts 1.7 below
    // the top.
    if (h > 7)
        fillDown(c, roundRect(h * 0.3, h * 0.12, w - h * 0.6, h * 0.26, h * 0.13), 0, h * 0.4,
                 {{0, rgb(0xfff6e6, 0.55)}, {1, rgb(0xfff6e6, 0.1)}});
    return sprite;
}

Sprite avatarRing(const Spec& s) {  // the portrait lies below it: the middle is open
    // The plum stroke is 10 wide and centred on this radius, so its outer edge, r + 5, just meets
    // the edge of the box.
    const double m = s.width / 2, r = m - 5;
    Sprite sprite = s.start(10);
    Canvas& c = sprite.image;
    const Shape ring = circle(m, m, r);
    stroke(c, ring, 10, colors::plum);
    strokeGold(c, ring, 6.5, {0, 0, s.width, s.width});
    stroke(c, circle(m, m, r), 1.2, rgb(0x6b3a1a, 0.7));
    strokeGold(c, circle(m, m, r - 5.6), 1, {0, 0, s.width, s.width}, 0.7);
    for (int i = 0; i < 4; ++i) {  // studs on the diagonals
        // Starting at an eighth of a turn puts the studs between the axes; mapFrame starts at zero
        // and has its studs on them.
        const double a = pi / 4 + i * pi / 2, x = m + r * std::cos(a), y = m + r * std::sin(a);
        emboss(c, polygon({{x - 5, y}, {x, y - 5}, {x + 5, y}, {x, y + 5}}), {x - 5, y - 5, 10, 10});
    }
    return sprite;
}

Sprite levelSeal(const Spec& s) {
    Sprite sprite = s.start(5);
    Canvas& c = sprite.image;
    const double w = s.width, h = s.height;
    const Shape body = notchedRect(2, 2, w - 4, h - 4, 5);
    fillDown(c, body, 0, h, {{0, rgb(0x9a3026)}, {1, rgb(0x52141a)}});
    stroke(c, body, 4, colors::plum);
    strokeGold(c, body, 1.6, {0, 0, w, h});
    return sprite;
}

Sprite skillRing(const Spec& s) {
    const double m = s.width / 2, radius = m - 5;
    const bool main = s.has("main");
    Sprite sprite = s.start(12);
    Canvas& c = sprite.image;
    glassDisc(c, m, radius, main ? 5 : 4, 0.94);
    stroke(c, circle(m, m, radius), 0.9, rgb(0x6b3a1a, 0.75));
    // The dark line lies just inside the gold ring and moves inwards when the main skill's ring is
    // wider: the ring's inner edge is at 2.5 or 2 units, the line's middle at 4.5 or 3.6.
    stroke(c, circle(m, m, radius - (main ? 4.5 : 3.6)), 1.6, colors::plum.alpha(0.85));
    if (main)
        for (int i = 0; i < 8; ++i) {
            // The offset of pi / 8 keeps the studs off the axes: the first ones are at 22.5 and
            // 67.5 degrees. The small light circle, shifted up and left, makes each look round.
            const double a = i * pi / 4 + pi / 8, x = m + radius * std::cos(a), y = m + radius * std::sin(a);
            fill(c, circle(x, y, 2.4), rgb(0x7a2a1c));
            fill(c, circle(x - 0.6, y - 0.7, 1), rgb(0xffb08a));
        }
    return sprite;
}
Sprite skillShade(const Spec& s) {  // a dial for the rest of a skill's cooldown
    Sprite sprite = s.start(0);
    const double m = s.width / 2;
    // Fills the box to its edge without a ring or margin and gets darker outwards.
    fillRadial(sprite.image, circle(m, m, m), {m, m}, m, {{0, rgb(0x140a14, 0.62)}, {1, rgb(0x140a14, 0.86)}});
    return sprite;
}

Sprite joystickBase(const Spec& s) {
    const double m = s.width / 2, r = m - 3;
    Sprite sprite = s.start(8);
    Canvas& c = sprite.image;
    // The middle is nearly clear, with an opacity of 0.12, so that the world stays visible under
    // the stick.
    fillRadial(c, circle(m, m, r), {m, m}, r,
               {{0, rgb(0x1a0f14, 0.12)}, {0.7, rgb(0x1a0f14, 0.3)}, {1, rgb(0x1a0f14, 0.55)}});
    stroke(c, circle(m, m, r), 3.5, colors::plum.alpha(0.6));
    strokeGold(c, circle(m, m, r), 1.6, {0, 0, s.width, s.width}, 0.85);
    strokeGold(c, circle(m, m, r * 0.62), 0.8, {0, 0, s.width, s.width}, 0.35);
    for (int i = 0; i < 4; ++i) {
        // Saved and restored in each pass, because rotations add up: otherwise the third arrow
        // would be turned by three quarters instead of a half.
        cairo_save(c);
        cairo_translate(c, m, m);
        cairo_rotate(c, i * pi / 2);
        // Drawn pointing up from the centre, which is now the origin; a quarter turn takes it to
        // the right. The distances grow with the radius, but the arrow is 16 units wide at any
        // size. For r = 100 its tip is at 86 and the notch in its back at 80.
        const Shape arrow = polygon({{-8, -r * 0.76}, {0, -r * 0.86}, {8, -r * 0.76}, {0, -r * 0.8}});
        stroke(c, arrow, 2, colors::plum.alpha(0.5));
        fill(c, arrow, colors::goldLit.alpha(0.85));
        cairo_restore(c);
    }
    return sprite;
}
Sprite joystickKnob(const Spec& s) {
    const double m = s.width / 2, r = m - 3;
    Sprite sprite = s.start(10);
    Canvas& c = sprite.image;
    const Shape disc = circle(m, m, r);
    dropShadow(c, disc, 0, 4, 8, rgb(0x12060f, 0.6));
    fillRadial(c, disc, {m * 0.7, m * 0.5}, r * 1.7, {{0, rgb(0x8a4a35)}, {0.5, rgb(0x4a2523)}, {1, rgb(0x241318)}});
    stroke(c, disc, 7, colors::plum);
    strokeGold(c, disc, 4, {0, 0, s.width, s.width});
    strokeGold(c, circle(m, m, r * 0.74), 0.9, {0, 0, s.width, s.width}, 0.6);
    std::vector<Shape> petals;
    for (int i = 0; i < 4; ++i) {
        // (ux, uy) points along the petal and (uy, -ux) across it. For i = 0 the petal starts at m
        // + 0.1 r, ends at m + 0.58 r, and its control points are up to 0.3 r to the side. The
        // second curve is the first one mirrored, on the way back.
        const double a = i * pi / 2, ux = std::cos(a) * r, uy = std::sin(a) * r;
        // Captures by value because the shape is drawn only after the loop, when ux and uy are
        // gone.
        petals.push_back([=](cairo_t* p) {
            cairo_new_sub_path(p);
            cairo_move_to(p, m + ux * 0.1, m + uy * 0.1);
            cairo_curve_to(p, m + ux * 0.22 + uy * 0.3, m + uy * 0.22 - ux * 0.3, m + ux * 0.42 + uy * 0.16,
                           m + uy * 0.42 - ux * 0.16, m + ux * 0.58, m + uy * 0.58);
            cairo_curve_to(p, m + ux * 0.42 - uy * 0.16, m + uy * 0.42 + ux * 0.16, m + ux * 0.22 - uy * 0.3,
                           m + uy * 0.22 + ux * 0.3, m + ux * 0.1, m + uy * 0.1);
        });
    }
    // The box for the light reaches 0.6 r from the middle, just enough for the petals with their
    // 0.58 r.
    emboss(c, together(petals), {m - r * 0.6, m - r * 0.6, r * 1.2, r * 1.2});
    return sprite;
}

Sprite mapFrame(const Spec& s) {
    const double m = s.width / 2, r = m - 5;
    Sprite sprite = s.start(12);
    Canvas& c = sprite.image;
    // Plum and gold are strokes on the same circle, and nothing is filled, so the middle stays
    // open for the map.
    stroke(c, circle(m, m, r), 11, colors::plum);
    strokeGold(c, circle(m, m, r), 7, {0, 0, s.width, s.width});
    stroke(c, circle(m, m, r), 1.2, rgb(0x6b3a1a, 0.7));
    strokeGold(c, circle(m, m, r - 6.5), 1, {0, 0, s.width, s.width}, 0.6);
    for (int i = 0; i < 4; ++i) {
        const double a = i * pi / 2, x = m + r * std::cos(a), y = m + r * std::sin(a);
        emboss(c, circle(x, y, 5.5), {x - 5.5, y - 5.5, 11, 11});
        fill(c, circle(x, y, 2.6), rgb(0xa12a22));
    }
    return sprite;
}

Sprite currencyPlate(const Spec& s) {
    const double w = s.width, h = s.height;
    // The borders contain the round ends, so only the straight middle is stretched.
    Sprite sprite = s.start(4, {h / 2 + 4, 0, h / 2 + 4, 0});
    Canvas& c = sprite.image;
    const Shape body = roundRect(1, 1, w - 2, h - 2, h / 2);
    // A light copy one unit lower, painted first so that the body leaves only its lower edge
    // bright.
    stroke(c, placed(body, 0, 1), 1.2, colors::goldLit.alpha(0.2));
    fillDown(c, body, 0, h, {{0, rgb(0x0f0709, 0.85)}, {1, rgb(0x2a1a1b, 0.85)}});
    stroke(c, body, 1.2, rgb(0xa8743a, 0.9));
    return sprite;
}

// Dark background for text over the world, between two hairlines; fades out to the right, or with "strip" to both
// sides; "bare" leaves the hairlines out, "deep" is readable over anything.
Sprite veil(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(0, {0, 4, 0, 4});
    auto paint = [&](double y, double height, Color color) {
        cairo_pattern_t* across = cairo_pattern_create_linear(0, 0, w, 0);
        // By default the share stays at 1 up to about 0.41 of the width (1 - 1 / 1.7) and then
        // falls to 0 at the right end. With "strip" it rises from 0, is full from about 0.34 to
        // 0.66 and falls again. Cairo blends linearly between stops, so 21 of them are needed to
        // follow the smooth curve.
        for (int i = 0; i <= 20; ++i) {  // a soft start and end: straight ramps show their kinks
            const double at = i / 20.0,
                         share = std::min(1.0, (s.has("strip") ? std::min(at, 1 - at) * 2.9 : (1 - at) * 1.7));
            cairo_pattern_add_color_stop_rgba(across, at, color.r, color.g, color.b, color.a * smooth(0, 1, share));
        }
        cairo_set_source(sprite.image, across);
        // Cairo keeps its own reference to the source, so the pattern can be released before it is
        // used.
        cairo_pattern_destroy(across);
        cairo_rectangle(sprite.image, 0, y, w, height);
        cairo_fill(sprite.image);
    };
    // The hairlines go on top of the background, and they lie within the 4 units of border above
    // and below, which keeps them thin when the veil is made higher.
    paint(0, h, rgb(0x26121a, s.has("deep") ? 0.92 : 0.72));
    if (s.has("bare")) return sprite;
    paint(0, 1, colors::goldLit.alpha(0.6));
    paint(h - 1, 1, colors::goldLit.alpha(0.6));
    return sprite;
}

Sprite glass(const Spec& s) {  // background for the chat and other things that stay open
    Sprite sprite = s.start(2, {14, 14, 14, 14});
    const Shape body = roundRect(1, 1, s.width - 2, s.height - 2, 9);
    fill(sprite.image, body, rgb(0x21101a, 0.82));
    // The glow has the colour of the glass and only makes it denser towards the edge.
    innerGlow(sprite.image, body, 0, 0, 5, rgb(0x21101a, 0.35));
    stroke(sprite.image, body, 1, colors::goldLit.alpha(0.28));
    return sprite;
}

}

std::span<const Recipe> display() {
    // Static, because the returned span points into this array.
    static constexpr Recipe all[] = {{"round-button", roundButton},
                                     {"cell", itemCell},
                                     {"bar-track", barTrack},
                                     {"bar-fill", barFill},
                                     {"avatar-ring", avatarRing},
                                     {"level-seal", levelSeal},
                                     {"skill-ring", skillRing},
                                     {"skill-shade", skillShade},
                                     {"joystick-base", joystickBase},
                                     {"joystick-knob", joystickKnob},
                                     {"map-frame", mapFrame},
                                     {"currency", currencyPlate},
                                     {"veil", veil},
                                     {"glass", glass}};
    return all;
}

}

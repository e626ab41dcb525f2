/*
 * Draws the controls a player presses, switches or types into. A recipe takes its size and variant
 * words from the Spec, starts a Sprite and paints on its canvas from back to front, so the order
 * of the calls decides what stays visible. The usual layers are a shadow, a filling, an inner
 * glow, a wide plum outline and a narrower gold line on top of it. The button takes its colours
 * from a helper, and the close button paints its cross on a finished medal. The table at the end
 * gives the recipes their names.
 */
#include "content/theme/Recipes.h"

#include <cmath>

namespace content::theme {

using namespace colors;

namespace {

struct Enamel {
    Color top, middle, bottom, glow;
};
Enamel enamel(const Spec& s) {
    // Returns before the colour words are looked at, so a disabled gold button looks like any
    // other disabled one.
    if (s.has("disabled")) return {rgb(0x6b5a50), rgb(0x55463f), rgb(0x453833), rgb(0xb6a285, 0.15)};
    s.acceptDefault("plain");
    Enamel e = {rgb(0x513830), rgb(0x3a2623), rgb(0x2a1a1b), goldLit.alpha(0.22)};
    // These tests aren't exclusive: a later one overwrites an earlier one, so red beats jade and
    // jade beats gold.
    if (s.has("gold")) e = {rgb(0xffe6a6), rgb(0xeab65c), rgb(0xc27f32), rgb(0xfff6dc, 0.8)};
    if (s.has("jade")) e = {rgb(0x4fb88f), rgb(0x24856a), jadeDeep, jadeLit.alpha(0.55)};
    if (s.has("red")) e = {rgb(0xe2604a), rgb(0xb5362b), rgb(0x7a1e1e), redLit.alpha(0.55)};
    // Has to follow the choice of colour, since it darkens the chosen one. Top and bottom trade
    // places, which makes the face look hollow. The new value is built completely before it is
    // assigned, so the reads of e still see the old colours.
    if (s.has("pressed"))
        e = {mix(e.bottom, plum, 0.12), mix(e.middle, plum, 0.2), mix(e.middle, plum, 0.08),
             e.glow.alpha(e.glow.a * 0.3)};
    return e;
}

Sprite button(const Spec& s) {
    // The ends are 34 units wide and contain the diamonds, which span 13 to 21 units from either
    // side.
    const double w = s.width, h = s.height, end = 34;
    const bool pressed = s.has("pressed"), disabled = s.has("disabled");
    Sprite sprite = s.start(s.has("glow") ? 28 : 8, {end, 0, end, 0});
    Canvas& c = sprite.image;
    const Enamel e = enamel(s);
    const Shape body = notchedRect(2, 2, w - 4, h - 4, 7);
    if (s.has("glow")) dropShadow(c, body, 0, 0, 18, rgb(0xffd88a, 0.8));  // for the one button that matters most
    // A pressed button casts no shadow, and its upper edge gets a dark glow below instead of a
    // light one, so it seems sunk.
    if (!pressed) dropShadow(c, body, 0, 3, 4, rgb(0x12060f, disabled ? 0.4 : 0.75));
    fillDown(c, body, 2, h - 2, {{0, e.top}, {0.48, e.middle}, {1, e.bottom}});
    innerGlow(c, body, 0, 2, 3, pressed ? plum.alpha(0.6) : e.glow);
    innerGlow(c, body, 0, -3, 5, plum.alpha(0.22));
    if (!pressed && !disabled)  // polished enamel mirrors the sky in its upper half
        fillDown(c, roundRect(7, 7, w - 14, h * 0.36, 5), 7, 7 + h * 0.36,
                 {{0, rgb(0xffffff, 0.2)}, {1, rgb(0xffffff, 0.05)}});
    // The gold line is 2 wide on an outline of 4.6, which leaves 1.3 units of plum on both sides
    // of it. Painted the other way round, the plum would hide the gold.
    stroke(c, body, 4.6, plum);
    if (disabled) stroke(c, body, 1.8, rgb(0x8d7a66));
    else strokeGold(c, body, 2, {0, 0, w, h});
    // On a gold face the inner line is dark, as light gold would hardly show there. A disabled
    // button has a grey face whatever its colour word, so it keeps the light line, only fainter.
    const Color line = s.has("gold") && !disabled ? goldDeep.alpha(0.6) : goldLit.alpha(disabled ? 0.15 : 0.45);
    stroke(c, notchedRect(6.5, 6.5, w - 13, h - 13, 6), 0.9, line);
    for (double side : {0.0, 1.0}) {  // a diamond at each end
        const double x = side ? w - 17 : 17, y = h / 2;
        fill(c, polygon({{x - 4, y}, {x, y - 4}, {x + 4, y}, {x, y + 4}}), line);
    }
    return sprite;
}

Sprite tab(const Spec& s) {
    const double w = s.width, h = s.height;
    s.acceptDefault("top");
    const bool side = s.has("side"), chosen = s.has("chosen");
    Sprite sprite = s.start(12, {24, 0, 24, 0});
    Canvas& c = sprite.image;
    // The corners at the page aren't rounded: the right ones of side tabs, the lower ones of top tabs.
    const Shape body = side ? Shape([=](cairo_t* p) {
        cairo_new_sub_path(p);
        cairo_move_to(p, w, 1);
        cairo_line_to(p, 14, 1);
        cairo_curve_to(p, 6, 3, 8, h / 2 - 8, 1, h / 2);
        cairo_curve_to(p, 8, h / 2 + 8, 6, h - 3, 14, h - 1);
        cairo_line_to(p, w, h - 1);
        cairo_close_path(p);
    })
                            : Shape([=](cairo_t* p) {
        cairo_new_sub_path(p);
        cairo_move_to(p, 1, h);
        // The two upper corners are hollow: the curve from (1, 14) to (14, 1) bends around the
        // corner point instead of cutting it off in a bulge.
        cairo_line_to(p, 1, 14);
        cairo_curve_to(p, 8, 13, 13, 8, 14, 1);
        cairo_line_to(p, w - 14, 1);
        cairo_curve_to(p, w - 13, 8, w - 8, 13, w - 1, 14);
        cairo_line_to(p, w - 1, h);
        cairo_close_path(p);
    });
    dropShadow(c, body, 0, 2, 4, rgb(0x12060f, 0.6));
    if (chosen) fillDown(c, body, 0, h, {{0, rgb(0xffe3a0)}, {0.5, rgb(0xe5b05a)}, {1, rgb(0xbd7c33)}});
    else fillDown(c, body, 0, h, {{0, rgb(0x4a322c)}, {0.5, rgb(0x33221f)}, {1, rgb(0x27191a)}});
    innerGlow(c, body, 0, 1.5, 2.5, chosen ? rgb(0xfff6dc, 0.8) : goldLit.alpha(0.2));
    stroke(c, body, 4, plum);
    if (chosen) strokeGold(c, body, 1.8, {0, 0, w, h});
    else stroke(c, body, 1.4, goldDeep);
    return sprite;
}

// Only the width counts for the shape, so the Spec should be square. For a width of 60 the disc
// has a radius of 27 and the thin inner ring one of 23; the light sits up left of the middle, at
// (21, 15).
Sprite medal(const Spec& s, Color lit, Color deep) {  // a round enamel button in a gold ring
    const double r = s.width / 2;
    Sprite sprite = s.start(8);
    Canvas& c = sprite.image;
    const Shape disc = circle(r, r, r - 3);
    dropShadow(c, disc, 0, 3, 5, rgb(0x12060f, 0.75));
    fillRadial(c, disc, {r * 0.7, r * 0.5}, r * 1.5, {{0, lit}, {1, deep}});
    stroke(c, disc, 5.5, plum);
    strokeGold(c, disc, 2.8, {0, 0, s.width, s.height});
    strokeGold(c, circle(r, r, r - 7), 0.8, {0, 0, s.width, s.height}, 0.5);
    return sprite;
}

Sprite closeButton(const Spec& s) {
    // "pressed" changes only the lit centre of the gradient; the dark rim and the cross stay as
    // they are.
    Sprite sprite = medal(s, s.has("pressed") ? redDeep : rgb(0xd9503c), rgb(0x6a1719));
    const double m = s.width / 2, a = s.width * 0.15;
    emboss(sprite.image,
           together({brushCurve({{m - a, m - a}, {m + a, m + a}}, 4.2, 4.2),
                     brushCurve({{m + a, m - a}, {m - a, m + a}}, 4.2, 4.2)}),
           {m - a, m - a, a * 2, a * 2});
    return sprite;
}

Sprite stepButton(const Spec& s) {
    const double w = s.width, m = w / 2, a = w * 0.19;
    Sprite sprite = s.start(4);
    Canvas& c = sprite.image;
    const Shape body = notchedRect(2, 2, w - 4, w - 4, 5);
    dropShadow(c, body, 0, 2, 3, rgb(0x12060f, 0.6));
    fillDown(c, body, 0, w, {{0, rgb(0x5a3f34)}, {1, rgb(0x2f1e1d)}});
    innerGlow(c, body, 0, 1.5, 2, goldLit.alpha(0.3));
    stroke(c, body, 3.6, plum);
    strokeGold(c, body, 1.6, {0, 0, w, w});
    s.acceptDefault("minus");
    std::vector<Shape> sign = {roundRect(m - a, m - 1.8, a * 2, 3.6, 1)};
    // The upright bar joins the minus already in the list, and together they make the plus.
    if (s.has("plus")) sign.push_back(roundRect(m - 1.8, m - a, 3.6, a * 2, 1));
    // Turns are in units of pi. As y grows downwards, 0.5 gives (0, 1), which is down. If several
    // directions are given, the last one in this list wins.
    static constexpr std::pair<const char*, double> ways[] = {{"right", 0}, {"down", 0.5}, {"left", 1}, {"up", 1.5}};
    for (const auto& [way, turn] : ways) {
        if (!s.has(way)) continue;
        const double x = std::cos(turn * pi), y = std::sin(turn * pi), p = a * 0.85;
        // Replaces the minus with two strokes that meet at the tip. For "right", x is 1 and y is
        // 0: they start at (m - 0.6 p, m ± p) and end at (m + 0.6 p, m).
        sign = {
            brushCurve({{m - p * 0.6 * x - p * y, m - p * 0.6 * y + p * x}, {m + p * 0.6 * x, m + p * 0.6 * y}}, 4, 4),
            brushCurve({{m - p * 0.6 * x + p * y, m - p * 0.6 * y - p * x}, {m + p * 0.6 * x, m + p * 0.6 * y}}, 4, 4)};
    }
    fill(c, together(sign), goldLit);
    return sprite;
}

Sprite checkBox(const Spec& s) {
    const double w = s.width;
    Sprite sprite = s.start(6);
    Canvas& c = sprite.image;
    const Shape box = notchedRect(3, 3, w - 6, w - 6, 4);
    fillDown(c, box, 0, w, {{0, rgb(0x1a0f12)}, {1, rgb(0x3a2724)}});
    innerGlow(c, box, 0, 2, 3, rgb(0x0b0408, 0.7));
    stroke(c, box, 4, plum);
    strokeGold(c, box, 1.8, {0, 0, w, w});
    if (s.has("on")) {
        // Both strokes have the width 5 where they meet, at (0.44 w, 0.7 w), so the joint shows no
        // step.
        const Shape tick =
            together({brushCurve({{w * 0.26, w * 0.5}, {w * 0.44, w * 0.7}}, 2.6, 5),
                      brushCurve({{w * 0.44, w * 0.7}, {w * 0.62, w * 0.42}, {w * 0.92, w * 0.1}}, 5, 1.6)});
        dropShadow(c, tick, 0, 0, 4, jadeLit.alpha(0.6));
        // Stroked before the filling, which then covers the inner half of the outline and the
        // lines where the two strokes overlap.
        stroke(c, tick, 2.6, plum);
        fillDown(c, tick, w * 0.1, w * 0.75, {{0, rgb(0xd2ffe4)}, {1, rgb(0x4fc492)}});
    }
    return sprite;
}

Sprite inputField(const Spec& s) {
    const double w = s.width, h = s.height;
    Sprite sprite = s.start(4, {14, 14, 14, 14});
    Canvas& c = sprite.image;
    const Shape body = roundRect(1, 1, w - 2, h - 2, 5);
    // The same shape one unit lower, painted first: the body covers it except for a thin light
    // edge at the bottom.
    stroke(c, placed(body, 0, 1), 1.4, goldLit.alpha(0.22));
    fillDown(c, body, 0, h, {{0, rgb(0x120a0d)}, {1, rgb(0x241719)}});
    innerGlow(c, body, 0, 3, 5, rgb(0x080305, 0.8));
    stroke(c, body, 1.4, goldDeep);
    return sprite;
}

Sprite badge(const Spec& s) {
    const double w = s.width, h = s.height;
    // The borders are half the height, so that the round ends keep their form when the badge gets
    // wider for longer numbers.
    Sprite sprite = s.start(5, {h / 2, 0, h / 2, 0});
    Canvas& c = sprite.image;
    const Shape body = roundRect(2, 2, w - 4, h - 4, h / 2);
    dropShadow(c, body, 0, 1.5, 3, plum.alpha(0.7));
    stroke(c, body, 4, plum);
    fillDown(c, body, 0, h, {{0, rgb(0xff7a5c)}, {0.4, rgb(0xc83224)}, {1, rgb(0xa32220)}});
    innerGlow(c, body, 0, 1.5, 1.5, rgb(0xffd2b8, 0.7));
    stroke(c, body, 1.3, rgb(0xffe2c0));
    return sprite;
}

}

std::span<const Recipe> controls() {
    static constexpr Recipe all[] = {{"button", button},   {"tab", tab},        {"close", closeButton},
                                     {"step", stepButton}, {"check", checkBox}, {"input", inputField},
                                     {"badge", badge}};
    return all;
}

}

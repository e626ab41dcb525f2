// Numbers and signs that fly over the world or show a player's power: leaning, outlined, in bright metal.
#include "content/theme/Recipes.h"

#include <cmath>

namespace content::theme {

namespace {

struct Metal {
    std::string_view name;
    Color top, middle, bottom, edge;
};
constexpr Metal metals[] = {{"gold", rgb(0xfffbe0), rgb(0xffd465), rgb(0xf08a24), rgb(0x5a1f12)},
                            {"red", rgb(0xffe2cc), rgb(0xff7a52), rgb(0xd42a22), rgb(0x4a0d18)},
                            {"green", rgb(0xf2ffe6), rgb(0x8fe88a), rgb(0x2fa35a), rgb(0x0f3a34)},
                            {"fire", rgb(0xfff6c0), rgb(0xffb02e), rgb(0xf0401c), rgb(0x5c0c18)},
                            {"azure", rgb(0xf0fcff), rgb(0x8fd8ff), rgb(0x2f86d8), rgb(0x12274e)},
                            {"violet", rgb(0xfff0ff), rgb(0xd9a0ff), rgb(0x8a4ae0), rgb(0x2c1050)},
                            {"white", rgb(0xffffff), rgb(0xf4ecdc), rgb(0xc8b8a4), rgb(0x33202c)}};

void draw(Canvas& c, const std::string& text, Point middle, double h, const Metal& metal) {
    cairo_save(c);
    cairo_translate(c, middle.x, middle.y);
    const cairo_matrix_t lean = {1, 0, -0.16, 1, 0, 0};  // flying signs look better when they lean forward
    cairo_transform(c, &lean);
    const Shape sign = textShape(text, 0, 0, h * 0.86);
    const double pen = h * (std::uint8_t(text[0]) < 0x80 ? 0.07 : 0.035);  // Chinese signs have more strokes
    stroke(c, placed(sign, 0.5, h * 0.03), pen + h * 0.14, metal.edge);
    stroke(c, sign, pen + h * 0.13, metal.edge);
    cairo_push_group(c);
    stroke(c, sign, pen, rgb(0xffffff));
    fill(c, sign, rgb(0xffffff));
    cairo_set_operator(c, CAIRO_OPERATOR_IN);
    const double reach = h * 10;
    fillDown(c, roundRect(-reach, -h, reach * 2, h * 2, 0), -h * 0.36, h * 0.36,
             {{0, metal.top}, {0.45, metal.middle}, {1, metal.bottom}});
    cairo_pop_group_to_source(c);
    cairo_paint(c);
    cairo_restore(c);
}

// As wide as its sign; the outline reaches beyond it, so that neighbours overlap a little.
Sprite glyph(const Spec& s) {
    const std::string sign = s.text();
    Canvas probe(8, 8);
    Spec room = s;
    room.width = std::ceil(textWidth(probe, sign, s.height * 0.86));
    Sprite sprite = room.start(std::ceil(s.height * 0.2));
    draw(sprite.image, sign, {room.width / 2, s.height / 2}, s.height, s.choose(metals));
    return sprite;
}

// The digits 0 to 9 from top to bottom. The box is that of one digit.
Sprite wheel(const Spec& s) {
    Spec all = s;
    all.height = s.height * 10;
    Sprite sprite = all.start(0);
    const double size = std::min(s.height * 0.94, s.width * 1.7);
    for (int i = 0; i < 10; ++i)
        draw(sprite.image, std::to_string(i), {s.width / 2, s.height * (i + 0.5)}, size, s.choose(metals));
    return sprite;
}

}

std::span<const Recipe> glyphs() {
    static constexpr Recipe all[] = {{"glyph", glyph}, {"wheel", wheel}};
    return all;
}

}

// Lettering that is painted once and used as pictures: titles, captions, seals and verses.
#include "content/theme/Recipes.h"
#include "platform/base/Utf8.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace content::theme {

namespace {

// Imitates handwriting: the characters differ in size and in height over the line, but the gaps are equal.
Shape handwritten(cairo_t* c, const std::string& words, double width, double middle, double size) {
    // Both patterns repeat after four characters and use no chance, so the same words keep the
    // same look.
    static const double grow[] = {1.1, 0.94, 1.0, 1.08}, sink[] = {0.0, 0.05, -0.04, 0.02};
    const auto all = utf8::split(words);
    std::vector<Shape> shapes;
    double x = 0;
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Shape sign = textShape(all[i], 0, middle + sink[i % 4] * size, size * grow[i % 4]);
        double left, top, right, bottom;
        // Without a fresh path the extents would take in the signs before this one. They measure
        // the ink and not the font's advance, which is what makes the gaps equal.
        cairo_new_path(c);
        sign(c);
        cairo_path_extents(c, &left, &top, &right, &bottom);
        shapes.push_back(placed(sign, x - left, 0));
        x += right - left + size * 0.045;
    }
    cairo_new_path(c);
    // After the loop x is one gap too far, so that gap is given back before centring. With width
    // 200, size 100 and x = 154.5 the words are 150 wide and move 25 to the right. Words wider
    // than the width are not shrunk; they stick out equally on both sides.
    return placed(together(shapes), (width - x + size * 0.045) / 2, 0);
}

// Golden letters that stand out. Each layer is painted on a canvas of its own, or straight onto the picture.
class TitlePainter {
public:
    // Keeps a reference to the sprite's canvas, so the sprite must outlive the painter.
    TitlePainter(const Spec& s, Sprite& sprite)
        : bleed_(sprite.bleed), w_(s.width), h_(s.height), size_(h_ * 0.9), c_(sprite.image),
          words_(handwritten(c_, s.text(), w_, h_ / 2, size_)) {}

    // Goes from back to front, each outline narrower than the one below, so that a rim of the
    // lower one stays visible. With size_ 100 the last three strokes around the letters are 10.4,
    // 6.4 and 3.4 wide. Half of each lies outside the letters, which leaves a dark rim of 2 and a
    // brown one of 1.5 around the gold.
    void paint() {
        Canvas glow = layer();  // warm light behind
        write(glow, size_ * 0.16, rgb(0xffa94a, 0.7));
        glow.blur(size_ * 0.17);
        lay(glow);
        cairo_save(c_);  // thickness: the words stand out a little
        cairo_translate(c_, size_ * 0.012, size_ * 0.04);
        write(c_, size_ * 0.07, colors::plum.alpha(0.9));
        cairo_restore(c_);
        write(c_, size_ * 0.07, rgb(0x3a1420));
        write(c_, size_ * 0.03, rgb(0xa8652a));
        layGold();
        for (double side : {-1.0, 1.0}) layBevel(side);
    }

private:
    // Takes its size and scale from the sprite's canvas and moves the origin in by the bleed, so
    // that words_ lands in the same place on each layer.
    Canvas layer() const {
        Canvas fresh(c_.width(), c_.height(), c_.scale());
        cairo_translate(fresh, bleed_, bleed_);
        return fresh;
    }
    void lay(const Canvas& layer) {
        cairo_save(c_);
        // The layer's pixels already include the bleed, so they are copied one to one. Under the
        // transform of c_ they would be moved a second time.
        cairo_identity_matrix(c_);
        cairo_set_source_surface(c_, layer.surface(), 0, 0);
        cairo_paint(c_);
        cairo_restore(c_);
    }
    void write(cairo_t* to, double extra, Color color) const {
        const double pen = size_ * 0.034;  // each stroke grows a little, so that the words are readable from afar
        stroke(to, words_, pen + extra, color);
        fill(to, words_, color);
    }

    void layGold() {  // it reflects a bright sky, a pale horizon and warm ground
        Canvas face = layer();
        write(face, 0, rgb(0xffffff));
        // IN keeps the coverage of the letters and replaces their colour, so the white is only a
        // mask. It also wipes whatever the rectangle below leaves out, hence the 40 on each side.
        // That goes with start(40) in titleWords: change them together.
        cairo_set_operator(face, CAIRO_OPERATOR_IN);
        fillDown(face, roundRect(-40, -40, w_ + 80, h_ + 80, 0), h_ * 0.04, h_ * 0.98,
                 {{0, rgb(0xfffbe8)},
                  {0.3, rgb(0xffeab2)},
                  {0.54, rgb(0xf4c362)},
                  {0.6, rgb(0xffe3a0)},
                  {0.78, rgb(0xe9a544)},
                  {1, rgb(0xb7642a)}});
        lay(face);
    }

    // A shifted copy is cut out of the words. What is left is the edge in the light (-1), or in the shade (1).
    void layBevel(double side) {
        Canvas edge = layer();
        write(edge, 0, side < 0 ? rgb(0xfffdf2, 0.9) : rgb(0x8a3f1c, 0.6));
        cairo_set_operator(edge, CAIRO_OPERATOR_DEST_OUT);
        // For -1 the copy moves right and down, so the left and upper edges remain; for 1 it is
        // the other way round. With size_ 100 the shift is 1.2 across and 1.8 down. Only the
        // opacity of the copy counts, not its colour.
        cairo_translate(edge, -side * size_ * 0.012, -side * size_ * 0.018);
        write(edge, 0, rgb(0xffffff));
        lay(edge);
    }

    // The order matters, because members are initialized as declared: size_ needs h_, and words_
    // needs w_, h_, size_ and c_.
    const double bleed_, w_, h_, size_;
    Canvas& c_;
    const Shape words_;
};

Sprite titleWords(const Spec& s) {
    Sprite sprite = s.start(40);
    TitlePainter(s, sprite).paint();
    return sprite;
}

// A word or two in the interface's font, as wide as the text.
Sprite caption(const Spec& s) {
    using namespace colors;
    struct Ink {
        std::string_view name;
        Color color, outline;
    };
    static constexpr Color dark = rgb(0x2a0c12, 0.92);
    static constexpr Ink inks[] = {{"gold", goldLit, dark},   {"white", textLight, dark},
                                   {"jade", jadeLit, dark},   {"red", redLit, dark},
                                   {"azure", azureLit, dark}, {"dark", rgb(0x4a2212), goldWhite.alpha(0.6)}};
    const std::string words = s.text();
    const Ink& chosen = s.choose(inks);
    const double size = s.height;
    Canvas probe(8, 8);
    // The height asked for is the size of the letters, and the width is replaced by the measured
    // one. At size 20 a text 57.3 wide gives 64 by 26, with 3 kept free on the left for the
    // outline.
    Spec fitted = s;
    fitted.width = std::ceil(textWidth(probe, words, size)) + 6;
    fitted.height = std::ceil(size * 1.3);
    Sprite sprite = fitted.start(0);
    text(sprite.image, 3, fitted.height / 2, words,
         {.size = size,
          .color = chosen.color,
          .outlineWidth = 2 + size * 0.05,
          .outline = chosen.outline,
          .heavier = size * 0.025});
    return sprite;
}

Sprite seal(const Spec& s) {
    Sprite sprite = s.start(6);
    Canvas& c = sprite.image;
    const double w = s.width, h = s.height;
    const Shape stone = roundRect(1, 1, w - 2, h - 2, w * 0.14);
    dropShadow(c, stone, 1, 2, 3, colors::plum.alpha(0.6));
    fillDown(c, stone, 0, h, {{0, rgb(0xd8402f)}, {1, rgb(0xa3231f)}});
    stroke(c, roundRect(4, 4, w - 8, h - 8, w * 0.09), 1.3, rgb(0xffe6cc, 0.85));
    const auto all = utf8::split(s.text());
    // The signs fill the height unless the width limits them. Two signs on 40 by 80 get min(29.6,
    // 34) = 29.6 and are centred at 25.2 and 54.8. Without text the division gives infinity, the
    // width decides, and the stone stays blank.
    const double size = std::min(w * 0.74, (h - 12) / double(all.size()));
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Shape sign = textShape(all[i], w / 2, h / 2 + (double(i) - (double(all.size()) - 1) / 2) * size, size);
        stroke(c, sign, size * 0.03, rgb(0xfff0dc));
        fill(c, sign, rgb(0xfff0dc));
    }
    return sprite;
}

// A line of a poem, written downwards.
Sprite verse(const Spec& s) {
    Sprite sprite = s.start(6);
    Canvas& c = sprite.image;
    const auto all = utf8::split(s.text());
    // Each sign has an equal share of the height and sits in its middle. Five signs on 40 by 300
    // have a step of 60 and a size of 34.4, with centres at 30, 90 and so on.
    const double step = s.height / double(all.size()), size = std::min(s.width * 0.86, step * 0.94);
    std::vector<Shape> signs;
    for (std::size_t i = 0; i < all.size(); ++i)
        signs.push_back(textShape(all[i], s.width / 2, (double(i) + 0.5) * step, size));
    // As one shape, all dark outlines are painted before any ink, so no outline covers a
    // neighbouring sign.
    const Shape line = together(signs);
    stroke(c, line, size * 0.17, colors::plum.alpha(0.85));
    const Color ink = s.has("gold") ? rgb(0xffe3a0) : rgb(0xfff6e4);
    stroke(c, line, size * 0.03, ink);
    fill(c, line, ink);
    return sprite;
}

// The rings of a star chart, with marks around its edge.
void dialRings(cairo_t* c, double m, double r, Color line) {
    for (const auto& [part, width, strength] :
         {std::array{1.0, 1.6, 0.75}, {0.965, 0.7, 0.5}, {0.83, 0.7, 0.5}, {0.8, 1.2, 0.65}, {0.52, 0.7, 0.4}})
        stroke(c, circle(m, m, r * part), width, line.alpha(strength));
    std::vector<Shape> marks;
    for (int i = 0; i < 72; ++i) {
        // A mark every 5 degrees, and a longer one every 15. They end on the second ring, at
        // 0.965.
        const double a = i * pi / 36, from = r * (i % 3 ? 0.94 : 0.91);
        marks.push_back([=](cairo_t* p) {
            cairo_move_to(p, m + std::cos(a) * from, m + std::sin(a) * from);
            cairo_line_to(p, m + std::cos(a) * r * 0.965, m + std::sin(a) * r * 0.965);
        });
    }
    for (int i = 0; i < 8; ++i)  // eight signs of three bars; the bits say which bars are broken
        for (int bar = 0; bar < 3; ++bar) {
            // The bars lie at 0.845, 0.867 and 0.889 of the radius, between the ring at 0.83 and
            // the longest marks at 0.91.
            const double a = i * pi / 4 + pi / 8, at = r * (0.845 + bar * 0.022), half = 0.075;
            // Bit 0 is the innermost bar. Sign 5 is binary 101, so its inner and outer bars are
            // broken and the middle one is whole.
            const bool broken = i >> bar & 1;
            marks.push_back([=](cairo_t* p) {
                cairo_new_sub_path(p);
                cairo_arc(p, m, m, at, a - half, a - (broken ? 0.014 : 0));
                // Otherwise cairo_arc would draw a line from the end of the first half to the
                // second and close the gap.
                if (broken) cairo_new_sub_path(p);
                cairo_arc(p, m, m, at, a + (broken ? 0.014 : 0), a + half);
            });
        }
    stroke(c, together(marks), 1.1, line.alpha(0.6));
}

void dipper(cairo_t* c, double m, double r, Color line) {
    std::vector<Shape> stars;
    std::vector<Point> path;
    for (const Point& p :
         {Point{-0.42, -0.34}, {-0.24, -0.42}, {-0.1, -0.36}, {0.06, -0.3}, {0.1, -0.12}, {0.32, -0.1}, {0.36, -0.3}}) {
        // The stars are given as fractions of the radius from the centre. Negative y is upwards,
        // so all seven stand in the upper half, which starChart fades least.
        path.push_back({m + p.x * r, m + p.y * r});
        stars.push_back(circle(path.back().x, path.back().y, 2.4));
    }
    stroke(c, [=](cairo_t* p) {
        for (const Point& q : path) cairo_line_to(p, q.x, q.y);
    }, 0.7, line.alpha(0.45));
    fill(c, together(stars), line.alpha(0.9));
}

Sprite starChart(const Spec& s) {
    Sprite sprite = s.start(0);
    Canvas& c = sprite.image;
    const double m = s.width / 2, r = m - 4;
    // Rings and stars are collected in a group, so that one mask can fade them together.
    cairo_push_group(c);
    dialRings(c, m, r, colors::goldWhite);
    dipper(c, m, r, colors::goldWhite);
    cairo_pop_group_to_source(c);
    cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, 0, s.height);  // sinks into the mist below
    // At a height of 400 the chart is fully visible down to 140, half at 250 and gone from 360 on.
    // The mask uses only the alpha of these stops.
    cairo_pattern_add_color_stop_rgba(fade, 0.35, 0, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(fade, 0.9, 0, 0, 0, 0);
    cairo_mask(c, fade);
    cairo_pattern_destroy(fade);
    return sprite;
}

}

std::span<const Recipe> lettering() {
    // The span points into this array, so it has to be static to outlive the call.
    static constexpr Recipe all[] = {
        {"words", titleWords}, {"caption", caption}, {"seal", seal}, {"verse", verse}, {"star-chart", starChart}};
    return all;
}

}

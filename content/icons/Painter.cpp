#include "content/icons/Painter.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace content::icons {

namespace {
constexpr float outerLine = 2.1f, innerLine = .85f;

void source(cairo_t* cairo, Shade c, float alpha) { cairo_set_source_rgba(cairo, c.r, c.g, c.b, alpha); }
}

Painter::Painter(int pixels, unsigned seed, std::vector<std::string> given)
    : pixels(pixels), unit(float(pixels) / 96), seed(seed), state(seed), words(std::move(given)), used(words.size()),
      layer(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels, pixels)),
      behind(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels, pixels)),
      mask(cairo_image_surface_create(CAIRO_FORMAT_A8, pixels, pixels)), pen(cairo_create(layer)),
      back(cairo_create(behind)), stencil(cairo_create(mask)), sculptor(pixels) {
    cairo_translate(pen, pixels / 2., pixels / 2.);
    cairo_scale(pen, unit, unit);
    for (cairo_t* cairo : {pen, stencil}) {
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_set_antialias(cairo, CAIRO_ANTIALIAS_FAST);  // the picture is halved later anyway
        cairo_set_tolerance(cairo, .3);
    }
}

Painter::~Painter() {
    for (cairo_t* c : {pen, back, stencil}) cairo_destroy(c);
    for (cairo_surface_t* s : {layer, behind, mask}) cairo_surface_destroy(s);
}

void Painter::colors(std::string_view main, std::string_view trim, std::string_view extra) {
    constexpr const char *accents[] = {"vermilion", "azure", "jade", "violet", "amber"},
                         *metals[] = {"gold", "gold", "bronze", "silver"};
    auto one = [&](std::size_t i, std::string_view usual) {
        const float lot = vary(0, .999f);
        if (i < chosen.size()) return chosen[i];
        return paint(usual == "any" ? accents[int(lot * 5)] : usual == "metal" ? metals[int(lot * 4)] : usual);
    };
    a = one(0, main);
    b = one(1, trim);
    c = one(2, extra);
}

bool Painter::says(std::string_view word) {
    offered.push_back(word);
    for (std::size_t i = 0; i < words.size(); ++i)
        if (words[i] == word) return used[i] = true;
    return false;
}

int Painter::choose(std::initializer_list<const char*> names) {
    const int fromSeed = int(vary(0, float(names.size()) - .001f));
    int i = 0;
    for (const char* name : names) {
        if (says(name)) return i;
        ++i;
    }
    return fromSeed;
}

float Painter::vary(float from, float to) {
    unsigned lot = state += 0x9e3779b9u;
    lot = (lot ^ lot >> 16) * 0x85ebca6bu;
    lot = (lot ^ lot >> 13) * 0xc2b2ae35u;
    return from + (to - from) * float((lot ^ lot >> 16) >> 8) / (1 << 24);
}

std::string Painter::unknownWord() const {
    for (std::size_t i = 0; i < words.size(); ++i)
        if (!used[i]) return words[i];
    return {};
}

void Painter::turn(float degrees) { cairo_rotate(pen, degrees * M_PI / 180); }
void Painter::move(float x, float y) { cairo_translate(pen, x, y); }
void Painter::scale(float x, float y) { cairo_scale(pen, x, y); }
void Painter::push() { cairo_save(pen); }
void Painter::pop() { cairo_restore(pen); }

Pixels Painter::pixelsOf(cairo_surface_t* surface) const {
    cairo_surface_flush(surface);
    return {cairo_image_surface_get_data(surface), cairo_image_surface_get_stride(surface), pixels};
}

// Empties the mask, and gives the pen's path to `stencil`. Returns the path's box.
Box Painter::prepareMask(float margin) {
    cairo_save(pen);
    cairo_identity_matrix(pen);
    double x0, y0, x1, y1;
    cairo_path_extents(pen, &x0, &y0, &x1, &y1);
    cairo_path_t* path = cairo_copy_path(pen);
    cairo_restore(pen);
    const Pixels old = pixelsOf(mask);
    for (int y = stained.y0; y < stained.y1; ++y)
        std::memset(old.data + y * old.stride + stained.x0, 0, stained.x1 - stained.x0);
    cairo_surface_mark_dirty(mask);
    cairo_new_path(stencil);
    cairo_append_path(stencil, path);
    cairo_path_destroy(path);
    const double m = margin * unit + 2;
    auto inside = [&](double v) { return int(std::clamp(v, 0., static_cast<double>(pixels))); };
    return stained = {inside(x0 - m), inside(y0 - m), inside(x1 + m), inside(y1 + m)};
}

// Pixels per unit, with the current rotation and scale.
double Painter::lineScale() const {
    cairo_matrix_t m;
    cairo_get_matrix(pen, &m);
    return std::sqrt(std::fabs(m.xx * m.yy - m.xy * m.yx));
}

void Painter::outline() {
    cairo_save(pen);
    cairo_identity_matrix(pen);
    // A soft shadow on the parts beneath, away from the light.
    cairo_path_t* path = cairo_copy_path(pen);
    cairo_translate(pen, 1.4 * unit, 1.8 * unit);
    cairo_new_path(pen);
    cairo_append_path(pen, path);
    cairo_identity_matrix(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    source(pen, plum, .36f);
    cairo_set_line_width(pen, 3.4f * unit);
    cairo_stroke(pen);
    cairo_new_path(pen);
    cairo_append_path(pen, path);
    cairo_path_destroy(path);
    source(pen, plum, 1);
    cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
    cairo_set_line_width(pen, 2 * innerLine * unit);
    cairo_stroke_preserve(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_DEST_OVER);  // the thick outer line goes under everything
    cairo_set_line_width(pen, 2 * outerLine * unit);
    cairo_stroke_preserve(pen);
    cairo_restore(pen);
}

void Painter::solid(const Paint& paint, Relief relief, bool inlay) {
    const Box box = prepareMask(0);
    cairo_fill(stencil);
    const Pixels target = pixelsOf(layer);
    sculptor.solid(pixelsOf(mask), target, box, paint, relief, unit, seed, inlay);
    cairo_surface_mark_dirty(layer);
}

void Painter::part(const Path& path, const Paint& paint, Relief relief) {
    trace(pen, path);
    outline();
    solid(paint, relief, false);
}

void Painter::inlay(const Path& path, const Paint& paint, Relief relief) {
    trace(pen, path);
    cairo_save(pen);
    cairo_identity_matrix(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    source(pen, plum, .8f);
    cairo_set_line_width(pen, 1.3 * unit);
    cairo_stroke_preserve(pen);
    cairo_restore(pen);
    solid(paint, relief, true);
}

void Painter::line(const Path& path, float width, const Paint& paint, float tone, float alpha) {
    trace(pen, path);
    cairo_save(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    source(pen, paint.at(tone), alpha);
    cairo_set_line_width(pen, width);
    cairo_stroke(pen);
    cairo_restore(pen);
}

void Painter::shade(const Path& path, const Paint& paint, float tone, float alpha) {
    trace(pen, path);
    cairo_save(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    source(pen, paint.at(tone), alpha);
    cairo_fill(pen);
    cairo_restore(pen);
}

void Painter::shadeOpen(const Path& path, const Paint& paint, float tone) {
    trace(pen, path);
    source(pen, paint.at(tone), 1);
    cairo_fill(pen);
}

void Painter::wire(const Path& path, float width, const Paint& paint, Relief relief) {
    trace(pen, path);
    cairo_save(pen);
    for (auto [extra, how] :
         {std::pair{2 * innerLine, CAIRO_OPERATOR_OVER}, std::pair{2 * outerLine, CAIRO_OPERATOR_DEST_OVER}}) {
        source(pen, plum, 1);
        cairo_set_operator(pen, how);
        cairo_set_line_width(pen, width + extra);
        cairo_stroke_preserve(pen);
    }
    const Box box = prepareMask(width);
    cairo_set_line_width(stencil, width * lineScale());
    cairo_stroke(stencil);
    cairo_restore(pen);
    const Pixels target = pixelsOf(layer);
    sculptor.solid(pixelsOf(mask), target, box, paint, relief, unit, seed, false);
    cairo_surface_mark_dirty(layer);
}

void Painter::light(const Path& path, const Paint& paint, float core, float bloom, float width) {
    trace(pen, path);
    const Box box = prepareMask(bloom * 2 + width);
    cairo_set_line_width(stencil, width * lineScale());
    if (width > 0) cairo_stroke(stencil);
    else cairo_fill(stencil);
    const Pixels target = pixelsOf(layer);
    sculptor.light(pixelsOf(mask), target, box, paint, core, bloom, unit);
    cairo_surface_mark_dirty(layer);
}

void Painter::bead(float x, float y, float r, const Paint& paint) {
    part({"O % % % %", x, y, r, r}, paint, dome(r));
    shine(x - r * .35f, y - r * .4f, r * .4f, r * .3f);
}

void Painter::tassel(float x, float y, float length, const Paint& paint) {
    push();
    move(x, y);
    part({"M -2 0 S -4 % -5.5 % L -3 % 0 % 3 % 5.5 % S 4 % 2 0 Z", length * .5f, length, length - 2, length + 1,
          length - 2, length, length * .5f},
         paint, dome(5));
    line({"M -1 5 L -2 % M 1.4 5 L 2.2 %", length - 3, length - 3}, .8f, paint, .1f, .7f);
    bead(0, 0, 3, b);
    pop();
}

void Painter::glow(float x, float y, float r, const Paint& paint, float strength) {
    cairo_matrix_t matrix;
    cairo_get_matrix(pen, &matrix);
    cairo_set_matrix(back, &matrix);
    cairo_pattern_t* fade = cairo_pattern_create_radial(x, y, 0, x, y, r);
    for (int i = 0; i <= 6; ++i) {
        const float t = float(i) / 6, left = (1 - t) * std::sqrt(1 - t);
        const Shade k = paint.at(.75f - .3f * t);
        cairo_pattern_add_color_stop_rgba(fade, t, k.r, k.g, k.b, left * strength);
    }
    cairo_set_source(back, fade);
    cairo_paint(back);
    cairo_pattern_destroy(fade);
}

void Painter::wash(float x, float y, float rx, float ry, Shade k, float alpha, float core) {
    push();
    move(x, y);
    scale(rx, ry);
    cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, core, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(fade, 0, k.r, k.g, k.b, alpha);
    cairo_pattern_add_color_stop_rgba(fade, .5, k.r, k.g, k.b, alpha * .4);
    cairo_pattern_add_color_stop_rgba(fade, 1, k.r, k.g, k.b, 0);
    cairo_set_operator(pen, CAIRO_OPERATOR_ATOP);
    cairo_set_source(pen, fade);
    cairo_new_path(pen);
    cairo_arc(pen, 0, 0, 1, 0, 2 * M_PI);
    cairo_fill(pen);
    cairo_pattern_destroy(fade);
    pop();
}

void Painter::spark(float x, float y, float r) {
    push();
    move(x, y);
    cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, 0, 0, 0, r * .8);
    cairo_pattern_add_color_stop_rgba(fade, 0, 1, .97, .8, .8);
    cairo_pattern_add_color_stop_rgba(fade, 1, 1, .9, .6, 0);
    cairo_set_source(pen, fade);
    cairo_arc(pen, 0, 0, r, 0, 2 * M_PI);
    cairo_fill(pen);
    cairo_pattern_destroy(fade);
    trace(pen, {"M 0 % Q 0 0 % 0 Q 0 0 0 % Q 0 0 % 0 Q 0 0 0 % Z", -r, r * .8f, r, -r * .8f, -r});
    cairo_set_source_rgba(pen, 1, 1, .94, 1);
    cairo_fill(pen);
    pop();
}

Box Painter::painted() {
    const Pixels all = pixelsOf(layer);
    Box box{pixels, pixels, 0, 0};
    int count = 0;
    for (int y = 0; y < pixels; ++y)
        for (int x = 0; x < pixels; ++x)
            if (all.data[y * all.stride + 4 * x + 3] > 127) {
                ++count;
                box = {std::min(box.x0, x), std::min(box.y0, y), std::max(box.x1, x + 1), std::max(box.y1, y + 1)};
            }
    covered = float(std::max(count, 1)) / unit / unit;
    return box.x1 > box.x0 ? box : Box{0, 0, pixels, pixels};
}

cairo_surface_t* Painter::finished() {
    cairo_set_operator(pen, CAIRO_OPERATOR_DEST_OVER);
    cairo_save(pen);
    cairo_identity_matrix(pen);
    cairo_set_source_surface(pen, behind, 0, 0);
    cairo_paint(pen);
    cairo_restore(pen);
    cairo_set_operator(pen, CAIRO_OPERATOR_OVER);
    return layer;
}

}

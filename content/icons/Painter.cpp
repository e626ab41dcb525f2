/*
 * Draws shapes with cairo and gives them relief and light through a sculptor. The pen traces a
 * path and strokes its outlines on the layer; the path then goes to a mask, from which the
 * sculptor colours the layer's pixels directly. Glows collect on a separate surface that finished
 * puts beneath the layer. Words of the description are marked as shapes ask for them, so
 * unknownWord means something only after all drawing. Each random choice comes from one running
 * state, so the same seed and order of calls give the same picture.
 */
#include "content/icons/Painter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>

namespace content::icons {

namespace {
constexpr float outerLine = 2.1f, innerLine = 0.85f;

void source(cairo_t* cairo, Shade c, float alpha) { cairo_set_source_rgba(cairo, c.r, c.g, c.b, alpha); }
}

Painter::Painter(int pixels, unsigned seed, std::vector<std::string> given)
    : pixels_(pixels), unit_(float(pixels) / 96), seed_(seed), state_(seed), words_(std::move(given)),
      used_(words_.size()), layer_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels, pixels)),
      behind_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, pixels, pixels)),
      mask_(cairo_image_surface_create(CAIRO_FORMAT_A8, pixels, pixels)), pen_(cairo_create(layer_)),
      back_(cairo_create(behind_)), stencil_(cairo_create(mask_)), sculptor_(pixels) {
    // The pen's origin is the centre and the picture is 96 units wide, so shapes draw from -48 to
    // 48 at any size. The stencil keeps plain pixels.
    cairo_translate(pen_, pixels / 2., pixels / 2.);
    cairo_scale(pen_, unit_, unit_);
    for (cairo_t* cairo : {pen_, stencil_}) {
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_set_antialias(cairo, CAIRO_ANTIALIAS_FAST);  // the picture is halved later anyway
        cairo_set_tolerance(cairo, 0.3);
    }
}

Painter::~Painter() {
    for (cairo_t* c : {pen_, back_, stencil_}) cairo_destroy(c);
    for (cairo_surface_t* s : {layer_, behind_, mask_}) cairo_surface_destroy(s);
}

void Painter::colors(std::string_view main, std::string_view trim, std::string_view extra) {
    constexpr const char *accents[] = {"vermilion", "azure", "jade", "violet", "amber"},
                         *metals[] = {"gold", "gold", "bronze", "silver"};
    auto one = [&](std::size_t i, std::string_view usual) {
        // Drawn even if the description names the paint, so that choosing a colour doesn't shift
        // the later random values. Below 0.999 the index stays in range: 0.998 * 5 gives 4.
        const float lot = vary(0, 0.999f);
        if (i < chosen_.size()) return chosen_[i];
        return paint(usual == "any" ? accents[int(lot * 5)] : usual == "metal" ? metals[int(lot * 4)] : usual);
    };
    a = one(0, main);
    b = one(1, trim);
    c = one(2, extra);
}

// Remembers every word asked for, found or not, which is how the list of variants arises. A found
// word counts as used.
bool Painter::says(std::string_view word) {
    offered_.push_back(word);
    for (std::size_t i = 0; i < words_.size(); ++i)
        if (words_[i] == word) return used_[i] = true;
    return false;
}

std::size_t Painter::chosenFrom(std::span<const std::string_view> names) {
    // Drawn before the words are searched, so a named variant leaves later random values as they
    // were. For three names the value stays below 3, so the index is 0 to 2.
    const std::size_t fromSeed = std::size_t(vary(0, float(names.size()) - 0.001f));
    for (std::size_t i = 0; i < names.size(); ++i)
        if (says(names[i])) return i;
    return fromSeed;
}

float Painter::vary(float from, float to) {
    // The state advances by a fixed step and a mixed copy gives the value; overflow of unsigned
    // numbers wraps and is wanted. The upper 24 bits, which a float holds exactly, are divided by
    // 2^24, so the fraction stays below 1.
    unsigned lot = state_ += 0x9e3779b9u;
    lot = (lot ^ lot >> 16) * 0x85ebca6bu;
    lot = (lot ^ lot >> 13) * 0xc2b2ae35u;
    return from + (to - from) * float((lot ^ lot >> 16) >> 8) / (1 << 24);
}

std::string Painter::unknownWord() const {
    for (std::size_t i = 0; i < words_.size(); ++i)
        if (!used_[i]) return words_[i];
    return {};
}

void Painter::turn(float degrees) { cairo_rotate(pen_, degrees * std::numbers::pi / 180); }
void Painter::move(float x, float y) { cairo_translate(pen_, x, y); }
void Painter::scale(float x, float y) { cairo_scale(pen_, x, y); }
void Painter::push() { cairo_save(pen_); }
void Painter::pop() { cairo_restore(pen_); }

Pixels Painter::pixelsOf(cairo_surface_t* surface) const {
    // Cairo must finish its drawing before the bytes are touched. Whoever writes to them has to
    // call cairo_surface_mark_dirty afterwards.
    cairo_surface_flush(surface);
    return {cairo_image_surface_get_data(surface), cairo_image_surface_get_stride(surface)};
}

// Empties the mask, and gives the pen's path to `stencil`. Returns the path's box.
Box Painter::prepareMask(float margin) {
    cairo_save(pen_);
    // With the identity matrix the path is read in pixels, which is what the untransformed stencil
    // expects. Saving and restoring affects the matrix but not the path, so the pen keeps it.
    cairo_identity_matrix(pen_);
    double x0, y0, x1, y1;
    cairo_path_extents(pen_, &x0, &y0, &x1, &y1);
    cairo_path_t* path = cairo_copy_path(pen_);
    cairo_restore(pen_);
    const Pixels old = pixelsOf(mask_);
    // Clears just the box of the previous use, which therefore must cover all that was drawn then.
    // The mask has one byte per pixel, so x can serve as a byte offset.
    for (int y = stained_.y0; y < stained_.y1; ++y)
        std::memset(old.data + y * old.stride + stained_.x0, 0, stained_.x1 - stained_.x0);
    cairo_surface_mark_dirty(mask_);
    cairo_new_path(stencil_);
    cairo_append_path(stencil_, path);
    cairo_path_destroy(path);
    // The path's extents don't include the width of a line, so callers pass a margin for it. Two
    // pixels more leave room for smooth edges. At 2 pixels per unit a margin of 3 gives 8 pixels.
    const double m = margin * unit_ + 2;
    auto inside = [&](double v) { return int(std::clamp(v, 0., static_cast<double>(pixels_))); };
    return stained_ = {inside(x0 - m), inside(y0 - m), inside(x1 + m), inside(y1 + m)};
}

// Pixels per unit, with the current rotation and scale.
double Painter::lineScale() const {
    cairo_matrix_t m;
    cairo_get_matrix(pen_, &m);
    // The root of the area's growth: turning doesn't change it, and scaling by 2 and 0.5 gives 1.
    // Needed for the stencil, whose line widths don't follow the pen's matrix.
    return std::sqrt(std::fabs(m.xx * m.yy - m.xy * m.yx));
}

void Painter::outline() {
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    // A soft shadow on the parts beneath, away from the light.
    cairo_path_t* path = cairo_copy_path(pen_);
    // The path is appended while the matrix is shifted, and so lands towards the lower right. The
    // identity matrix then returns, so widths are in pixels and lines stay equally thick however
    // the shape is scaled.
    cairo_translate(pen_, 1.4 * unit_, 1.8 * unit_);
    cairo_new_path(pen_);
    cairo_append_path(pen_, path);
    cairo_identity_matrix(pen_);
    cairo_set_operator(pen_, CAIRO_OPERATOR_ATOP);
    source(pen_, plum, 0.36f);
    cairo_set_line_width(pen_, 3.4f * unit_);
    cairo_stroke(pen_);
    // The shadow's stroke used up the shifted path. The original is put back, and the strokes
    // below preserve it, because solid needs it after this method.
    cairo_new_path(pen_);
    cairo_append_path(pen_, path);
    cairo_path_destroy(path);
    source(pen_, plum, 1);
    cairo_set_operator(pen_, CAIRO_OPERATOR_OVER);
    // A stroke is centred on the path, so twice the width shows innerLine outside. The inner half
    // is covered when the part is filled. Where a part lies on another, only this thin line shows.
    cairo_set_line_width(pen_, 2 * innerLine * unit_);
    cairo_stroke_preserve(pen_);
    cairo_set_operator(pen_, CAIRO_OPERATOR_DEST_OVER);  // the thick outer line goes under everything
    cairo_set_line_width(pen_, 2 * outerLine * unit_);
    cairo_stroke_preserve(pen_);
    cairo_restore(pen_);
}

void Painter::solid(const Paint& paint, Relief relief, Onto onto) {
    // A filled path stays within its extents, so no margin is needed.
    const Box box = prepareMask(0);
    cairo_fill(stencil_);
    const Pixels target = pixelsOf(layer_);
    sculptor_.solid(pixelsOf(mask_), target, box, paint, relief, unit_, seed_, onto);
    cairo_surface_mark_dirty(layer_);
}

void Painter::part(const Path& path, const Paint& paint, Relief relief) {
    trace(pen_, path);
    // The outline must come first: the filling then covers the half of the lines that lies inside.
    outline();
    solid(paint, relief, Onto::anything);
}

void Painter::inlay(const Path& path, const Paint& paint, Relief relief) {
    trace(pen_, path);
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    // Both the line and the filling keep to painted places, so an inlay never widens the
    // silhouette and needs no thick outer line.
    cairo_set_operator(pen_, CAIRO_OPERATOR_ATOP);
    source(pen_, plum, 0.8f);
    cairo_set_line_width(pen_, 1.3 * unit_);
    cairo_stroke_preserve(pen_);
    cairo_restore(pen_);
    solid(paint, relief, Onto::paintedPlaces);
}

void Painter::line(const Path& path, float width, const Paint& paint, float tone, float alpha) {
    trace(pen_, path);
    cairo_save(pen_);
    // Keeps the line within what is already painted. Its width follows the current scale, unlike
    // that of outlines.
    cairo_set_operator(pen_, CAIRO_OPERATOR_ATOP);
    source(pen_, paint.at(tone), alpha);
    cairo_set_line_width(pen_, width);
    cairo_stroke(pen_);
    cairo_restore(pen_);
}

void Painter::shade(const Path& path, const Paint& paint, float tone, float alpha) {
    trace(pen_, path);
    cairo_save(pen_);
    cairo_set_operator(pen_, CAIRO_OPERATOR_ATOP);
    source(pen_, paint.at(tone), alpha);
    cairo_fill(pen_);
    cairo_restore(pen_);
}

void Painter::shadeOpen(const Path& path, const Paint& paint, float tone) {
    trace(pen_, path);
    // Uses the pen's usual operator, so unlike shade it also paints empty places.
    source(pen_, paint.at(tone), 1);
    cairo_fill(pen_);
}

void Painter::wire(const Path& path, float width, const Paint& paint, Relief relief) {
    trace(pen_, path);
    cairo_save(pen_);
    // Same order as in outline: the thin border goes over older parts, the thick one beneath
    // everything. Both are wider than the wire and keep the path for the mask.
    for (auto [extra, how] :
         {std::pair{2 * innerLine, CAIRO_OPERATOR_OVER}, std::pair{2 * outerLine, CAIRO_OPERATOR_DEST_OVER}}) {
        source(pen_, plum, 1);
        cairo_set_operator(pen_, how);
        cairo_set_line_width(pen_, width + extra);
        cairo_stroke_preserve(pen_);
    }
    const Box box = prepareMask(width);
    cairo_set_line_width(stencil_, width * lineScale());
    cairo_stroke(stencil_);
    cairo_restore(pen_);
    const Pixels target = pixelsOf(layer_);
    sculptor_.solid(pixelsOf(mask_), target, box, paint, relief, unit_, seed_, Onto::anything);
    cairo_surface_mark_dirty(layer_);
}

void Painter::light(const Path& path, const Paint& paint, float core, float bloom, float width) {
    trace(pen_, path);
    const Box box = prepareMask(bloom * 2 + width);
    cairo_set_line_width(stencil_, width * lineScale());
    // A width of 0 means a filled area, any greater one a line along the path. The margin above
    // leaves room for the bloom around it.
    if (width > 0) cairo_stroke(stencil_);
    else cairo_fill(stencil_);
    const Pixels target = pixelsOf(layer_);
    sculptor_.light(pixelsOf(mask_), target, box, paint, core, bloom, unit_);
    cairo_surface_mark_dirty(layer_);
}

void Painter::bead(float x, float y, float r, const Paint& paint) {
    part({"O % % % %", x, y, r, r}, paint, dome(r));
    shine(x - r * 0.35f, y - r * 0.4f, r * 0.4f, r * 0.3f);
}

void Painter::tassel(float x, float y, float length, const Paint& paint) {
    push();
    move(x, y);
    // The lower edge is jagged: for length 20 its points lie at 20, 18, 21, 18 and 20.
    part({"M -2 0 S -4 % -5.5 % L -3 % 0 % 3 % 5.5 % S 4 % 2 0 Z", length * 0.5f, length, length - 2, length + 1,
          length - 2, length, length * 0.5f},
         paint, dome(5));
    line({"M -1 5 L -2 % M 1.4 5 L 2.2 %", length - 3, length - 3}, 0.8f, paint, 0.1f, 0.7f);
    // Drawn last, to cover the upper end. It takes the trim colour, so colors must have been
    // called before.
    bead(0, 0, 3, b);
    pop();
}

void Painter::glow(float x, float y, float r, const Paint& paint, float strength) {
    cairo_matrix_t matrix;
    cairo_get_matrix(pen_, &matrix);
    // The glow takes the pen's place and scale, though it's painted on the surface behind.
    cairo_set_matrix(back_, &matrix);
    cairo_pattern_t* fade = cairo_pattern_create_radial(x, y, 0, x, y, r);
    for (int i = 0; i <= 6; ++i) {
        // Fades as (1 - t) to the power 1.5: about 0.35 is left at half the radius and nothing at
        // the edge. Beyond it the last stop continues, so painting the whole surface adds nothing
        // there.
        const float t = float(i) / 6, left = (1 - t) * std::sqrt(1 - t);
        const Shade k = paint.at(0.75f - 0.3f * t);
        cairo_pattern_add_color_stop_rgba(fade, t, k.r, k.g, k.b, left * strength);
    }
    cairo_set_source(back_, fade);
    cairo_paint(back_);
    cairo_pattern_destroy(fade);
}

void Painter::wash(float x, float y, float rx, float ry, Shade k, float alpha, float core) {
    push();
    move(x, y);
    // Turns the unit circle below into an ellipse, so core is a fraction of its radii. Neither
    // radius may be 0, as cairo refuses such a scale.
    scale(rx, ry);
    cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, core, 0, 0, 1);
    cairo_pattern_add_color_stop_rgba(fade, 0, k.r, k.g, k.b, alpha);
    cairo_pattern_add_color_stop_rgba(fade, 0.5, k.r, k.g, k.b, alpha * 0.4);
    cairo_pattern_add_color_stop_rgba(fade, 1, k.r, k.g, k.b, 0);
    cairo_set_operator(pen_, CAIRO_OPERATOR_ATOP);
    cairo_set_source(pen_, fade);
    cairo_new_path(pen_);
    cairo_arc(pen_, 0, 0, 1, 0, 2 * std::numbers::pi);
    cairo_fill(pen_);
    cairo_pattern_destroy(fade);
    pop();
}

void Painter::spark(float x, float y, float r) {
    push();
    move(x, y);
    cairo_pattern_t* fade = cairo_pattern_create_radial(0, 0, 0, 0, 0, r * 0.8);
    cairo_pattern_add_color_stop_rgba(fade, 0, 1, 0.97, 0.8, 0.8);
    cairo_pattern_add_color_stop_rgba(fade, 1, 1, 0.9, 0.6, 0);
    cairo_set_source(pen_, fade);
    cairo_new_path(pen_);
    cairo_arc(pen_, 0, 0, r, 0, 2 * std::numbers::pi);
    cairo_fill(pen_);
    cairo_pattern_destroy(fade);
    // A star with four points, slightly narrower than high. Its curves all bend towards the
    // centre, which makes the sides hollow.
    trace(pen_, {"M 0 % Q 0 0 % 0 Q 0 0 0 % Q 0 0 % 0 Q 0 0 0 % Z", -r, r * 0.8f, r, -r * 0.8f, -r});
    cairo_set_source_rgba(pen_, 1, 1, 0.94, 1);
    cairo_fill(pen_);
    pop();
}

Box Painter::painted() {
    const Pixels all = pixelsOf(layer_);
    Box box{pixels_, pixels_, 0, 0};
    int count = 0;
    for (int y = 0; y < pixels_; ++y)
        for (int x = 0; x < pixels_; ++x)
            if (all.data[y * all.stride + 4 * x + 3] > 127) {
                ++count;
                box = {std::min(box.x0, x), std::min(box.y0, y), std::max(box.x1, x + 1), std::max(box.y1, y + 1)};
            }
    // In square units: 4000 pixels at 2 pixels per unit give 1000. At least one pixel is counted,
    // so callers can divide by the result. An empty picture yields the whole area as its box.
    covered_ = float(std::max(count, 1)) / unit_ / unit_;
    return box.x1 > box.x0 ? box : Box{0, 0, pixels_, pixels_};
}

cairo_surface_t* Painter::finished() {
    // Call once, after all drawing: a second call would lay the glow beneath again and strengthen
    // it. The operator is set before the save, so it has to be put back by hand. The surface still
    // belongs to the painter and ends with it.
    cairo_set_operator(pen_, CAIRO_OPERATOR_DEST_OVER);
    cairo_save(pen_);
    cairo_identity_matrix(pen_);
    cairo_set_source_surface(pen_, behind_, 0, 0);
    cairo_paint(pen_);
    cairo_restore(pen_);
    cairo_set_operator(pen_, CAIRO_OPERATOR_OVER);
    return layer_;
}

}

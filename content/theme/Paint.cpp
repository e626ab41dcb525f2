/*
 * Turns outlines into painted pixels through Cairo. A Shape only adds a path to a context, so
 * builders such as brushCurve() and together() can nest, and nothing shows until a paint function
 * sets a colour or gradient, clears the old path, runs the Shape and fills or strokes it. Shadow
 * and glow are drawn on a second Canvas, blurred there and laid on the first. Code that touches
 * the pixels directly has to flush the surface first and, if it writes, mark it dirty afterwards.
 */
#include "content/theme/Paint.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

namespace content::theme {

Canvas::Canvas(double width, double height, double scale) : width_(width), height_(height), scale_(scale) {
    surface_ =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, int(std::ceil(width * scale)), int(std::ceil(height * scale)));
    // Lets callers draw in units, whatever the number of pixels behind them.
    cairo_surface_set_device_scale(surface_, scale, scale);
    context_ = cairo_create(surface_);
}
Canvas::Canvas(Canvas&& o) noexcept
    : width_(o.width_), height_(o.height_), scale_(o.scale_), surface_(std::exchange(o.surface_, nullptr)),
      context_(std::exchange(o.context_, nullptr)) {}
// Swapping leaves the old surface and context to `o`, whose destructor releases them.
Canvas& Canvas::operator=(Canvas&& o) noexcept {
    std::swap(width_, o.width_), std::swap(height_, o.height_), std::swap(scale_, o.scale_);
    std::swap(surface_, o.surface_), std::swap(context_, o.context_);
    return *this;
}
Canvas::~Canvas() {
    if (context_) cairo_destroy(context_);
    if (surface_) cairo_surface_destroy(surface_);
}
Image Canvas::image() const {
    cairo_surface_flush(surface_);
    Image image(cairo_image_surface_get_width(surface_), cairo_image_surface_get_height(surface_));
    const std::uint8_t* data = cairo_image_surface_get_data(surface_);
    const std::size_t stride = std::size_t(cairo_image_surface_get_stride(surface_));
    // Cairo may pad its rows, so the stride can exceed width * 4 and one big copy would shear the
    // picture.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(image.row(y), data + std::size_t(y) * stride, std::size_t(image.width) * 4);
    return image;
}

// Three box blurs in each direction look almost like a Gaussian blur, and cost the same at any radius.
void Canvas::blur(double radius, bool edgesGoOn) {
    // Radius 4 at scale 2 gives reach 4, a window of 2 * 4 + 1 = 9 pixels.
    const int reach = int(std::lround(radius * scale_ / 2));
    if (reach < 1) return;
    cairo_surface_flush(surface_);
    std::uint8_t* data = cairo_image_surface_get_data(surface_);
    const int w = cairo_image_surface_get_width(surface_), h = cairo_image_surface_get_height(surface_);
    const int stride = cairo_image_surface_get_stride(surface_);
    std::vector<std::uint8_t> line(std::size_t(std::max(w, h)));
    auto pass = [&](std::uint8_t* start, int count, int step) {
        int sum = 0;
        // The pass writes over its own input, so it reads from this copy.
        for (int i = 0; i < count; ++i) line[std::size_t(i)] = start[i * step];
        auto at = [&](int i) {
            if (edgesGoOn) i = std::clamp(i, 0, count - 1);
            return i < 0 || i >= count ? 0 : int(line[std::size_t(i)]);
        };
        for (int i = -reach; i <= reach; ++i) sum += at(i);
        for (int i = 0; i < count; ++i) {
            // Adding reach, half the window, rounds to nearest: with reach 1, a sum of 5 gives (5
            // + 1) / 3 = 2. The next line takes in the pixel ahead and drops the one behind,
            // instead of adding up the window again.
            start[i * step] = std::uint8_t((sum + reach) / (2 * reach + 1));
            sum += at(i + reach + 1) - at(i - reach);
        }
    };
    for (int round = 0; round < 3; ++round)
        for (int channel = 0; channel < 4; ++channel) {
            // Step 4 walks along a row, the stride down a column. Alpha is blurred like the
            // colours, which keeps them premultiplied.
            for (int y = 0; y < h; ++y) pass(data + y * stride + channel, w, 4);
            for (int x = 0; x < w; ++x) pass(data + x * 4 + channel, h, stride);
        }
    cairo_surface_mark_dirty(surface_);
}

Shape roundRect(double x, double y, double w, double h, double r) {
    // A box of 10 x 40 with r 8 gets r 5. With r 0 the arcs shrink to points and leave a plain
    // rectangle.
    r = std::max(0.0, std::min({r, w / 2, h / 2}));
    return [=](cairo_t* c) {
        cairo_new_sub_path(c);
        cairo_arc(c, x + w - r, y + r, r, -pi / 2, 0);
        cairo_arc(c, x + w - r, y + h - r, r, 0, pi / 2);
        cairo_arc(c, x + r, y + h - r, r, pi / 2, pi);
        cairo_arc(c, x + r, y + r, r, pi, pi * 1.5);
        cairo_close_path(c);
    };
}
Shape notchedRect(double x, double y, double w, double h, double n) {
    return [=](cairo_t* c) {
        cairo_new_sub_path(c);
        // The arcs are centred on the corners and run backwards, which bends them into the
        // rectangle. `n` isn't limited here: beyond half the shorter side the arcs would cross.
        cairo_arc_negative(c, x + w, y, n, pi, pi / 2);
        cairo_arc_negative(c, x + w, y + h, n, -pi / 2, -pi);
        cairo_arc_negative(c, x, y + h, n, 0, -pi / 2);
        cairo_arc_negative(c, x, y, n, pi / 2, 0);
        cairo_close_path(c);
    };
}
Shape circle(double x, double y, double radius) {
    return [=](cairo_t* c) {
        cairo_new_sub_path(c);
        cairo_arc(c, x, y, radius, 0, 2 * pi);
        cairo_close_path(c);
    };
}
Shape polygon(std::vector<Point> points) {
    return [points = std::move(points)](cairo_t* c) {
        cairo_new_sub_path(c);
        for (const Point& p : points) cairo_line_to(c, p.x, p.y);
        cairo_close_path(c);
    };
}
Shape together(std::vector<Shape> shapes) {
    // The shapes become a single path, so a translucent colour covers overlaps only once.
    return [shapes = std::move(shapes)](cairo_t* c) {
        for (const Shape& shape : shapes) shape(c);
    };
}

Shape placed(Shape shape, double x, double y, double scaleX, double scaleY) {
    return [=, shape = std::move(shape)](cairo_t* c) {
        // Restoring brings back the transform but keeps the path, whose points are already
        // converted. Pens and gradients are therefore not scaled with it.
        cairo_save(c);
        cairo_translate(c, x, y);
        cairo_scale(c, scaleX, scaleY);
        shape(c);
        cairo_restore(c);
    };
}

namespace {
// Turns a line with a changing width into an outline.
Shape ribbon(const std::vector<Point>& line, double from, double to) {
    std::vector<Point> outline, back;
    // The line needs at least two points, because `last` is also a divisor below.
    const std::size_t last = line.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const Point a = line[i ? i - 1 : 0], b = line[std::min(i + 1, last)];
        const double length = std::max(1e-6, std::hypot(b.x - a.x, b.y - a.y));
        // The width follows the index, not the length: from 10 to 4, the middle point gets 7, so
        // half is 3.5.
        const double half = (from + (to - from) * double(i) / double(last)) / 2;
        // The outline has the same direction as the circles, or there would be holes where they overlap.
        const double nx = (b.y - a.y) / length * half, ny = -(b.x - a.x) / length * half;
        outline.push_back({line[i].x + nx, line[i].y + ny});
        back.push_back({line[i].x - nx, line[i].y - ny});
    }
    outline.insert(outline.end(), back.rbegin(), back.rend());
    Shape body = polygon(outline), head = circle(line[0].x, line[0].y, from / 2),
          tail = circle(line[last].x, line[last].y, to / 2);
    return together({body, head, tail});
}
}

Shape brushCurve(std::vector<Point> p, double from, double to) {
    std::vector<Point> line;
    // Past either end the outermost point counts again, so the curve needs no extra points there.
    auto at = [&](int i) { return p[std::size_t(std::clamp(i, 0, int(p.size()) - 1))]; };
    // A Catmull-Rom spline: t 0 gives b and t 1 gives c, so the curve passes through the given
    // points, while a and d only bend it.
    auto smooth = [](double a, double b, double c, double d, double t) {
        return 0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    };
    for (int i = 0; i + 1 < int(p.size()); ++i)
        for (int step = 0; step < 12; ++step) {
            // t stops at 11/12, since the next segment begins with the shared point. Three points
            // become 2 * 12 + 1 = 25.
            const double t = step / 12.0;
            line.push_back({smooth(at(i - 1).x, at(i).x, at(i + 1).x, at(i + 2).x, t),
                            smooth(at(i - 1).y, at(i).y, at(i + 1).y, at(i + 2).y, t)});
        }
    line.push_back(p.back());
    return ribbon(line, from, to);
}
Shape curl(double x, double y, double radius, double start, double turns, double from, double to) {
    std::vector<Point> line;
    for (int i = 0; i <= 40; ++i) {
        // The radius shrinks evenly to 18 % of its start, from 10 to 1.8.
        const double t = i / 40.0, r = radius * (1 - 0.82 * t), angle = start + turns * 2 * pi * t;
        line.push_back({x + r * std::cos(angle), y + r * std::sin(angle)});
    }
    return ribbon(line, from, to);
}

namespace {
void source(cairo_t* c, Color color) { cairo_set_source_rgba(c, color.r, color.g, color.b, color.a); }
void useStops(cairo_t* c, cairo_pattern_t* pattern, const std::vector<Stop>& stops) {
    for (const Stop& s : stops)
        cairo_pattern_add_color_stop_rgba(pattern, s.at, s.color.r, s.color.g, s.color.b, s.color.a);
    cairo_set_source(c, pattern);
    // The context holds its own reference, so this one is given up; callers must not use the
    // pattern afterwards.
    cairo_pattern_destroy(pattern);
}
void useGold(cairo_t* c, double x, double y, double w, double h, double alpha) {
    // Bright at the upper left, dark near the lower right, and a little brighter again at the end.
    useStops(c, cairo_pattern_create_linear(x, y, x + w * 0.5, y + h),
             {{0, colors::goldWhite.alpha(alpha)},
              {0.22, colors::goldLit.alpha(alpha)},
              {0.55, colors::gold.alpha(alpha)},
              {0.84, colors::goldDeep.alpha(alpha)},
              {1, colors::gold.alpha(alpha)}});
}
void layPath(cairo_t* c, const Shape& shape) {
    cairo_new_path(c);
    shape(c);
}
}

void fill(cairo_t* c, const Shape& shape, Color color) {
    source(c, color);
    layPath(c, shape);
    cairo_fill(c);
}
void fillDown(cairo_t* c, const Shape& shape, double top, double bottom, const std::vector<Stop>& stops) {
    useStops(c, cairo_pattern_create_linear(0, top, 0, bottom), stops);
    layPath(c, shape);
    cairo_fill(c);
}
void fillRadial(cairo_t* c, const Shape& shape, Point p, double radius, const std::vector<Stop>& stops) {
    useStops(c, cairo_pattern_create_radial(p.x, p.y, 0, p.x, p.y, radius), stops);
    layPath(c, shape);
    cairo_fill(c);
}
void stroke(cairo_t* c, const Shape& shape, double width, Color color) {
    source(c, color);
    cairo_set_line_width(c, width);
    cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
    layPath(c, shape);
    cairo_stroke(c);
}
void strokeGold(cairo_t* c, const Shape& shape, double width, double x, double y, double w, double h, double alpha) {
    useGold(c, x, y, w, h, alpha);
    cairo_set_line_width(c, width);
    cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
    layPath(c, shape);
    cairo_stroke(c);
}
void fillGold(cairo_t* c, const Shape& shape, double x, double y, double w, double h) {
    useGold(c, x, y, w, h, 1);
    layPath(c, shape);
    cairo_fill(c);
}
void emboss(cairo_t* c, const Shape& shape, double x, double y, double w, double h) {
    // Half of the stroke lies inside the shape, where the gold covers it, so 1.3 units stay
    // visible.
    stroke(c, shape, 2.6, colors::plum);
    fillGold(c, shape, x, y, w, h);
    cairo_save(c);  // the lit edge: a bright copy of the shape, without the part that a shifted copy covers
    layPath(c, shape);
    cairo_clip(c);
    // The group is a separate layer; without it, DEST_OUT would erase the gold too. Popping it
    // also undoes the shift and the operator.
    cairo_push_group(c);
    fill(c, shape, rgb(0xfff6dc, 0.75));
    cairo_translate(c, 0.7, 0.9);
    cairo_set_operator(c, CAIRO_OPERATOR_DEST_OUT);
    fill(c, shape, rgb(0xffffff));
    cairo_pop_group_to_source(c);
    cairo_paint(c);
    cairo_restore(c);
}

// Call it before painting the shape, since the shadow goes on top of what is there. dx and dy
// follow the context's transform; softness is in canvas units.
void dropShadow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color) {
    Canvas shade(c.width(), c.height(), c.scale());
    cairo_matrix_t place;
    cairo_get_matrix(c, &place);
    cairo_set_matrix(shade, &place);
    cairo_translate(shade, dx, dy);
    fill(shade, shape, color);
    shade.blur(softness);
    cairo_save(c);
    cairo_identity_matrix(c);
    cairo_set_source_surface(c, shade.surface(), 0, 0);
    cairo_paint(c);
    cairo_restore(c);
}
// Cuts the shape out of a full sheet of colour, blurs the sheet and shows only what seeps into the
// shape. Positive dx and dy move the hole to the lower right, so the glow gets stronger at the
// upper left.
void innerGlow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color) {
    const double margin = softness * 2;  // without it, the glow would fade at the canvas's edge
    Canvas shade(c.width() + margin * 2, c.height() + margin * 2, c.scale());
    source(shade, color);
    cairo_paint(shade);
    cairo_matrix_t place;
    cairo_get_matrix(c, &place);
    cairo_translate(shade, margin + dx, margin + dy);
    cairo_transform(shade, &place);
    cairo_set_operator(shade, CAIRO_OPERATOR_DEST_OUT);
    fill(shade, shape, rgb(0xffffff));
    shade.blur(softness);
    cairo_save(c);
    layPath(c, shape);
    cairo_clip(c);
    cairo_identity_matrix(c);
    cairo_set_source_surface(c, shade.surface(), -margin, -margin);
    cairo_paint(c);
    cairo_restore(c);
}
void speckle(Canvas& c, double strength) {
    cairo_surface_flush(c.surface());
    std::uint8_t* data = cairo_image_surface_get_data(c.surface());
    const int w = cairo_image_surface_get_width(c.surface()), h = cairo_image_surface_get_height(c.surface());
    const int stride = cairo_image_surface_get_stride(c.surface());
    const double light[4] = {0.7, 0.87, 1, 1}, dark[4] = {0.05, 0.03, 0.06, 1};  // blue, green, red, alpha
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            std::uint32_t hash = std::uint32_t(y * w + x) * 2654435761u;  // neighbours must not resemble each other
            hash = (hash ^ hash >> 15) * 2246822519u;
            hash = (hash ^ hash >> 13) * 3266489917u;
            hash ^= hash >> 16;
            // Bits 8 to 23 set the amount and bit 0 the kind of dust. Nothing here is random: a
            // canvas of the same size gets the same grain.
            const double cover = double(hash >> 8 & 0xffff) / 65535 * strength;
            const double* dust = hash & 1 ? light : dark;
            std::uint8_t* p = data + y * stride + x * 4;
            // Opaque pixels stay opaque, as 255.5 is cut to 255, but empty ones would gain some
            // alpha.
            for (int i = 0; i < 4; ++i) p[i] = std::uint8_t(p[i] * (1 - cover) + dust[i] * cover * 255 + 0.5);
        }
    cairo_surface_mark_dirty(c.surface());
}

}

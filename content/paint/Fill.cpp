/*
 * Paints outlines by setting a source, laying the outline as a fresh path and letting cairo fill
 * or stroke it, which uses up the path. Source, line width and join stay set on the context
 * afterwards, so callers can't count on their old values. Shadow and glow are painted on a second
 * canvas, blurred there and laid over the first, while speckle changes the pixels directly.
 */
#include "content/paint/Fill.h"

namespace content {

namespace {
void source(cairo_t* c, Color color) { cairo_set_source_rgba(c, color.r, color.g, color.b, color.a); }
// Takes over the pattern: the context holds its own reference, so the caller's is dropped here.
void useStops(cairo_t* c, cairo_pattern_t* pattern, const std::vector<Stop>& stops) {
    for (const Stop& s : stops)
        cairo_pattern_add_color_stop_rgba(pattern, s.at, s.color.r, s.color.g, s.color.b, s.color.a);
    cairo_set_source(c, pattern);
    cairo_pattern_destroy(pattern);
}
void useGold(cairo_t* c, Area ornament, double alpha) {
    // The axis runs from the upper left corner to the middle of the lower edge; past its end,
    // cairo continues the last colour.
    const auto [x, y, w, h] = ornament;
    // Bright at the upper left, dark near the lower right, and a little brighter again at the end.
    useStops(c, cairo_pattern_create_linear(x, y, x + w * 0.5, y + h),
             {{0, colors::goldWhite.alpha(alpha)},
              {0.22, colors::goldLit.alpha(alpha)},
              {0.55, colors::gold.alpha(alpha)},
              {0.84, colors::goldDeep.alpha(alpha)},
              {1, colors::gold.alpha(alpha)}});
}
void layPath(cairo_t* c, const Shape& shape) {
    // Drops a path left on the context, which would otherwise be painted too.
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
void strokeGold(cairo_t* c, const Shape& shape, double width, Area ornament, double alpha) {
    useGold(c, ornament, alpha);
    cairo_set_line_width(c, width);
    cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
    layPath(c, shape);
    cairo_stroke(c);
}
void fillGold(cairo_t* c, const Shape& shape, Area ornament) {
    useGold(c, ornament, 1);
    layPath(c, shape);
    cairo_fill(c);
}
void emboss(cairo_t* c, const Shape& shape, Area ornament) {
    // The line is centred on the outline and the gold then covers its inner half, so 1.3 units of
    // plum remain outside.
    stroke(c, shape, 2.6, colors::plum);
    fillGold(c, shape, ornament);
    cairo_save(c);  // the lit edge: a bright copy of the shape, without the part that a shifted copy covers
    layPath(c, shape);
    cairo_clip(c);
    // Inside a group, DEST_OUT erases only the bright copy and not the gold below. Popping the
    // group also undoes the shift and the operator.
    cairo_push_group(c);
    fill(c, shape, rgb(0xfff6dc, 0.75));
    cairo_translate(c, 0.7, 0.9);
    cairo_set_operator(c, CAIRO_OPERATOR_DEST_OUT);
    fill(c, shape, rgb(0xffffff));
    cairo_pop_group_to_source(c);
    cairo_paint(c);
    cairo_restore(c);
}

// The shadow covers the shape's inside too, so it has to be painted before the shape itself.
void dropShadow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color) {
    Canvas shade(c.width(), c.height(), c.scale());
    cairo_matrix_t place;
    cairo_get_matrix(c, &place);
    cairo_set_matrix(shade, &place);
    // The shift comes after the copied transform, so it is scaled and turned along with the
    // drawing.
    cairo_translate(shade, dx, dy);
    fill(shade, shape, color);
    shade.blur(softness);
    cairo_save(c);
    // The shade's pixels already contain the transform; applying it again would misplace them.
    cairo_identity_matrix(c);
    cairo_set_source_surface(c, shade.surface(), 0, 0);
    cairo_paint(c);
    cairo_restore(c);
}
void innerGlow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color) {
    const double margin = softness * 2;  // without it, the glow would fade at the canvas's edge
    // At softness 8 and scale 1, three blurs with a reach of 4 spread 12 pixels, less than the
    // margin of 16.
    Canvas shade(c.width() + margin * 2, c.height() + margin * 2, c.scale());
    // Colour goes everywhere, then the shape is cut out as a hole, and the blur lets the colour
    // around it leak in over the edge.
    source(shade, color);
    cairo_paint(shade);
    cairo_matrix_t place;
    cairo_get_matrix(c, &place);
    // Unlike in dropShadow, the shift comes before the transform, so it is in canvas units and
    // doesn't scale with the drawing.
    cairo_translate(shade, margin + dx, margin + dy);
    cairo_transform(shade, &place);
    cairo_set_operator(shade, CAIRO_OPERATOR_DEST_OUT);
    fill(shade, shape, rgb(0xffffff));
    shade.blur(softness);
    cairo_save(c);
    // The clip must be laid while c still has its own transform; the identity matrix is for the
    // pasting alone.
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
            const double cover = double(hash >> 8 & 0xffff) / 65535 * strength;
            // The lowest bit picks light or dark, bits 8 to 23 the cover. Both depend on the
            // pixel's position alone, so a canvas of the same width gets the same dust again.
            const double* dust = hash & 1 ? light : dark;
            std::uint8_t* p = data + y * stride + x * 4;
            // With a strength from 0 to 1, the mix stays within a byte. At a cover of 0.1, a blue
            // of 100 under light dust becomes 90 + 17.85 + 0.5, cut to 108.
            for (int i = 0; i < 4; ++i) p[i] = std::uint8_t(p[i] * (1 - cover) + dust[i] * cover * 255 + 0.5);
        }
    cairo_surface_mark_dirty(c.surface());
}

}

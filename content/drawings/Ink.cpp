// Drawings have outlines and colours only. This adds lines, shade, and light from the upper left.
#include "content/drawings/Drawing.h"
#include "content/paint/Fill.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

namespace content::drawings {

namespace {

constexpr double lineWidth = 1.3;
constexpr float margin = 4;
constexpr Color usualShade = rgb(0xbfb0d2);

Rect boundsOf(const Outline& outline) {
    auto [left, right] = std::ranges::minmax(outline, {}, &Vec2::x);
    auto [top, bottom] = std::ranges::minmax(outline, {}, &Vec2::y);
    return {left.x, top.y, right.x - left.x, bottom.y - top.y};
}

Shape shapeOf(const Outline& outline, double dx = 0, double dy = 0) {
    std::vector<Point> points;
    for (Vec2 point : outline) points.push_back({point.x + dx, point.y + dy});
    return polygon(std::move(points));
}

// The average width of a long shape, such as an arm. Wide shapes get a deeper shade.
double thicknessOf(const Outline& outline) {
    double area = 0, length = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 from = outline[i], to = outline[(i + 1) % outline.size()];
        area += from.x * to.y - to.x * from.y;
        length += std::hypot(to.x - from.x, to.y - from.y);
    }
    return std::abs(area) / std::max(length, 1.0);
}

void lay(cairo_t* c, const Stroke& stroke) {
    const Rect box = boundsOf(stroke.outline);
    fillDown(c, shapeOf(stroke.outline), box.y, box.maxY(), {{0, stroke.paint.top}, {1, stroke.paint.bottom}});
}

void layGlow(cairo_t* c, const Stroke& stroke) {
    const Rect box = boundsOf(stroke.outline);
    const Color core = stroke.paint.top;
    cairo_save(c);
    cairo_translate(c, box.centre().x, box.centre().y);
    cairo_scale(c, box.width / 2, box.height / 2);
    fillRadial(c, circle(0, 0, 1), {0, 0}, 1, {{0, core}, {0.45, core.alpha(core.a * 0.6)}, {1, core.alpha(0)}});
    cairo_restore(c);
}

// Paints the shape's edge on one side: the lit one if `shift` is positive, otherwise the shaded one.
void layEdge(cairo_t* c, const Outline& outline, double shift, Color color, cairo_operator_t how) {
    cairo_save(c);
    cairo_set_operator(c, how);
    cairo_set_fill_rule(c, CAIRO_FILL_RULE_EVEN_ODD);
    fill(c, together({shapeOf(outline), shapeOf(outline, shift, shift * 0.55)}), color);
    cairo_restore(c);
}

// Until cairo_restore(), painting is clipped to the stroke.
void layAndClip(cairo_t* c, const Stroke& stroke, std::span<const Stroke> marks) {
    lay(c, stroke);
    cairo_save(c);
    cairo_new_path(c);
    shapeOf(stroke.outline)(c);
    cairo_clip(c);
    for (const Stroke& mark : marks) lay(c, mark);
}

void layShape(cairo_t* c, const Stroke& stroke, std::span<const Stroke> marks) {
    const double depth = std::min(thicknessOf(stroke.outline) * 0.5, 13.0);
    const Color shade = stroke.paint.shade.value_or(usualShade);
    const Color middle = mix(stroke.paint.top, stroke.paint.bottom, 0.6);
    cairo_save(c);
    cairo_set_operator(c, CAIRO_OPERATOR_ATOP);  // the shadow falls only on what is painted already
    const double reach = std::min(depth + 1, 4.0);
    fill(c, shapeOf(stroke.outline, reach * 0.5, reach), rgb(0x4a2448, 0.2 * middle.a));
    cairo_restore(c);

    layAndClip(c, stroke, marks);
    layEdge(c, stroke.outline, -depth, shade.alpha(0.6 * middle.a), CAIRO_OPERATOR_MULTIPLY);
    layEdge(c, stroke.outline, -depth * 0.45, shade.alpha(0.3 * middle.a), CAIRO_OPERATOR_MULTIPLY);
    layEdge(c, stroke.outline, std::min(depth * 0.6, 3.2), rgb(0xfff0d2, 0.3), CAIRO_OPERATOR_OVER);
    cairo_restore(c);
    const Color ink{middle.r * shade.r * 0.62, middle.g * shade.g * 0.5, middle.b * shade.b * 0.55, 1};
    cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
    content::stroke(c, shapeOf(stroke.outline), lineWidth, mix(ink, colors::plum, 0.3).alpha(middle.a));
}

void layPiece(cairo_t* c, const Piece& piece) {
    const auto end = piece.strokes.end();
    for (auto stroke = piece.strokes.begin(); stroke != end;) {
        const auto next = std::find_if(stroke + 1, end, [](const Stroke& one) { return one.kind != Stroke::on; });
        const std::span<const Stroke> marks(stroke + 1, next);
        if (stroke->kind == Stroke::shape) {
            layShape(c, *stroke, marks);
        } else if (stroke->kind == Stroke::glow) {
            layGlow(c, *stroke);
        } else {
            layAndClip(c, *stroke, marks);
            cairo_restore(c);
        }
        stroke = next;
    }
}

}

Rect boundsOf(const Piece& piece) {
    Outline all;
    for (const Stroke& stroke : piece.strokes) {
        if (stroke.kind != Stroke::on) all.insert(all.end(), stroke.outline.begin(), stroke.outline.end());
    }
    const Rect box = all.empty() ? Rect{} : boundsOf(all);
    return {box.x - margin, box.y - margin, box.width + 2 * margin, box.height + 2 * margin};
}

Image paintPiece(const Piece& piece, float scale) {
    const Rect box = boundsOf(piece);
    Canvas canvas(box.width, box.height, scale);
    cairo_translate(canvas, -box.x, -box.y);
    layPiece(canvas, piece);
    return canvas.image();
}

double swingOf(const Bone& bone, double seconds) {
    return std::cos(2 * std::numbers::pi * (seconds / swingSeconds - double(bone.lag)));
}

static cairo_matrix_t placeAt(const Drawing& drawing, int index, double seconds) {
    const Bone& bone = drawing.bones[std::size_t(index)];
    const double swing = swingOf(bone, seconds);
    cairo_matrix_t own, whole;
    cairo_matrix_init_translate(&own, bone.at.x, bone.at.y - bone.bob * swing);
    cairo_matrix_rotate(&own, bone.sway * swing * std::numbers::pi / 180);
    cairo_matrix_translate(&own, -bone.at.x, -bone.at.y);
    if (bone.parent < 0) return own;
    const cairo_matrix_t parent = placeAt(drawing, bone.parent, seconds);
    cairo_matrix_multiply(&whole, &own, &parent);
    return whole;
}

Image paintStill(const Drawing& drawing, const Still& still, float time) {
    Canvas canvas(still.part.width, still.part.height, still.scale);
    cairo_translate(canvas, -still.part.x, -still.part.y);
    if (still.round) {
        circle(still.part.centre().x, still.part.centre().y, still.part.width / 2)(canvas);
        cairo_clip(canvas);
    }
    for (const Piece& piece : drawing.pieces) {
        cairo_save(canvas);
        if (time >= 0) {
            const cairo_matrix_t place = placeAt(drawing, piece.bone, time);
            cairo_transform(canvas, &place);
        }
        cairo_push_group(canvas);  // as in the game, no piece throws a shadow on another
        layPiece(canvas, piece);
        cairo_pop_group_to_source(canvas);
        cairo_paint(canvas);
        cairo_restore(canvas);
    }
    return canvas.image();
}

}

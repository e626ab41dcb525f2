/*
 * Makes functions that add outlines to the current path of a cairo context, and leaves filling and
 * stroking to the caller. The basic shapes open a new sub-path, so no stray line joins them to
 * what was there; this is why together() can simply run one after another. brushCurve() and curl()
 * sample their course into points, which ribbon() turns into a polygon with a circle at both ends.
 */
#include "content/paint/Shapes.h"

#include "content/shared/Numbers.h"

#include <algorithm>
#include <cmath>

namespace content {

Shape roundRect(double x, double y, double w, double h, double r) {
    // Corners may not overlap: a box of 40 by 10 with r = 8 gets 5.
    r = std::max(0.0, std::min({r, w / 2, h / 2}));
    return [=](cairo_t* c) {
        cairo_new_sub_path(c);
        // Cairo links each arc to the end of the one before with a straight line, which makes the
        // sides.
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
        // The arcs are centred on the corners themselves and run through the inside of the box.
        // The notch is not limited here, so n should be at most half the shorter side.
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
    return [shapes = std::move(shapes)](cairo_t* c) {
        for (const Shape& shape : shapes) shape(c);
    };
}

// Moves before it scales, so x and y are in the caller's units: with x = 100 and scaleX = 2, the
// point 10 lands on 120. A scale of 0 is not allowed, as cairo cannot invert it.
Shape placed(Shape shape, double x, double y, double scaleX, double scaleY) {
    return [=, shape = std::move(shape)](cairo_t* c) {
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
    // At least two points are needed, because the width is found by dividing by `last`.
    const std::size_t last = line.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const Point a = line[i ? i - 1 : 0], b = line[std::min(i + 1, last)];
        // The direction comes from the neighbours on both sides; the minimum avoids a division by
        // zero if they coincide.
        const double length = std::max(1e-6, std::hypot(b.x - a.x, b.y - a.y));
        const double half = (from + (to - from) * double(i) / double(last)) / 2;
        // The outline has the same direction as the circles, or there would be holes where they overlap.
        const double nx = (b.y - a.y) / length * half, ny = -(b.x - a.x) / length * half;
        outline.push_back({line[i].x + nx, line[i].y + ny});
        back.push_back({line[i].x - nx, line[i].y - ny});
    }
    // Down one side and back along the other in reverse, which gives one closed loop.
    outline.insert(outline.end(), back.rbegin(), back.rend());
    Shape body = polygon(outline), head = circle(line[0].x, line[0].y, from / 2),
          tail = circle(line[last].x, line[last].y, to / 2);
    return together({body, head, tail});
}
}

Shape brushCurve(std::vector<Point> p, double from, double to) {
    std::vector<Point> line;
    // Beyond the ends, the first or last point is repeated.
    auto at = [&](int i) { return p[std::size_t(std::clamp(i, 0, int(p.size()) - 1))]; };
    for (int i = 0; i + 1 < int(p.size()); ++i)
        for (int step = 0; step < 12; ++step) {
            const double t = step / 12.0;
            line.push_back({curve(at(i - 1).x, at(i).x, at(i + 1).x, at(i + 2).x, t),
                            curve(at(i - 1).y, at(i).y, at(i + 1).y, at(i + 2).y, t)});
        }
    // t stays below 1, so joints are not doubled, but the very end must be added: 3 points give 2
    // * 12 + 1 = 25.
    line.push_back(p.back());
    return ribbon(line, from, to);
}
Shape curl(double x, double y, double radius, double start, double turns, double from, double to) {
    std::vector<Point> line;
    for (int i = 0; i <= 40; ++i) {
        // The radius shrinks to 18 percent on the way in, for example from 50 to 9.
        const double t = i / 40.0, r = radius * (1 - 0.82 * t), angle = start + turns * 2 * pi * t;
        line.push_back({x + r * std::cos(angle), y + r * std::sin(angle)});
    }
    return ribbon(line, from, to);
}

}

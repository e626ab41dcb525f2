#pragma once
// Outlines to fill or to stroke.

#include <cairo.h>

#include <functional>
#include <numbers>
#include <vector>

namespace content {

using std::numbers::pi;

struct Point {
    double x, y;
};
struct Area {
    double x, y, w, h;
};
using Shape = std::function<void(cairo_t*)>;  // adds a path, paints nothing

Shape roundRect(double x, double y, double w, double h, double radius);
Shape notchedRect(double x, double y, double w, double h, double notch);  // corners curve inwards, as on old plaques
Shape circle(double x, double y, double radius);
Shape polygon(std::vector<Point> points);
Shape together(std::vector<Shape> shapes);
// Changes the outline only: even if it is mirrored, the light on it comes from the upper left.
Shape placed(Shape shape, double x, double y, double scaleX = 1, double scaleY = 1);
// A brush stroke through the points. Its width changes evenly.
Shape brushCurve(std::vector<Point> points, double fromWidth, double toWidth);
// A curl that winds inwards from the start angle; negative turns wind the other way.
Shape curl(double x, double y, double radius, double startAngle, double turns, double fromWidth, double toWidth);

}

#pragma once
// Drawing functions for the recipes in Recipes.h.
// Everything is measured in interface units (1280 x 720 to a screen); a canvas may hold more pixels per unit.

#include "content/shared/Image.h"
#include "content/shared/Palette.h"

#include <cairo.h>

#include <cstdint>
#include <functional>
#include <numbers>
#include <string>
#include <vector>

namespace content::theme {

using std::numbers::pi;

// Painted pixels with their own drawing context.
class Canvas {
public:
    Canvas(double width, double height, double scale = 1);
    Canvas(Canvas&& other) noexcept;
    Canvas& operator=(Canvas&& other) noexcept;
    ~Canvas();

    operator cairo_t*() const { return context_; }
    cairo_surface_t* surface() const { return surface_; }
    double width() const { return width_; }
    double height() const { return height_; }
    double scale() const { return scale_; }
    // `edgesGoOn`: the colours at the edge continue outside; otherwise everything outside counts as empty
    void blur(double radius, bool edgesGoOn = false);
    Image image() const;

private:
    double width_, height_, scale_;
    cairo_surface_t* surface_;
    cairo_t* context_;
};

using Shape = std::function<void(cairo_t*)>;  // adds a path, paints nothing
struct Stop {
    double at;
    Color color;
};
struct Point {
    double x, y;
};

// Outlines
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

// Paint
void fill(cairo_t* c, const Shape& shape, Color color);
void fillDown(cairo_t* c, const Shape& shape, double top, double bottom, const std::vector<Stop>& stops);
void fillRadial(cairo_t* c, const Shape& shape, Point centre, double radius, const std::vector<Stop>& stops);
void stroke(cairo_t* c, const Shape& shape, double width, Color color);
// Gold with light from the upper left. `x` to `h` are the box of the whole ornament.
void strokeGold(cairo_t* c, const Shape& shape, double width, double x, double y, double w, double h, double alpha = 1);
void fillGold(cairo_t* c, const Shape& shape, double x, double y, double w, double h);
// Raised gold ornament: plum outline, gold body, a thin lit edge.
void emboss(cairo_t* c, const Shape& shape, double x, double y, double w, double h);
void dropShadow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color);
void innerGlow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color);
void speckle(Canvas& c, double strength);  // fine dust, light and dark; it also hides the steps of long gradients

// Lettering, in the interface's own font
enum class Align { left, centre, right };
struct TextStyle {
    double size = 20;
    Color color = colors::textLight;
    Align align = Align::left;
    double outlineWidth = 2.4;  // 0 for text on a light background
    Color outline = colors::plum.alpha(0.85);
    double heavier = 0;  // adds this much to each stroke of the pen, for headings
};
double textWidth(cairo_t* c, const std::string& text, double size);
// `middle`: the y of the visual centre of Chinese characters.
void text(cairo_t* c, double x, double middle, const std::string& text, const TextStyle& style);
Shape textShape(const std::string& text, double x, double middle, double size, Align align = Align::centre);

}

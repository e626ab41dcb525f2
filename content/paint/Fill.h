#pragma once
// Fills and strokes outlines: plain, with gradients, as gold, with shadows.

#include "content/paint/Canvas.h"
#include "content/paint/Shapes.h"
#include "content/shared/Palette.h"

namespace content {

struct Stop {
    double at;
    Color color;
};

void fill(cairo_t* c, const Shape& shape, Color color);
void fillDown(cairo_t* c, const Shape& shape, double top, double bottom, const std::vector<Stop>& stops);
void fillRadial(cairo_t* c, const Shape& shape, Point centre, double radius, const std::vector<Stop>& stops);
void stroke(cairo_t* c, const Shape& shape, double width, Color color);
// Gold with light from the upper left. `ornament` is the whole piece, of which the shape may be a part.
void strokeGold(cairo_t* c, const Shape& shape, double width, Area ornament, double alpha = 1);
void fillGold(cairo_t* c, const Shape& shape, Area ornament);
// Raised gold ornament: plum outline, gold body, a thin lit edge.
void emboss(cairo_t* c, const Shape& shape, Area ornament);
void dropShadow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color);
void innerGlow(Canvas& c, const Shape& shape, double dx, double dy, double softness, Color color);
void speckle(Canvas& c, double strength);  // fine dust, light and dark; it also hides the steps of long gradients

}

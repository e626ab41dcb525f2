#pragma once
// Sparkling light, for offers and celebrations.

#include "content/paint/Fill.h"

namespace content::theme {

void glint(cairo_t* c, double x, double y, double radius);

// Beams around a point, narrow and wide ones in turn.
struct Beams {
    int pairs;
    double turn, narrow, wide;  // angles in radians; a beam reaches this far to each side
    double length, fades;       // the beams end at `length`, and their light at `fades`
};
void sunbeams(cairo_t* c, Point from, const Beams& beams, const std::vector<Stop>& light);

}

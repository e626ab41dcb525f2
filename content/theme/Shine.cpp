/*
 * Paints light with radial gradients: a soft halo under a sharp star, and a ring of triangles that
 * share one gradient around their common tip.
 */
#include "content/theme/Shine.h"

#include <cmath>

namespace content::theme {

void glint(cairo_t* c, double x, double y, double r) {
    fillRadial(c, circle(x, y, r), {x, y}, r,
               {{0, rgb(0xfff6d0, 0.75)}, {0.4, rgb(0xffe08a, 0.25)}, {1, rgb(0xffe08a, 0)}});
    std::vector<Point> star;
    for (int i = 0; i < 8; ++i) {
        // Angle 0 points up. Odd corners are the notches between the rays; corners 0 and 4, up and
        // down, reach r, while 2 and 6 reach 0.7 r.
        const double a = i * pi / 4, d = i % 2 ? r * 0.12 : r * (i % 4 ? 0.7 : 1);
        star.push_back({x + std::sin(a) * d, y - std::cos(a) * d});
    }
    fill(c, polygon(star), rgb(0xfffdf0));
}

void sunbeams(cairo_t* c, Point from, const Beams& beams, const std::vector<Stop>& light) {
    const auto [x, y] = from;
    for (int i = 0; i < beams.pairs * 2; ++i) {
        // Beams lie pi / pairs apart, so 3 pairs give six beams, one every 60 degrees.
        const double a = i * pi / beams.pairs + beams.turn, half = i % 2 ? beams.narrow : beams.wide, r = beams.length;
        fillRadial(c,
                   polygon({{x, y},
                            {x + r * std::cos(a - half), y + r * std::sin(a - half)},
                            {x + r * std::cos(a + half), y + r * std::sin(a + half)}}),
                   from, beams.fades, light);
    }
}

}

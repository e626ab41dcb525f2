#pragma once
// Outlines written as short texts, in a space that reaches from -48 to 48 with its middle at 0 0.
//   M x y          start            L x y ...      straight lines
//   S x y ...      smooth curve through the points
//   Q cx cy x y    curve with one handle      C ... with two
//   A x y r a b    arc about x y from angle a to b in degrees, 0 is right, 90 is down
//   O x y rx ry    ellipse          B x0 y0 x1 y1 r  box with round corners
//   W              adds the mirror image (left and right swapped) and closes
//   Z              closes           %  stands for the next number given after the text
//   P n            closed polygon through the next n points given after the text
#include <algorithm>
#include <array>
#include <cairo.h>
#include <span>
#include <type_traits>

namespace content::icons {

struct Path {
    const char* text;
    std::array<float, 32> numbers{};

    template <class... Number>
    requires(std::is_arithmetic_v<Number> && ...)
    Path(const char* words, Number... given) : text(words), numbers{float(given)...} {}
    Path(const char* words, std::span<const float> given) : text(words) {
        std::copy(given.begin(), given.end(), numbers.begin());
    }
};

void trace(cairo_t* cairo, const Path& path);

}

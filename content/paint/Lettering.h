#pragma once
// Texts in the interface's own font.

#include "content/paint/Shapes.h"
#include "content/shared/Palette.h"

#include <string>

namespace content {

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
double fittingSize(cairo_t* c, const std::string& text, double width, double height);  // the largest that has room
// `middle`: the y of the visual centre of Chinese characters.
void text(cairo_t* c, double x, double middle, const std::string& text, const TextStyle& style);
Shape textShape(const std::string& text, double x, double middle, double size, Align align = Align::centre);

}

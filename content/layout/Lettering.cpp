/*
 * Measures and wraps texts with the engine's own line breaker and the font's metrics. Metrics are
 * fractions of the font size, so results scale with it.
 */
#include "content/layout/Lettering.h"

#include "platform/engine/LineBreaks.h"
#include "platform/engine/TrueType.h"

namespace content::layout {

Lettering::Lettering(const std::string& fontFile) : font_(std::make_unique<engine::TrueType>(fontFile)) {}
// Defined here because the header just declares TrueType, and unique_ptr needs the full type to
// delete it.
Lettering::~Lettering() = default;

double Lettering::width(const std::string& text, double size) const {
    std::vector<engine::TextLine> lines;
    engine::breakLines(lines, text, *font_, float(size), 0);
    float widest = 0;
    for (const engine::TextLine& line : lines) widest = std::max(widest, line.width);
    return widest;
}

std::vector<std::string> Lettering::wrap(const std::string& text, double size, double width) const {
    std::vector<engine::TextLine> lines;
    engine::breakLines(lines, text, *font_, float(size), float(width));
    std::vector<std::string> wrapped;
    // A line is a range of positions in the text, from begin up to but not including end.
    for (const engine::TextLine& line : lines) wrapped.push_back(text.substr(line.begin, line.end - line.begin));
    return wrapped;
}

double Lettering::lineHeight(double size) const { return (font_->ascent + font_->descent) * size; }
double Lettering::middle(double size) const { return (font_->descent + 0.36) * size; }

}

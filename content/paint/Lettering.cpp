/*
 * Draws, measures and outlines single lines of text with cairo, all in one font face that is
 * loaded on first use. textWidth(), text() and the outline from textShape() call select() before
 * anything else, because cairo measures and draws with whatever face, size and options the context
 * holds. Alignment and fitting both rely on the advance width, so they agree with each other.
 */
#include "content/paint/Lettering.h"

#include "content/shared/Font.h"
#include "platform/base/Errors.h"

#include <algorithm>
#include <cairo-ft.h>

namespace content {

namespace {

// All threads may share this face, because Cairo locks it while drawing.
cairo_font_face_t* face() {
    // The language runs this initialiser once, even if several threads arrive together. The
    // FT_Face must stay open as long as cairo's face uses it, so neither it nor the library is
    // released.
    static cairo_font_face_t* const shared = [] {
        FT_Library library = nullptr;
        FT_Face face = nullptr;
        if (FT_Init_FreeType(&library) || FT_New_Face(library, fontFile().c_str(), 0, &face))
            fail(fontFile() + ": cannot be read");
        return cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
    }();
    return shared;
}

void select(cairo_t* c, double size) {
    cairo_set_font_face(c, face());
    cairo_set_font_size(c, size);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_set_font_options(c, options);
    cairo_font_options_destroy(options);
}
// Needs select() first, as the width depends on the font in the context. With x = 100 and an
// advance of 50, centre starts at 75 and right at 50.
double startOf(cairo_t* c, double x, const std::string& text, Align align) {
    if (align == Align::left) return x;
    cairo_text_extents_t e;
    cairo_text_extents(c, text.c_str(), &e);
    return x - (align == Align::centre ? e.x_advance / 2 : e.x_advance);
}
constexpr double middleToBaseline = 0.36;  // of the font size
}

double textWidth(cairo_t* c, const std::string& text, double size) {
    select(c, size);
    cairo_text_extents_t e;
    cairo_text_extents(c, text.c_str(), &e);
    return e.x_advance;
}

double fittingSize(cairo_t* c, const std::string& text, double width, double height) {
    // Without hinting, width grows in proportion to size, so one measurement at 100 is enough: 250
    // wide there, in a box of 100 by 50, gives min(50, 40) = 40. The floor of 0.1 prevents a
    // division by zero for an empty text.
    return std::min(height, width / std::max(0.1, textWidth(c, text, 100)) * 100);
}

void text(cairo_t* c, double x, double middle, const std::string& text, const TextStyle& style) {
    select(c, style.size);
    const double left = startOf(c, x, text, style.align), base = middle + style.size * middleToBaseline;
    // The outline comes first, so that the letters painted later cover its inner half; of a width
    // of 2.4, about 1.2 stays visible around them.
    if (style.outlineWidth > 0) {
        cairo_new_path(c);
        cairo_move_to(c, left, base + 0.6);  // a little lower: light comes from above
        cairo_text_path(c, text.c_str());
        cairo_set_line_join(c, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(c, style.outlineWidth);
        cairo_set_source_rgba(c, style.outline.r, style.outline.g, style.outline.b, style.outline.a);
        cairo_stroke(c);
    }
    if (style.heavier > 0) {
        cairo_new_path(c);
        cairo_move_to(c, left, base);
        cairo_text_path(c, text.c_str());
        cairo_set_line_width(c, style.heavier);
        cairo_set_source_rgba(c, style.color.r, style.color.g, style.color.b, style.color.a);
        cairo_stroke(c);
    }
    cairo_set_source_rgba(c, style.color.r, style.color.g, style.color.b, style.color.a);
    cairo_move_to(c, left, base);
    cairo_show_text(c, text.c_str());
}

Shape textShape(const std::string& text, double x, double middle, double size, Align align) {
    return [=](cairo_t* c) {
        // Restoring brings back the caller's font, but the path stays, because cairo does not
        // count it as part of the saved state.
        cairo_save(c);
        select(c, size);
        cairo_move_to(c, startOf(c, x, text, align), middle + size * middleToBaseline);
        cairo_text_path(c, text.c_str());
        cairo_restore(c);
    };
}

}

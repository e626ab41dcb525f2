#include "content/layout/Lettering.h"

#include "platform/base/Errors.h"

#include <cairo-ft.h>
#include <cctype>
#include <ft2build.h>
#include FT_FREETYPE_H

namespace content::layout {

struct Lettering::Font {
    ~Font() { cairo_font_face_destroy(drawn), FT_Done_FreeType(library); }      // its faces go with it
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    cairo_font_face_t* drawn = nullptr;
};

Lettering::Lettering(const std::string& fontFile) : font(new Font) {
    require(FT_Init_FreeType(&font->library) == 0, "FreeType does not start");
    require(FT_New_Face(font->library, fontFile.c_str(), 0, &font->face) == 0, fontFile + ": cannot read this font");
    font->drawn = cairo_ft_font_face_create_for_ft_face(font->face, FT_LOAD_NO_HINTING);
    double unit = font->face->units_per_EM;
    ascent = font->face->ascender / unit, descent = -font->face->descender / unit;
}

Lettering::~Lettering() = default;

namespace {

std::size_t letterLength(char first) {
    auto byte = static_cast<unsigned char>(first);
    return byte < 0x80 ? 1 : byte < 0xe0 ? 2 : byte < 0xf0 ? 3 : 4;
}

char32_t takeLetter(std::string_view& text) {
    std::size_t length = std::min(letterLength(text[0]), text.size());
    char32_t letter = static_cast<unsigned char>(text[0]);
    if (length > 1) letter &= 0x7fu >> length;
    for (std::size_t i = 1; i < length; ++i) letter = letter << 6 | (static_cast<unsigned char>(text[i]) & 63u);
    text.remove_prefix(length);
    return letter;
}

bool visible(char letter) { return std::isgraph(static_cast<unsigned char>(letter)); }

}

double Lettering::advance(char32_t letter) const {
    auto [found, isNew] = advances.try_emplace(letter, 0);
    if (isNew && FT_Load_Char(font->face, letter, FT_LOAD_NO_SCALE) == 0) {
        found->second = double(font->face->glyph->metrics.horiAdvance) / font->face->units_per_EM;
    }
    return found->second;
}

void Lettering::use(cairo_t* to, double size) const {
    cairo_set_font_face(to, font->drawn);
    cairo_set_font_size(to, size);
}

double Lettering::width(std::string_view text, double size) const {
    double line = 0, widest = 0;
    while (!text.empty()) {
        char32_t letter = takeLetter(text);
        line = letter == '\n' ? 0 : line + advance(letter);
        widest = std::max(widest, line);
    }
    return widest * size;
}

// Chinese may break anywhere, words and numbers only between them, and no line begins with a closing mark.
std::vector<std::string> Lettering::wrap(std::string_view text, double size, double width) const {
    static constexpr std::string_view closing = "，。、；：！？）》”’";
    std::vector<std::string> lines(1);
    double used = 0;
    while (!text.empty()) {
        std::size_t end = std::min(letterLength(text[0]), text.size());
        if (visible(text[0])) while (end < text.size() && visible(text[end])) ++end;
        std::string_view piece = text.substr(0, end);
        text.remove_prefix(end);
        if (piece == "\n") {
            lines.emplace_back(), used = 0;
            continue;
        }
        double step = this->width(piece, size);
        if (used > 0 && used + step > width && closing.find(piece) == std::string_view::npos) lines.emplace_back(), used = 0;
        if (piece == " " && used == 0) continue;
        lines.back() += piece, used += step;
    }
    return lines;
}

}

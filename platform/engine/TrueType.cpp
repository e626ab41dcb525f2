/*
 * Reads glyph numbers, line heights, advances and kerning from a scalable font through FreeType,
 * with all lengths as fractions of the em. The constructor opens the face that the other methods
 * then query. Without a path there is no face: glyph() returns the code itself, and widths are
 * estimated.
 */
#include "platform/engine/TrueType.h"

#include "platform/base/Errors.h"

#include <ft2build.h>
#include FT_ADVANCES_H
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

namespace engine {

// Marks that only change how their neighbours are shown, and control characters.
static bool isInvisible(char32_t code) {
    return code < 32 || code == 127 || code == 0xad || (code >= 0x200b && code < 0x2010) ||
           (code >= 0x2028 && code < 0x202f) || (code >= 0x2060 && code < 0x2070) ||
           (code >= 0xfe00 && code < 0xfe10) || code == 0xfeff;
}

TrueType::TrueType(const std::string& path) {
    ascent = 0.93f;
    descent = 0.25f;
    if (path.empty()) return;
    require(FT_Init_FreeType(&library_) == 0, "FreeType doesn't start");
    if (FT_New_Face(library_, path.c_str(), 0, &face_) != 0 || !FT_IS_SCALABLE(face_) || face_->units_per_EM == 0) {
        // An exception in a constructor skips the destructor, so the library must be freed before
        // fail().
        FT_Done_FreeType(library_);  // frees its faces, too
        fail(path + ": damaged, or no TrueType font");
    }
    float em = face_->units_per_EM;
    if (face_->ascender > face_->descender) {
        ascent = float(face_->ascender) / em;
        // FreeType gives a descender below the baseline as a negative number, so the sign is
        // turned: -500 of 2000 units becomes 0.25.
        descent = float(-face_->descender) / em;
    }
    kerned = FT_HAS_KERNING(face_);
}

TrueType::~TrueType() {
    if (library_) FT_Done_FreeType(library_);
}

unsigned TrueType::glyph(char32_t code) const {
    if (isInvisible(code)) code = ' ';
    return face_ ? FT_Get_Char_Index(face_, code) : code;
}

bool TrueType::has(char32_t code) const { return isInvisible(code) || (face_ && glyph(code) != 0); }

float TrueType::measure(char32_t code) {
    if (code == '\t') return 2;
    if (isInvisible(code)) return 0;
    FT_Fixed advance = 0;
    // Without an advance, a character takes half an em below 0x2e80, and a full em from there on,
    // where the wide East Asian scripts begin.
    if (!face_ || FT_Get_Advance(face_, glyph(code), FT_LOAD_NO_SCALE, &advance) != 0) return code < 0x2e80 ? 0.5f : 1;
    return std::clamp(float(advance) / float(face_->units_per_EM), 0.0f, 4.0f);
}

float TrueType::kerning(char32_t left, char32_t right) {
    FT_Vector more{};
    if (!kerned || left >= 0x2e80 || right >= 0x2e80) return 0;
    if (FT_Get_Kerning(face_, glyph(left), glyph(right), FT_KERNING_UNSCALED, &more) != 0) return 0;
    return float(more.x) / float(face_->units_per_EM);
}

}  // namespace engine

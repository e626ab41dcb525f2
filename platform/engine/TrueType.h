#pragma once
// A TrueType font: measures its characters, and draws them at any size with a thicker pen, an outline or blurred.

#include "platform/engine/Font.h"

#include <cstdint>
#include <string>

typedef struct FT_LibraryRec_* FT_Library;
typedef struct FT_FaceRec_* FT_Face;

namespace engine {

// All lengths are in pixels.
struct GlyphLook {
    float size = 0;
    float heavier = 0;  // added to each stroke of the pen
    float outline = 0;  // how much wider the filled letter is on each side
    float blur = 0;
    float shift = 0;  // to the right, for positions between two pixels
};

struct GlyphImage {
    int left = 0, top = 0;  // its upper left corner, relative to the pen; top counts upwards
    int width = 0, height = 0;
    std::vector<std::uint8_t> cover;  // rows from the top
};

class TrueType : public Font {
public:
    // Throws if the file is no font. Without a path, each character is drawn as an empty box.
    explicit TrueType(const std::string& path);
    ~TrueType() override;

    bool has(char32_t code) const override;
    float kerning(char32_t left, char32_t right) override;
    unsigned glyph(char32_t code) const;                      // its number in the font
    GlyphImage draw(unsigned glyph, const GlyphLook&) const;  // empty for a blank, or where the font is damaged

private:
    float measure(char32_t code) override;

    FT_Library library_ = nullptr;
    FT_Face face_ = nullptr;
};

}  // namespace engine

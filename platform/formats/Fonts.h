#pragma once
// ui/fonts/<name>.font: a bitmap font, for painted digits and the like. Its pictures are frames of the picture index.

#include "platform/base/Record.h"

#include <cstdint>
#include <string>
#include <vector>

struct GlyphRecord {
    std::uint32_t code = 0;
    std::string frame;
    float advance = 0;  // distance to the next character, in design units at the font's own size
    RECORD(code, frame, advance)
};

struct BitmapFontRecord {
    float lineHeight = 0;
    std::vector<GlyphRecord> glyphs;
    RECORD(lineHeight, glyphs)
};

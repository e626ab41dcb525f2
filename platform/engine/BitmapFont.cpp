/*
 * Looks up painted characters by their code and gives out their frames, widths and textures.
 */
#include "platform/engine/BitmapFont.h"

namespace engine {

BitmapFont::BitmapFont(const BitmapFontRecord& record, const Frames& frames) {
    ascent = record.lineHeight;
    fixedSize = true;
    for (const GlyphRecord& glyph : record.glyphs) {
        glyphs_[glyph.code] = {frames.frame(glyph.frame), std::max(0.0f, glyph.advance)};
    }
}

const Frame* BitmapFont::picture(char32_t code) const {
    auto* found = findIn(glyphs_, code);
    return found ? &found->frame : nullptr;
}

Ref<Texture> BitmapFont::texture(const Frame& frame) {
    Ref<Texture> texture = frame.sheet->texture(1);
    // A texture that several characters share is kept once.
    if (!contains(kept_, texture)) kept_.push_back(texture);
    return texture;
}

float BitmapFont::measure(char32_t code) {
    if (auto* found = findIn(glyphs_, code)) return found->advance;
    // A space without a glyph is a quarter of the line height: 10 for 40. Other missing characters
    // take no room.
    return code == ' ' ? ascent / 4 : 0;
}

}  // namespace engine

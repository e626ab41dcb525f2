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
    auto found = glyphs_.find(code);
    return found == glyphs_.end() ? nullptr : &found->second.frame;
}

Ref<Texture> BitmapFont::texture(const Frame& frame) {
    Ref<Texture> texture = frame.sheet->texture(1);
    if (std::ranges::find(kept_, texture) == kept_.end()) kept_.push_back(texture);
    return texture;
}

float BitmapFont::measure(char32_t code) {
    auto found = glyphs_.find(code);
    if (found != glyphs_.end()) return found->second.advance;
    return code == ' ' ? ascent / 4 : 0;
}

}  // namespace engine

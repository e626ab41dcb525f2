#pragma once
// Painted digits and words. Each character is a frame.

#include "platform/engine/Font.h"
#include "platform/engine/Frames.h"
#include "platform/formats/Fonts.h"

#include <unordered_map>

namespace engine {

class BitmapFont : public Font {
public:
    BitmapFont(const BitmapFontRecord&, const Frames&);

    bool has(char32_t code) const override { return glyphs_.contains(code); }
    const Frame* picture(char32_t code) const;  // null: nothing is drawn
    // Stays loaded after its first use: changing numbers can't wait for their digits each time.
    Ref<Texture> texture(const Frame& frame);

private:
    float measure(char32_t code) override;

    struct Glyph {
        Frame frame;
        float advance;
    };
    std::unordered_map<char32_t, Glyph> glyphs_;
    std::vector<Ref<Texture>> kept_;
};

}  // namespace engine

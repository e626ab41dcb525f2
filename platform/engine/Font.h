#pragma once
// The measures for laying out text: for font size 1, or for the font's own size if that is fixed. They don't depend on
// the window, so that a text breaks at the same places on every screen.

#include <algorithm>
#include <array>
#include <memory>
#include <vector>

namespace engine {

class Font {
public:
    virtual ~Font() = default;

    float advance(char32_t code) {  // the distance to the next character
        if (code > 0x10ffff) return 0;
        auto& block = blocks_[code >> 8];
        if (!block) {
            block = std::make_unique<Block>();
            block->fill(-1);
        }
        float& known = (*block)[code & 255];
        if (known < 0) known = measure(code);
        return known;
    }
    virtual float kerning(char32_t, char32_t) { return 0; }  // added to the distance between the two
    virtual bool has(char32_t code) const = 0;

    float ascent = 0, descent = 0;  // height of a line above the baseline, and depth below it
    bool kerned = false;
    bool fixedSize = false;
    float scale(float size) const { return fixedSize ? 1 : std::max(size, 0.1f); }  // factor to that font size

protected:
    virtual float measure(char32_t code) = 0;  // not negative

private:
    using Block = std::array<float, 256>;
    std::vector<std::unique_ptr<Block>> blocks_{0x1100};
};

}  // namespace engine

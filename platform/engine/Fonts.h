#pragma once
// The interface's fonts. ui/fonts/default.ttf draws all text that names no other font, ui/fonts/<name>.font holds
// painted digits. A missing or damaged font is logged, and another one replaces it.

#include "platform/base/Geometry.h"

#include <cstddef>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class Files;
class Font;
class Frames;
class GlyphAtlas;
class Textures;
class TrueType;
struct TextStyle;

class Fonts {
public:
    Fonts(const Files&, Textures&, const Frames&);
    ~Fonts();

    // Call it once per frame, before drawing. Texts are drawn at this resolution.
    void nextFrame(float pixelsPerUnit);

    // How much of a text fits on one line.
    struct Fit {
        std::size_t characters = 0, bytes = 0;
        float width = 0;
    };
    Fit fit(std::string_view text, const TextStyle&, float width) const;
    float width(std::string_view text, const TextStyle& style) const { return fit(text, style, 1e30f).width; }
    float lineHeight(const TextStyle&) const;

    bool canShow(std::string_view text, const std::string& font = {}) const;

    // Changes the colour of letters to the game's own tones.
    Color (*inkOf)(Color) = nullptr;

private:
    friend class Text;
    Color ink(Color color) const { return inkOf ? inkOf(color) : color; }
    Font& font(const std::string& name) const;  // the interface's own font if none has that name
    TrueType& own() const;

    const Files& files_;
    const Frames& frames_;
    mutable std::unique_ptr<TrueType> own_;  // fonts are read when first asked for
    mutable std::map<std::string, std::unique_ptr<Font>> painted_;
    std::unique_ptr<GlyphAtlas> atlas_;
    float pixels_ = 1;
};

}  // namespace engine

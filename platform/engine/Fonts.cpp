/*
 * Measures text and finds the font for a style, opening a font when it is first asked for and
 * keeping it. A name without a usable file falls back to own(), so callers need no check. Widths
 * are summed in the font's own measures and scaled at the end.
 */
#include "platform/engine/Fonts.h"

#include "platform/base/PackageFile.h"
#include "platform/base/Utf8.h"
#include "platform/engine/BitmapFont.h"
#include "platform/engine/Files.h"
#include "platform/engine/GlyphAtlas.h"
#include "platform/engine/InstalledFont.h"
#include "platform/engine/Text.h"

namespace engine {

static std::unique_ptr<TrueType> openFont(const std::string& file) {
    if (file.empty()) return nullptr;
    try {
        return std::make_unique<TrueType>(file);
    } catch (const Error& error) {
        warnOnce(error.what());
        return nullptr;
    }
}

static std::unique_ptr<TrueType> openOwn(const Files& files) {
    const std::string name = "ui/fonts/default.ttf";
    std::string path = files.find(name);
    if (path.empty()) warnOnce(name + ": missing; another font takes its place");
    // openFont gives null for an empty path or a damaged file, so each step leads on to the next,
    // and the result is never null.
    if (auto font = openFont(path)) return font;
    if (auto font = openFont(installedFont())) return font;
    return std::make_unique<TrueType>("");
}

Fonts::Fonts(const Files& files, Textures& textures, const Frames& frames)
    : files_(files), frames_(frames), atlas_(std::make_unique<GlyphAtlas>(textures)) {}

Fonts::~Fonts() = default;

void Fonts::nextFrame(float pixelsPerUnit) {
    // Zero or less keeps the last resolution.
    if (pixelsPerUnit > 0) pixels_ = pixelsPerUnit;
    atlas_->nextFrame();
}

TrueType& Fonts::own() const {
    if (!own_) own_ = openOwn(files_);
    return *own_;
}

Font& Fonts::font(const std::string& name) const {
    if (name.empty()) return own();
    // The entry is made before the file is read. If reading fails it stays null, so the file isn't
    // tried again for each text.
    auto [place, fresh] = painted_.try_emplace(name);
    if (fresh) {
        try {
            std::string path = "ui/fonts/" + name + ".font";
            place->second = std::make_unique<BitmapFont>(unpacked<BitmapFontRecord>(files_.read(path), path), frames_);
        } catch (const Error& error) {
            warnOnce(error.what());
        }
    }
    return place->second ? *place->second : own();
}

Fonts::Fit Fonts::fit(std::string_view text, const TextStyle& style, float width) const {
    Font& font = this->font(style.font);
    // The small surplus absorbs rounding, so that a text fits into the width measured for it. At
    // scale 20, a width of 100 gives a room of 5.0005.
    const float scale = font.scale(style.size), room = width / scale * 1.0001f;
    Fit fit;
    char32_t before = 0;
    while (fit.bytes < text.size()) {
        auto [code, bytes] = utf8::first(text.substr(fit.bytes));
        float advance = font.advance(code);
        if (font.kerned && before) advance += font.kerning(before, code);
        // The character that would pass the edge isn't counted. If that is the first one, the
        // result has zero bytes.
        if (fit.width + advance > room) break;
        fit.width += advance;
        fit.bytes += bytes;
        ++fit.characters;
        before = code;
    }
    fit.width *= scale;
    return fit;
}

float Fonts::lineHeight(const TextStyle& style) const {
    Font& font = this->font(style.font);
    return (font.ascent + font.descent) * font.scale(style.size);
}

bool Fonts::canShow(std::string_view text, const std::string& name) const {
    Font& font = this->font(name);
    while (!text.empty()) {
        // A line break needs no glyph.
        if (char32_t code = utf8::take(text); code != '\n' && !font.has(code)) return false;
    }
    return true;
}

}  // namespace engine

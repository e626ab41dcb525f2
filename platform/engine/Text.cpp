/*
 * Turns a text into textured quads in three stages. set() breaks the lines and measures them;
 * build() walks the characters with eachChar() and makes the vertices for a given number of pixels
 * per unit; draw() calls build() if they are missing or no longer fit, and hands them to the
 * renderer. Lines, vertices and runs stay in Glyphs from frame to frame. By setting its `pixels`
 * to 0, set() makes the next draw() build again.
 */
#include "platform/engine/Text.h"

#include "platform/base/Utf8.h"
#include "platform/engine/BitmapFont.h"
#include "platform/engine/Fonts.h"
#include "platform/engine/GlyphAtlas.h"
#include "platform/engine/LineBreaks.h"

namespace engine {

// All that is drawn of a text. draw() checks whether it is still valid.
struct Text::Glyphs {
    struct Run {                         // pictures that share a texture
        int page = -1;                   // the atlas's page; -1: it is a bitmap font's picture
        Ref<Texture> texture;            // a bitmap font's; held, so that it stays loaded
        std::size_t begin = 0, end = 0;  // in `vertices`
    };
    // Filled by set() and only read by build(), which replaces just the vertices and runs.
    std::vector<TextLine> lines;
    std::vector<Vertex> vertices;  // four for each picture
    std::vector<Run> runs;
    float pixels = 0;     // pixels per unit for which everything was made; 0: nothing yet
    float lastScale = 0;  // the scale on the screen in the previous frame
    long seenDroppedPages = 0;

    void add(const Rect& at, const Rect& uv, Color color, int page, const Ref<Texture>& texture) {
        // Only neighbours are joined, never pictures further apart, so the drawing order stays:
        // shadow, outline, letters.
        if (runs.empty() || runs.back().page != page || !(runs.back().texture == texture)) {
            runs.push_back({page, texture, vertices.size(), vertices.size()});
        }
        // Corners go lower left, lower right, upper left, upper right, as quadIndices() expects. y
        // grows upwards but v downwards, so the lower corners get uv.maxY().
        vertices.push_back({{at.x, at.y}, {uv.x, uv.maxY()}, color});
        vertices.push_back({{at.maxX(), at.y}, {uv.maxX(), uv.maxY()}, color});
        vertices.push_back({{at.x, at.maxY()}, {uv.x, uv.y}, color});
        vertices.push_back({{at.maxX(), at.maxY()}, {uv.maxX(), uv.y}, color});
        runs.back().end = vertices.size();
    }
};

// This first set() makes glyphs_, which build() and draw() use without a check.
Text::Text(Fonts& fonts) : fonts_(fonts) { set({}, {}); }
Text::~Text() = default;

void Text::set(std::string text, const TextStyle& style) {
    if (glyphs_ && text == text_ && style == style_) return;
    text_ = std::move(text);
    style_ = style;
    if (!glyphs_) glyphs_ = std::make_unique<Glyphs>();
    glyphs_->pixels = 0;

    Font& font = fonts_.font(style_.font);
    const float scale = font.scale(style_.size);
    breakLines(glyphs_->lines, text_, font, scale, style_.width);
    lineCount_ = int(glyphs_->lines.size());
    size_ = {style_.width, style_.height};
    if (size_.width <= 0) {
        for (const TextLine& line : glyphs_->lines) size_.width = std::max(size_.width, line.width);
    }
    if (size_.height <= 0) {
        // Spacing stands only between lines: three lines have it twice.
        size_.height =
            float(lineCount_) * (font.ascent + font.descent) * scale + float(lineCount_ - 1) * style_.lineSpacing;
    }
}

// Calls put(character, the line's start, x from that start, baseline) for each character, in design units.
template <class F> static void eachChar(std::string_view text, const std::vector<TextLine>& lines,
                                        const TextStyle& style, Size size, Font& font, F&& put) {
    const float scale = font.scale(style.size), step = (font.ascent + font.descent) * scale + style.lineSpacing;
    // The height that the lines leave free. With 100 units and three lines of 20 it is 40, so the
    // first baseline moves down by 20 for middle and 40 for bottom. It is negative if the text is
    // higher than its box; then middle lets it stick out equally at both ends.
    const float spare = size.height - (step * float(lines.size()) - style.lineSpacing);
    float baseline = size.height - font.ascent * scale;
    if (style.down != VAlign::top) baseline -= style.down == VAlign::middle ? spare / 2 : spare;
    for (const TextLine& line : lines) {
        const float start = (size.width - line.width) * (style.across == HAlign::left     ? 0
                                                         : style.across == HAlign::centre ? 0.5f
                                                                                          : 1);
        float x = 0;
        char32_t before = 0;
        for (std::string_view rest = text.substr(line.begin, line.end - line.begin); !rest.empty();) {
            char32_t code = utf8::take(rest);
            if (font.kerned && before) x += font.kerning(before, code) * scale;
            // The start and x are passed separately because build() rounds the start to a whole
            // pixel before it adds x.
            put(code, start, x, baseline);
            x += font.advance(code) * scale;
            before = code;
        }
        baseline -= step;
    }
}

void Text::build(float pixels) const {
    Glyphs& glyphs = *glyphs_;
    glyphs.vertices.clear();
    glyphs.runs.clear();
    Font& font = fonts_.font(style_.font);

    if (auto* painted = dynamic_cast<BitmapFont*>(&font)) {
        eachChar(text_, glyphs.lines, style_, size_, font, [&](char32_t code, float start, float x, float baseline) {
            const Frame* frame = painted->picture(code);
            if (!frame || !*frame) return;
            Rect at = frame->inked();
            at.x += start + x;
            at.y += baseline;
            glyphs.add(at, frame->uv(), style_.color, -1, painted->texture(*frame));
        });
        return;
    }

    GlyphAtlas& atlas = *fonts_.atlas_;
    // Whatever isn't a BitmapFont is taken for a TrueType, so a third kind of font needs its own
    // branch above.
    const auto& letters = static_cast<const TrueType&>(font);
    auto layer = [&](GlyphLook look, Vec2 offset, Color color) {
        // Rounded to whole pixels, so that a shadow's glyphs keep the same fractions of a pixel as
        // the letters.
        const Vec2 moved{std::round(offset.x * pixels), std::round(offset.y * pixels)};
        eachChar(text_, glyphs.lines, style_, size_, font, [&](char32_t code, float start, float x, float baseline) {
            // Chinese characters stand on whole pixels, small Latin ones on quarters, or the gaps between them would
            // look uneven.
            float pen = std::round(start * pixels) + x * pixels;
            const float steps = code < 0x2e80 && look.size < 48 ? 4 : 1;
            // With 4 steps a pen at 10.3 becomes floor(41.7) / 4 = 10.25: the picture stands at
            // pixel 10 and is made with a shift of 0.25. With 1 step it becomes 10, without a
            // shift.
            pen = std::floor(pen * steps + 0.5f) / steps;
            look.shift = pen - std::floor(pen);
            GlyphAtlas::Spot spot = atlas.find(letters, letters.glyph(code), look);
            // Such a spot must not be added: draw() takes a negative page for a bitmap font's
            // picture, and there is no texture here.
            if (spot.page < 0) return;
            Rect at{std::floor(pen) + float(spot.left), std::round(baseline * pixels) + float(spot.top - spot.height),
                    float(spot.width), float(spot.height)};
            // Back from pixels to design units, as draw() applies the paint's transform to units.
            at = {(at.x + moved.x) / pixels, (at.y + moved.y) / pixels, at.width / pixels, at.height / pixels};
            constexpr float u = 1.0f / GlyphAtlas::width, v = 1.0f / GlyphAtlas::height;
            glyphs.add(at, {float(spot.x) * u, float(spot.y) * v, float(spot.width) * u, float(spot.height) * v}, color,
                       spot.page, nullptr);
        });
    };
    GlyphLook look{.size = style_.size * pixels, .heavier = style_.heavier * pixels};
    GlyphLook outlined = look;
    if (style_.outline) outlined.outline = style_.outlineWidth * pixels;
    if (style_.shadow) {
        // Copied from `outlined`, so the shadow is that of the letters together with their
        // outline.
        GlyphLook soft = outlined;
        soft.blur = style_.shadowBlur * pixels;
        layer(soft, *style_.shadow, {0, 0, 0, style_.shadowAlpha});
    }
    if (outlined.outline > 0) layer(outlined, {}, *style_.outline);
    layer(look, {}, fonts_.ink(style_.color));
}

static std::span<const std::uint16_t> quadIndices(std::size_t count) {
    static const std::vector<std::uint16_t> all = [] {
        std::vector<std::uint16_t> indices;
        // 16384 vertices are 4096 pictures, and the last index, 16383, fits into 16 bits. The
        // second picture gets 4, 5, 6, 6, 5, 7. The span below is valid only for up to 4096
        // pictures.
        for (unsigned first = 0; first < 16384; first += 4) {
            for (unsigned corner : {0, 1, 2, 2, 1, 3}) indices.push_back(std::uint16_t(first + corner));
        }
        return indices;
    }();
    return {all.data(), count * 6};
}

void Text::draw(Renderer& renderer, const Paint& paint) const {
    Glyphs& glyphs = *glyphs_;
    const float scale = std::hypot(paint.to.a, paint.to.b);
    if (text_.empty() || scale < 0.001f) return;

    // Glyphs are drawn at the exact size that they have on the screen. While a text grows or shrinks, its
    // earlier glyphs are scaled.
    auto near = [](float a, float b) { return std::abs(a - b) < 0.001f * b; };
    const bool still = near(glyphs.lastScale, scale);
    glyphs.lastScale = scale;
    // Limits glyphs to a size of 200 pixels: a style of size 20 gets at most 10 pixels per unit,
    // and is stretched beyond that.
    const float largest = 200 / std::max(style_.size, 1.0f);
    const float wanted = std::min(fonts_.pixels_ * (still ? scale : 1), largest);
    GlyphAtlas& atlas = *fonts_.atlas_;
    for (int tries = 0; tries < 3; ++tries) {  // again if making room in the atlas has dropped glyphs of this text
        bool made = glyphs.pixels > 0 && glyphs.seenDroppedPages == atlas.droppedPages;
        // If the scale goes from 1 to 1.1, this frame keeps the old glyphs; the next one at 1.1
        // finds it still and builds for the new size.
        if (made && (!still || near(glyphs.pixels, wanted))) break;
        // Noted before build(), so that pages dropped during it make the counts differ and cause
        // another try, if need be in the next frame.
        glyphs.seenDroppedPages = atlas.droppedPages;
        build(wanted);
        glyphs.pixels = wanted;
    }

    Paint placed = paint;
    // Only upright glyphs of exactly the screen's size gain from whole pixels; rounding would make
    // a growing or turning text jerk. With 2 pixels per unit, 10.3 becomes 21 / 2 = 10.5.
    if (paint.to.b == 0 && paint.to.c == 0 && near(glyphs.pixels, fonts_.pixels_ * scale)) {
        placed.to.tx = std::round(paint.to.tx * fonts_.pixels_) / fonts_.pixels_;
        placed.to.ty = std::round(paint.to.ty * fonts_.pixels_) / fonts_.pixels_;
    }
    for (const Glyphs::Run& run : glyphs.runs) {
        const Ref<Texture>& texture = run.page < 0 ? run.texture : atlas.use(run.page);
        // Steps match the limit of quadIndices() and are a multiple of 4, so no picture is cut:
        // 20000 vertices go as 16384 and 3616.
        for (std::size_t at = run.begin; at < run.end; at += 16384) {
            std::span part(&glyphs.vertices[at], std::min(run.end - at, std::size_t(16384)));
            renderer.triangles(texture, placed, part, quadIndices(part.size() / 4));
        }
    }
}

}  // namespace engine

#pragma once
// Text of one style. Its size is known right after each change, even without graphics. LineBreaks.h says where lines
// break.

#include "platform/engine/Renderer.h"

#include <optional>

namespace engine {

class Fonts;

enum class HAlign { left, centre, right };
enum class VAlign { top, middle, bottom };

struct TextStyle {
    std::string font;  // "": the interface's own; else a bitmap font's name
    float size = 20;   // height of the letters in design units; a bitmap font keeps its own size
    Color color;
    float heavier = 0;  // added to each stroke of the pen, for names and headings
    std::optional<Color> outline;
    float outlineWidth = 0;  // how far the outline reaches beyond the letters; 1.2 is usual
    std::optional<Vec2> shadow;
    std::uint8_t shadowAlpha = 128;
    float shadowBlur = 0;
    float lineSpacing = 0;  // added to the font's own
    HAlign across = HAlign::left;
    VAlign down = VAlign::top;
    float width = 0, height = 0;  // size of the box that the text wraps in; 0: as large as needed
    bool operator==(const TextStyle&) const = default;
};

class Text {
public:
    explicit Text(Fonts&);
    ~Text();

    void set(std::string text, const TextStyle&);  // does nothing if both are the same
    const std::string& text() const { return text_; }
    const TextStyle& style() const { return style_; }
    Size size() const { return size_; }  // the style's width and height; for 0, the text's own
    int lineCount() const { return lineCount_; }

    void draw(Renderer&, const Paint&) const;  // draws from (0, 0); the text's colour is multiplied by the paint's

private:
    struct Glyphs;
    void build(float pixels) const;  // makes the glyphs for this many pixels per unit
    Fonts& fonts_;
    std::string text_;
    TextStyle style_;
    Size size_;
    int lineCount_ = 0;
    std::unique_ptr<Glyphs> glyphs_;
};

}  // namespace engine

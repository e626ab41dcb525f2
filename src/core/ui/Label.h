#pragma once
// A block of text. It wraps and aligns as its layout entry says, or as the calls below do; its size is true right after
// each change. Underline and strikeout follow the text's width.

#include "core/base/DisplayObject.h"
#include "platform/engine/Text.h"

namespace Event {
struct StringChange { const std::string& string; };     // on the label, when its text has really changed
}

class Label : public DisplayObject {
public:
    explicit Label(Skin skin = nullptr);
    std::string_view uiType() const override { return "Label"; }
    static Ref<Label> createWithText(std::string name, std::string text, float size, Color color = {});

    const std::string& getString() const { return text_.text(); }
    void setString(std::string text);

    // Lines as wide as the record's box, aligned in it: "left", "right", else centred.
    void setHAlign(std::string_view mode = {});
    void setHorizontalAlignment(engine::HAlign align);
    void setVerticalAlignment(engine::VAlign align);
    void setDimensions(float width, float height);      // of the box that the text wraps in; 0: as large as it gets
    void setFontSize(float size);
    float getFontSize() const { return text_.style().size; }
    void setFontName(const std::string& font);          // a bitmap font's name; "" is the interface's own
    void setFontColor(Color color);
    Color getFontColor() const { return text_.style().color; }
    void enableStroke(Color color, float width = 2);
    void enableShadow(float dx, float dy, float opacity = 0.6f);
    void disableStroke();                               // and the shadow with it
    void disableShadow() { disableStroke(); }
    void setStyle(const engine::TextStyle& style);
    const engine::TextStyle& getStyle() const { return text_.style(); }

    void adjustMutiLineLabel();                         // wraps in the record's width and hangs from its top
    void adjustY();                                     // taller than its record: grows downwards
    void setState(const std::string& state);            // text, font and size of that entry

    void addUnderline(float thickness) { underline_ = thickness; }
    void addStrikeout(float thickness) { strikeout_ = thickness; }
    void removeUnderline() { underline_ = 0; }
    void removeStrikeout() { strikeout_ = 0; }

    Size getContentSize() const override { return text_.size(); }

protected:
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    void change(std::string text, const engine::TextStyle& style);
    template <class F> void restyle(F&& change);

    engine::Text text_;
    std::string state_ = "normal";
    float underline_ = 0, strikeout_ = 0;
};

// A label that was laid out as text and is drawn in a painted font ("fight", "vip7", "countdown").
class LabelBMFont : public Label {
public:
    explicit LabelBMFont(Skin skin = nullptr);
    std::string_view uiType() const override { return "LabelBMFont"; }

    // Takes the label's place, name and text; the label is cleared. Keep what it returns.
    static Ref<LabelBMFont> createWithLabel(Label& label, const std::string& font = "BMFont", bool keepAnchor = false);
    void setAlignment(engine::HAlign align);            // within the box that the label had
    void setWidth(float width) { setDimensions(width, 0); }

private:
    Rect place_;                                        // of the label it replaced
};

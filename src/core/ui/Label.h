#pragma once
// A block of text. It wraps and aligns as its layout entry says, or as the calls below do; its size is true right after
// each change. An underline follows the text's width.

#include "core/base/DisplayObject.h"
#include "platform/engine/Text.h"

namespace Event {
// On the label, when its text has really changed.
struct StringChange {
    const std::string& string;
};
}

class Label : public DisplayObject {
public:
    explicit Label(Skin skin = nullptr);
    std::string_view uiType() const override { return "Label"; }
    static Ref<Label> createWithText(std::string name, std::string text, float size, Color color = {});

    const std::string& getString() const { return text_.text(); }
    void setString(std::string text);
    template <std::integral Number> void setString(Number number) { setString(std::to_string(number)); }

    // Lines as wide as the record's box, aligned in it. Letters under 24 that are aligned left this way wrap at half
    // of that width; the layout's own `left` has all of it.
    virtual void setHAlign(engine::HAlign align);
    void setHAlign(std::string_view mode = {});  // "left", "right", else centred
    void setHorizontalAlignment(engine::HAlign align);
    void setVerticalAlignment(engine::VAlign align);
    void setDimensions(float width, float height);  // of the box that the text wraps in; 0: as large as it gets
    Size getDimensions() const { return {text_.style().width, text_.style().height}; }
    void setFontSize(float size);
    float getFontSize() const { return text_.style().size; }
    void setFontName(const std::string& font);  // a painted font's; any other name means the interface's own

    // A label has one colour: setColor() replaces the layout's as setFontColor() does, and leaves the outline's alone.
    void setFontColor(Color color);
    Color getFontColor() const { return text_.style().color; }
    void setColor(Color color) override { setFontColor(color); }
    Color getColor() const override { return getFontColor(); }

    void enableStroke(Color color, float width = 2);  // all outlines are 2 wide, whatever is asked for
    void disableStroke();                             // the shadow goes with it
    void setStyle(const engine::TextStyle& style);
    const engine::TextStyle& getStyle() const { return text_.style(); }

    void adjustMutiLineLabel();  // wraps in the record's width and hangs from its top
    const StateSkin* getStateSkin(std::string_view status) const;

    void addUnderline(float thickness) { underline_ = thickness; }
    void removeUnderline() { underline_ = 0; }

    Size getContentSize() const override { return text_.size(); }
    void shader(const std::string&, Shader::Values = {}) override {}  // a text stays readable on what is greyed
    using DisplayObject::shader;

protected:
    void draw(engine::Renderer&, const engine::Paint&) override;

private:
    void change(std::string text, const engine::TextStyle& style);
    template <class F> void restyle(F&& change);

    engine::Text text_;
    std::string fontName_;
    float underline_ = 0;
};

// A label that was laid out as text and is drawn in a painted font ("fight", "vip7", "countdown").
class LabelBMFont : public Label {
public:
    explicit LabelBMFont(Skin skin = nullptr);
    std::string_view uiType() const override { return "LabelBMFont"; }

    // Takes the label's place, name and text; the label is cleared. Keep what it returns:
    //     power = LabelBMFont::createWithLabel(*power, "fight");
    static Ref<LabelBMFont> createWithLabel(Label& label, const std::string& font = "BMFont", bool keepAnchor = false);
    void setHAlign(engine::HAlign align) override;  // on one line, within the box that the label had
    using Label::setHAlign;

private:
    float width_ = 0;  // its record's, or that of the label it replaced
};

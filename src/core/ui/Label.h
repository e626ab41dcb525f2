#pragma once
// A block of text. Its size is updated at once after each change.

#include "core/base/DisplayObject.h"
#include "platform/engine/Text.h"

namespace Event {
// Sent on the label when its text has changed.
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

    // Wraps and aligns the text in the layout record's box. Calling this with `left` halves the box's width for text
    // sizes below 24. Alignment by the layout keeps the full width.
    virtual void setHAlign(engine::HAlign align);
    void setHAlign(std::string_view mode = {});  // "left" or "right"; anything else: centred
    void setHorizontalAlignment(engine::HAlign align);
    void setVerticalAlignment(engine::VAlign align);
    void setDimensions(float width, float height);  // the box in which the text wraps; 0: no limit
    Size getDimensions() const { return {text_.style().width, text_.style().height}; }
    void setFontSize(float size);
    float getFontSize() const { return text_.style().size; }
    void setFontName(const std::string& font);  // the name of a painted font; any other name: the interface's own font

    // Replaces the layout's colour. The outline keeps its own.
    void setFontColor(Color color);
    Color getFontColor() const { return text_.style().color; }
    void setColor(Color color) override { setFontColor(color); }
    Color getColor() const override { return getFontColor(); }

    void enableStroke(Color color, float width = 2);  // outlines are always 2 wide: `width` is ignored
    void disableStroke();                             // also removes the shadow
    void setStyle(const engine::TextStyle& style);
    const engine::TextStyle& getStyle() const { return text_.style(); }

    void adjustMutiLineLabel();  // wraps in the record's width, and aligns with the record's top
    const StateSkin* getStateSkin(std::string_view status) const;

    void addUnderline(float thickness) { underline_ = thickness; }
    void removeUnderline() { underline_ = 0; }

    Size getContentSize() const override { return text_.size(); }
    // Ignored, so that the text stays readable on a grey node
    void shader(const std::string&, Shader::Values = {}) override {}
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

// A label in a painted font: "fight", "vip7", "countdown".
class LabelBMFont : public Label {
public:
    explicit LabelBMFont(Skin skin = nullptr);
    std::string_view uiType() const override { return "LabelBMFont"; }

    // Replaces a label by a new one with its name and text. The caller must store the new label.
    static Ref<LabelBMFont> createWithLabel(Label& label, const std::string& font = "BMFont", bool keepAnchor = false);
    void setHAlign(engine::HAlign align) override;  // switches wrapping off
    using Label::setHAlign;

private:
    float width_ = 0;
};

/*
 * Draws a text in the style of its layout record. Text and style live together in text_, and the
 * setters reach it through change(), most style setters by way of restyle(). Only setString()
 * dispatches StringChange. LabelBMFont aligns by its anchor within a remembered width, and can
 * take the place of an existing label.
 */
#include "core/ui/Label.h"

#include "core/Platform.h"
#include "core/base/Control.h"
#include "core/base/WidgetFactory.h"
#include "core/ui/TextLooks.h"
#include "platform/base/Change.h"
#include "platform/base/Errors.h"
#include "platform/engine/Files.h"
#include "platform/engine/Renderer.h"

static const WidgetKind label = widgetKind<Label>("Label");
static const WidgetKind labelWithEffect = widgetKind<Label>("LabelWithEffect");
static const WidgetKind labelBMFont = widgetKind<LabelBMFont>("LabelBMFont");

static constexpr float smallLetters = 24;

// Turns "\r\n" and a lone '\r' into one '\n': "a\r\nb\rc" becomes "a\nb\nc".
static std::string unixLines(std::string text) {
    std::string lines;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\r') lines += text[i];
        else if (i + 1 == text.size() || text[i + 1] != '\n') lines += '\n';
    }
    return lines;
}

Label::Label(Skin skin) : DisplayObject(std::move(skin)), text_(fonts()) {
    setCascadeColorEnabled(true);
    engine::TextStyle style = textStyleOf(getSkin());
    style.down = engine::VAlign::bottom;
    // The record may be null or have no text entry. Both are read without a test below, so this
    // return must stay before them.
    if (!textEntry(getSkin())) {
        text_.set("", style);
        return;
    }
    const LayoutNode& record = *getSkin();
    const StateSkin& entry = *textEntry(getSkin());
    if (!entry.align.empty()) {
        style.across = alignOf(entry.align);
        style.width = record.width;
    }
    // Several lines use the whole box of the record and start at its top; otherwise the text sits
    // at the bottom.
    if (entry.lines > 1) {
        style.width = record.width;
        style.height = record.height;
        style.down = engine::VAlign::top;
    }
    text_.set(unixLines(entry.txt), style);
}

Ref<Label> Label::createWithText(std::string name, std::string text, float size, Color color) {
    auto made = create<Label>();
    made->setName(std::move(name));
    made->change(std::move(text), {.size = size, .color = color, .down = engine::VAlign::bottom});
    return made;
}

void Label::change(std::string text, const engine::TextStyle& style) {
    text_.set(std::move(text), style);
    moved();  // the anchor's position depends on the size
}

void Label::setStyle(const engine::TextStyle& style) { change(text_.text(), style); }

// Changes a copy of the style and sets it once, so a setter with several fields lays the text out
// a single time.
template <class F> void Label::restyle(F&& change) {
    engine::TextStyle style = text_.style();
    change(style);
    setStyle(style);
}

void Label::setString(std::string text) {
    if (text == text_.text()) return;
    change(std::move(text), text_.style());
    // Reads the text back from text_, because the argument has been moved away.
    dispatch(Event::StringChange{text_.text()});
}

void Label::setHAlign(std::string_view mode) { setHAlign(alignOf(mode)); }

void Label::setHAlign(engine::HAlign align) {
    const StateSkin* entry = textEntry(getSkin());
    // Small text aligned left gets half the record's width: 150 of 300 if the entry's size is
    // below 24. The entry's size counts, not one set later by setFontSize().
    bool half = align == engine::HAlign::left && entry && entry->size < smallLetters;
    restyle([&](auto& style) {
        style.across = align;
        style.height = 0;
        if (getSkin()) style.width = half ? getSkin()->width / 2 : getSkin()->width;
    });
}

void Label::setHorizontalAlignment(engine::HAlign align) {
    restyle([&](auto& style) { style.across = align; });
}
void Label::setVerticalAlignment(engine::VAlign align) {
    restyle([&](auto& style) { style.down = align; });
}
void Label::setFontSize(float size) {
    restyle([&](auto& style) { style.size = size; });
}
void Label::setFontColor(Color color) {
    restyle([&](auto& style) { style.color = color; });
}

void Label::setDimensions(float width, float height) {
    restyle([&](auto& style) {
        style.width = width;
        style.height = height;
    });
}

void Label::setFontName(const std::string& font) {
    // changeTo() comes first, so the name is stored in either case. A font whose file was missing
    // left the style's font empty, so asking for it again looks for the file again.
    if (!changeTo(fontName_, font) && font == getStyle().font) return;
    bool painted = !font.empty() && files().exists("ui/fonts/" + font + ".font");
    restyle([&](auto& style) { style.font = painted ? font : ""; });
}

// The second argument has no effect: the stroke depends on the colour alone.
void Label::enableStroke(Color color, float) {
    restyle([&](auto& style) { addStroke(style, color); });
}

void Label::disableStroke() {
    restyle([&](auto& style) {
        style.outline.reset();
        style.shadow.reset();
    });
}

void Label::adjustMutiLineLabel() {
    // The width is set before the label is hung from its top, since the number of lines, and so
    // the height, depends on it.
    setDimensions(recordBox(*this).width, 0);
    hangFromTop(*this);
}

const StateSkin* Label::getStateSkin(std::string_view status) const {
    return getSkin() ? getSkin()->state(status) : nullptr;
}

void Label::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    text_.draw(renderer, paint);
    drawBars(renderer, paint, text_, underline_, 0);
}

LabelBMFont::LabelBMFont(Skin skin) : Label(std::move(skin)) {
    if (getSkin()) width_ = getSkin()->width;
    if (const StateSkin* entry = textEntry(getSkin())) setFontName(entry->font);
}

Ref<LabelBMFont> LabelBMFont::createWithLabel(Label& label, const std::string& font, bool keepAnchor) {
    Control* parent = label.getParent();
    require(parent, "createWithLabel: the label has no parent: " + label.getName());
    auto made = create<LabelBMFont>();
    made->setName(label.getName());
    Rect box = label.getBoundingBox();
    const Skin& skin = label.getSkin();
    // A label without a record lends its bounding box instead, so that setHAlign() has a left edge
    // and a width to work with.
    made->setHome(skin ? label.home() : Vec2{box.x, box.y});
    made->width_ = skin ? skin->width : box.width;
    made->setFontName(font);
    made->setFontSize(label.getFontSize());
    // setFontName() leaves the style's font empty if it finds no file.
    if (made->getStyle().font.empty()) warnOnce("no painted font: " + font);
    made->setString(label.getString());
    if (keepAnchor) made->setAnchorPoint(label.getAnchorPoint());
    made->setPosition(label.getPosition());
    // Everything needed from the old label is read before this removal, which may destroy it if
    // the parent held the last reference.
    int z = label.getZOrder();
    label.removeFromParent();
    parent->addChild(made, z);
    return made;
}

// The text drops its fixed box and hangs on its anchor instead. With home x 100 and width_ 200,
// left puts the anchor at 100, centre at 200 and right at 300.
void LabelBMFont::setHAlign(engine::HAlign align) {
    setDimensions(0, 0);
    float part = align == engine::HAlign::left ? 0 : align == engine::HAlign::centre ? 0.5f : 1;
    setAnchorPoint(part, 0);
    setPositionX(home().x + part * width_);
}

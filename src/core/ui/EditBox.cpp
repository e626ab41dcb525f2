/*
 * Joins an engine text editor to a node: a tap places the cursor and opens the keyboard, and the
 * text is drawn here or handed to a label. focus() makes the editor the keyboard's target and adds
 * a listener for touches elsewhere. When typing ends, edit_->finished removes that listener, then
 * calls onEnter if the enter key was used, and onLeave last. onClear() cuts the editor's
 * callbacks, as they hold a plain pointer to the field.
 */
#include "core/ui/EditBox.h"

#include "core/Platform.h"
#include "core/ui/Label.h"
#include "platform/engine/Input.h"

static constexpr float border = 12;  // between the field's sides and its text
static constexpr Color usual{248, 236, 212};

// Closes the keyboard at a touch outside the field.
struct EditBox::Elsewhere : engine::TouchListener {
    explicit Elsewhere(EditBox& box) : box(box) {}
    bool touchBegan(const engine::Finger& finger) override {
        if (!box.toWorld().box({0, 0, box.getContentSize().width, box.getContentSize().height}).contains(finger.at))
            textInput().leave();
        return false;
    }
    EditBox& box;
};

EditBox::EditBox(Skin skin) : DisplayObject(std::move(skin)), edit_(make<engine::EditText>(fonts())) {
    touchEnabled = true;
    style_.color = usual;
    edit_->setStyle(style_);
}

void EditBox::init() {
    edit_->changed = [this] { textChanged(); };
    edit_->composing = [this] { showText(); };
    edit_->finished = [this](bool entered) {
        if (elsewhere_) elsewhere_->clear();
        elsewhere_ = nullptr;
        // Copied first, because a handler may clear the field, and onClear() empties both members.
        // For the same reason, dead() is asked again before left().
        Call<void()> done = onEnter, left = onLeave;
        if (entered && !dead()) done();
        if (!dead()) left();
    };
    bindClickEvent(*this, [this](const TouchRecord& touch) {
        if (label_) edit_->moveCursor(engine::CursorMove::end);  // at the end, as the label doesn't show the cursor
        else edit_->setCursorAt(convertToNodeSpace(touch.p).x - border);
        focus();
    });
}

void EditBox::setContentSize(Size size) {
    DisplayObject::setContentSize(size);
    // A field 400 wide leaves 376 for the text: 12 go on each side.
    edit_->setBox({size.width - 2 * border, size.height});
}

void EditBox::setStyle(const engine::TextStyle& style) {
    style_ = style;
    edit_->setStyle(style);
}

void EditBox::setHorizontalAlignment(engine::HAlign align) {
    // Changes the stored style, so the rest of it stays; a later setStyle() replaces the alignment
    // too.
    style_.across = align;
    edit_->setStyle(style_);
}

void EditBox::setText(std::string_view text) {
    edit_->setText(text);
    showText();
}

void EditBox::suggest(std::string_view text) {
    edit_->suggest(text);
    showText();
}

void EditBox::showIn(Label& label) {
    label_ = &label;
    showText();
}

void EditBox::showText() {
    if (label_) label_->setString(edit_->shownText());
}

void EditBox::textChanged() {
    showText();
    if (Call<void()> changed = onChange) changed();
}

void EditBox::focus() {
    // A tap on the focused field only moves the cursor; without this, elsewhere_ would be replaced
    // without clearing the old listener.
    if (isFocused()) return;
    textInput().focus(edit_);
    elsewhere_ = make<Elsewhere>(*this);
    input().listen(elsewhere_);
}

bool EditBox::isFocused() const { return textInput().target() == edit_.get(); }

void EditBox::draw(engine::Renderer& renderer, const engine::Paint& paint) {
    // The label draws the text, so only the field's place goes to the editor.
    if (label_) return edit_->setTypedAt(paint.to.box({0, 0, getContentSize().width, getContentSize().height}));
    engine::Paint inner = paint;
    inner.to = paint.to * Transform::move({border, 0});
    edit_->draw(renderer, inner);
}

void EditBox::onExit() {
    if (isFocused()) textInput().leave();
    DisplayObject::onExit();
}

void EditBox::onClear() {
    if (elsewhere_) elsewhere_->clear();
    edit_->changed = {};
    edit_->composing = {};
    edit_->finished = {};
    edit_->clear();  // the keyboard closes with the next frame
    onChange = {};
    onEnter = {};
    onLeave = {};
    DisplayObject::onClear();
}

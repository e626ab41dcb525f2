/*
 * Edits one line of UTF-8 text and keeps it in view. The committed text and the word an input
 * method is still composing are stored apart, and joined at the cursor only for display. Positions
 * are byte offsets at the borders of characters; callers see them as character counts. An edit
 * updates the text, the cursor and the blinking, then measures and scrolls in layOut(), and calls
 * `changed` last, when all of these agree again. draw() relies on those measurements.
 */
#include "platform/engine/EditText.h"

#include "platform/base/Change.h"
#include "platform/base/Utf8.h"
#include "platform/engine/Fonts.h"

namespace engine {

static constexpr float cursorWidth = 2;

EditText::EditText(Fonts& fonts) : fonts_(fonts), drawn_(fonts) {}

std::string EditText::shownText() const { return text_.substr(0, cursor_) + composed_ + text_.substr(cursor_); }
int EditText::length() const { return int(utf8::count(text_)); }
int EditText::cursor() const { return int(utf8::count(std::string_view(text_).substr(0, cursor_))); }

// One line of whole characters, at most `max`.
std::string EditText::cleaned(std::string_view text, std::size_t max) const {
    std::string clean;
    for (std::size_t characters = 0; !text.empty() && characters < max;) {
        char32_t code = utf8::take(text);
        if (code == '\n' || code == '\t') code = ' ';
        // Other control characters are dropped without counting towards `max`.
        if (code < ' ' || code == 127) continue;
        utf8::append(clean, code);
        ++characters;
    }
    return clean;
}

void EditText::setText(std::string_view text) {
    // Without a limit, the number of bytes serves as one: a text never has more characters than
    // bytes.
    text_ = cleaned(text, maxLength_ ? maxLength_ : text.size());
    cursor_ = text_.size();
    composed_.clear();
    suggested_ = false;
    layOut();
}

void EditText::suggest(std::string_view text) {
    setText(text);
    suggested_ = true;
}

void EditText::setStyle(TextStyle style) {
    style_ = std::move(style);
    style_.width = style_.height = 0;
    layOut();
}

void EditText::setPlaceholder(std::string text, Color color) {
    placeholder_ = std::move(text);
    placeholderColor_ = color;
    layOut();
}

void EditText::setMaxLength(int characters) {
    maxLength_ = std::size_t(std::max(characters, 0));
    if (!maxLength_) return;
    // Cuts at the end of a whole character, so that no partial UTF-8 sequence stays behind.
    text_.resize(utf8::offset(text_, maxLength_));
    cursor_ = std::min(cursor_, text_.size());
    layOut();
}

void EditText::begin() {
    typing_ = true;
    blink_ = 0;
    layOut();
}

void EditText::finish(bool entered) {
    typing_ = false;
    compose("", 0);
    finished(entered);
}

void EditText::insertText(std::string_view text) {
    compose("", 0);
    // A suggestion takes up no room, as the new text will replace it. With a limit of 6 and 4
    // characters kept, 2 more fit. The inner minimum keeps the unsigned difference from wrapping
    // around.
    const std::size_t kept = suggested_ ? 0 : utf8::count(text_);
    std::string more = cleaned(text, maxLength_ ? maxLength_ - std::min(maxLength_, kept) : text.size());
    // If cleaning leaves nothing to insert, the suggestion stays. Otherwise setText() empties the
    // text, puts the cursor at 0 and ends the suggestion.
    if (suggested_ && !more.empty()) setText({});
    text_.insert(cursor_, more);
    cursor_ += more.size();
    blink_ = 0;
    layOut();
    if (!more.empty()) changed();
}

void EditText::editingText(std::string_view text, int cursor) {
    compose(cleaned(text, text.size()), cursor);
    blink_ = 0;
}

// The input method's cursor counts characters within the word and is stored in bytes. The layout
// is renewed even for an unchanged word, because that cursor may have moved; `composing` is called
// only for a new word.
void EditText::compose(std::string word, int cursor) {
    bool isNew = changeTo(composed_, std::move(word));
    composedCursor_ = utf8::offset(composed_, std::size_t(std::max(cursor, 0)));
    layOut();
    if (isNew) composing();
}

void EditText::remove(std::size_t begin, std::size_t end) {
    // Deleting at either end of the text finds no character, so it doesn't count as a change.
    if (begin == end) return;
    text_.erase(begin, end - begin);
    cursor_ = begin;
    suggested_ = false;
    blink_ = 0;
    layOut();
    changed();
}

static std::size_t before(std::string_view text, std::size_t at) {  // the start of the character that ends at `at`
    // Bytes of the form 10xxxxxx continue a character. If a character of three bytes ends at 6,
    // this passes bytes 5 and 4 and stops at its first byte, 3.
    while (at > 0 && (text[--at] & 0xc0) == 0x80) {}
    return at;
}
static std::size_t after(std::string_view text, std::size_t at) { return at + utf8::offset(text.substr(at), 1); }

void EditText::deleteBackward() { remove(before(text_, cursor_), cursor_); }
void EditText::deleteForward() { remove(cursor_, after(text_, cursor_)); }

void EditText::moveCursor(CursorMove move) {
    switch (move) {
    case CursorMove::left: cursor_ = before(text_, cursor_); break;
    case CursorMove::right: cursor_ = after(text_, cursor_); break;
    case CursorMove::home: cursor_ = 0; break;
    case CursorMove::end: cursor_ = text_.size(); break;
    }
    suggested_ = false;  // what is typed next doesn't replace it
    blink_ = 0;
    layOut();
}

void EditText::setCursorAt(float x) {
    const Fonts::Fit left = fonts_.fit(text_, style_, x - left_);
    const float next = fonts_.width(utf8::left(text_, left.characters + 1), style_);
    // The gap between characters that is nearest to x.
    cursor_ = utf8::offset(text_, left.characters + (x - left_ > (left.width + next) / 2));
    if (typing_) suggested_ = false;  // the tap that begins the typing keeps the suggestion
    blink_ = 0;
    layOut();
}

void EditText::layOut() {
    // The composed word starts at the text's cursor, and the visible cursor stands inside that
    // word.
    composedX_ = fonts_.width(text_.substr(0, cursor_), style_);
    composedWidth_ = fonts_.width(composed_, style_);
    cursorX_ = composedX_ + fonts_.width(composed_.substr(0, composedCursor_), style_);

    TextStyle style = style_;
    const std::string shown = shownText();
    const bool empty = shown.empty();
    if (empty) style.color = placeholderColor_;
    drawn_.set(empty ? placeholder_ : shown, style);

    // A text that is too long scrolls to the cursor, without a gap after its end.
    const float width = drawn_.size().width, room = box_.width - cursorWidth;
    if (width <= room) {
        left_ = style_.across == HAlign::left ? 0 : (room - width) / (style_.across == HAlign::centre ? 2 : 1);
        // cursorX_ counts from left_, where the placeholder starts. This puts the cursor where
        // typed text would begin: at the left, in the middle or at the right of the box.
        if (empty) cursorX_ = style_.across == HAlign::left ? 0 : width / (style_.across == HAlign::centre ? 2 : 1);
    } else {
        // Scrolls only as far as the cursor requires. With room for 98, a text 160 wide and the
        // cursor at its end, left_ goes from 0 to -62, which shows the cursor at 98. If the cursor
        // then moves back to 120, left_ stays and the cursor appears at 58.
        left_ = std::clamp(left_, -cursorX_, room - cursorX_);
        left_ = std::clamp(left_, room - width, 0.0f);
    }
}

void EditText::draw(Renderer& renderer, const Paint& paint) {
    const float height = fonts_.lineHeight(style_), foot = (box_.height - height) / 2;
    const bool tooLong = drawn_.size().width > box_.width;
    if (tooLong) renderer.pushClip(paint, {0, foot - 2, box_.width, height + 4});
    Paint moved = paint;
    moved.to = paint.to * Transform::move({left_, foot});
    drawn_.draw(renderer, moved);
    if (!composed_.empty()) renderer.fill(paint, {left_ + composedX_, foot, composedWidth_, 1.5f}, style_.color);
    if (tooLong) renderer.pop();

    const Rect cursor{left_ + cursorX_, foot + height * 0.06f, cursorWidth, height * 0.88f};
    // Visible during the first half of each second. Edits and cursor moves set blink_ to 0, so the
    // cursor shows at once after them.
    if (typing_ && std::fmod(blink_, 1.0f) < 0.5f) renderer.fill(paint, cursor, style_.color);
    // Recorded even while the cursor is hidden, with the transform of this drawing applied.
    typedAt_ = paint.to.box(cursor);
}

}  // namespace engine

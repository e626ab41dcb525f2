/*
 * Connects one focused text with the keyboard. focus() registers a Keys listener and opens the
 * keyboard, and leave() undoes both; in between, typed(), editing() and pressed() pass the input
 * on. The target is held weakly, so each method takes a Ref for the length of its calls, and
 * update() leaves when the target is gone.
 */
#include "platform/engine/TextInput.h"

#include "platform/base/Errors.h"

namespace engine {

// Added when typing begins: the newest listener gets each key first.
struct TextInput::Keys : KeyListener {
    explicit Keys(TextInput& owner) : owner(owner) {}
    bool keyPressed(Key key) override { return owner.pressed(key); }
    TextInput& owner;
};

TextInput::TextInput(Input& input, Keyboard& keyboard) : input_(input), keyboard_(keyboard) {}

TextInput::~TextInput() {
    // The listener holds a plain reference to this object, so it must not get keys any longer.
    if (keys_) keys_->clear();
}

void TextInput::focus(Ref<TextTarget> target) {
    // Focusing the same text again neither restarts it nor ends a word being composed. Null goes
    // on and only leaves.
    if (target && target.get() == target_.get()) return;
    leave();
    if (!target || target->dead()) return;
    target_ = target;
    composing_ = false;
    // Forgets the previous text's area, so that update() reports the new one even if both are
    // equal.
    place_ = {};
    keys_ = make<Keys>(*this);
    input_.listen(keys_);
    keyboard_.open();
    guarded("text input", [&] { target->begin(); });
}

void TextInput::leave(bool entered) {
    if (!keys_) return;
    keys_->clear();
    keys_ = nullptr;
    keyboard_.close();
    // Keys and target are reset before finish() is called, so it may focus another text, and a
    // leave() within it does nothing. This Ref keeps the target alive meanwhile.
    Ref<TextTarget> target = target_.get();
    target_ = {};
    guarded("text input", [&] {
        if (target) target->finish(entered);
    });
}

void TextInput::typed(std::string_view text) {
    composing_ = false;
    if (Ref<TextTarget> target = target_.get()) guarded("text input", [&] { target->insertText(text); });
}

void TextInput::editing(std::string_view text, int cursor) {
    composing_ = !text.empty();
    if (Ref<TextTarget> target = target_.get()) guarded("text input", [&] { target->editingText(text, cursor); });
}

bool TextInput::pressed(Key key) {
    Ref<TextTarget> target = target_.get();
    if (!target || key == Key::none || key == Key::debug) return false;
    if (composing_) return true;  // the input method handles the keys
    switch (key) {
    case Key::back: leave(); break;
    case Key::enter: leave(true); break;
    case Key::backspace: target->deleteBackward(); break;
    case Key::erase: target->deleteForward(); break;
    case Key::left: target->moveCursor(CursorMove::left); break;
    case Key::right: target->moveCursor(CursorMove::right); break;
    case Key::up:
    case Key::home: target->moveCursor(CursorMove::home); break;
    case Key::down:
    case Key::end: target->moveCursor(CursorMove::end); break;
    default: break;
    }
    return true;
}

void TextInput::update(float seconds) {
    if (!keys_) return;
    Ref<TextTarget> target = target_.get();
    if (!target) return leave();  // the text's screen was closed
    guarded("text input", [&] { target->update(seconds); });
    // The keyboard hears of the area only when it changes, not in each frame.
    if (Rect place = target->typedAt(); !(place == place_)) keyboard_.setTypingArea(place_ = place);
}

}  // namespace engine

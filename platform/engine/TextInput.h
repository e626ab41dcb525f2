#pragma once
// What the player types, on its way to the one text that is being typed into. Input methods show a word while it is
// being composed; it becomes text when the player has chosen.

#include "platform/base/Geometry.h"
#include "platform/engine/Input.h"

#include <string_view>

namespace engine {

enum class CursorMove { left, right, home, end };

// Hears what is typed while it has the focus. It loses the focus with finish(), or with its clear().
class TextTarget : public Counted {
public:
    virtual void begin() {}
    virtual void insertText(std::string_view text) = 0;
    virtual void editingText(std::string_view text, int cursor) = 0;  // not chosen yet; "": no longer composing
    virtual void deleteBackward() = 0;
    virtual void deleteForward() = 0;
    virtual void moveCursor(CursorMove) = 0;
    virtual void finish(bool entered) = 0;     // entered: with the enter key
    virtual void update(float /*seconds*/) {}  // each frame
    // On the window, in design units: there the input method opens its list.
    virtual Rect typedAt() const { return {}; }
};

// The system's keyboard, on the screen or before it.
class Keyboard {
public:
    virtual ~Keyboard() = default;
    virtual void open() = 0;
    virtual void close() = 0;
    virtual void place(const Rect& typedAt) = 0;
};

class TextInput {
public:
    TextInput(Input&, Keyboard&);
    ~TextInput();

    void focus(Ref<TextTarget>);  // the one before finishes
    void leave(bool entered = false);
    TextTarget* target() const { return target_.get(); }

    void typed(std::string_view text);
    void editing(std::string_view text, int cursor);
    void update(float seconds);

private:
    struct Keys;
    bool pressed(Key);

    Input& input_;
    Keyboard& keyboard_;
    WeakRef<TextTarget> target_;
    Ref<Keys> keys_;  // as long as somebody has the focus
    bool composing_ = false;
    Rect place_;
};

}  // namespace engine

#pragma once
// Passes what the player types to the text that has the focus. The word that an input method composes is shown at once,
// but becomes text only when the player accepts it.

#include "platform/base/Geometry.h"
#include "platform/engine/Input.h"

#include <string_view>

namespace engine {

enum class CursorMove { left, right, home, end };

class TextTarget : public Counted {
public:
    virtual void begin() {}
    virtual void insertText(std::string_view text) = 0;
    virtual void editingText(std::string_view text, int cursor) = 0;  // the word being composed; "": none any more
    virtual void deleteBackward() = 0;
    virtual void deleteForward() = 0;
    virtual void moveCursor(CursorMove) = 0;
    virtual void finish(bool entered) = 0;  // entered: with the enter key
    virtual void update(float /*seconds*/) {}
    virtual Rect typedAt() const { return {}; }  // in design units; the input method shows its suggestions there
};

// The system's keyboard, on the screen or a real one.
class Keyboard {
public:
    virtual ~Keyboard() = default;
    virtual void open() = 0;
    virtual void close() = 0;
    virtual void setTypingArea(const Rect& typedAt) = 0;
};

class TextInput {
public:
    TextInput(Input&, Keyboard&);
    ~TextInput();

    void focus(Ref<TextTarget>);  // the previous target finishes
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
    Ref<Keys> keys_;  // set while a text has the focus
    bool composing_ = false;
    Rect place_;
};

}  // namespace engine

#pragma once
// One line of editable text in a box. It scrolls if the text is longer. Changes by the player call `changed`, setText()
// doesn't.

#include "platform/engine/Text.h"
#include "platform/engine/TextInput.h"

namespace engine {

class EditText : public TextTarget {
public:
    explicit EditText(Fonts&);

    const std::string& text() const { return text_; }
    void setText(std::string_view text);  // the cursor goes to the text's end
    void suggest(std::string_view text);  // like setText, but typing replaces the text
    std::string shownText() const;        // with the word that an input method is composing
    int length() const;                   // number of characters
    int cursor() const;                   // number of characters before the cursor

    void setBox(Size box) {
        box_ = box;
        layOut();
    }
    void setStyle(TextStyle style);
    void setPlaceholder(std::string text, Color color);
    void setMaxLength(int characters);  // 0: no limit; a text that is too long is cut
    void setCursorAt(float x);          // moves the cursor to the touched position in the box

    Call<void()> changed;
    Call<void()> composing;  // the word that is being composed has changed
    Call<void(bool entered)> finished;

    void draw(Renderer&, const Paint&);  // the box's lower left corner at (0, 0)

    void begin() override;
    void insertText(std::string_view text) override;
    void editingText(std::string_view text, int cursor) override;
    void deleteBackward() override;
    void deleteForward() override;
    void moveCursor(CursorMove) override;
    void finish(bool entered) override;
    void update(float seconds) override { blink_ += seconds; }
    Rect typedAt() const override { return typedAt_; }
    void setTypedAt(const Rect& place) { typedAt_ = place; }  // if something else than draw() shows the text

private:
    std::string cleaned(std::string_view text, std::size_t max) const;
    void compose(std::string word, int cursor);
    void remove(std::size_t begin, std::size_t end);
    void layOut();

    Fonts& fonts_;
    std::string text_, composed_, placeholder_;
    std::size_t cursor_ = 0, composedCursor_ = 0;  // positions in bytes
    std::size_t maxLength_ = 0;
    Color placeholderColor_;
    TextStyle style_;
    Size box_{200, 30};
    bool typing_ = false, suggested_ = false;
    float blink_ = 0;

    Text drawn_;
    float left_ = 0;                                         // where the text starts in the box
    float cursorX_ = 0, composedX_ = 0, composedWidth_ = 0;  // relative to left_
    Rect typedAt_;
};

}  // namespace engine

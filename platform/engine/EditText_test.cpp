#include "platform/engine/EditText.h"
#include "platform/engine/TextLayoutFixture.h"

using namespace engine;

struct Typing : TextLayout {
    struct TestKeyboard : Keyboard {
        bool isOpen = false;
        void open() override { isOpen = true; }
        void close() override { isOpen = false; }
        void setTypingArea(const Rect&) override {}
    } keyboard;
    Input input;
    TextInput typing{input, keyboard};
    Ref<EditText> edit = make<EditText>(*fonts);
    int changes = 0;
    // Text is appended, so a second ending would show up too.
    std::string ended;

    Typing() {
        edit->changed = [this] { ++changes; };
        edit->finished = [this](bool entered) { ended += entered ? "entered" : "left"; };
        typing.focus(edit);
    }
    void press(std::initializer_list<Key> keys) {
        for (Key key : keys) input.pressed(key);
    }
};

TEST_F(Typing, EditsAtTheCursor) {
    edit->setMaxLength(6);
    typing.typed("青云宗");
    press({Key::left, Key::backspace});
    EXPECT_EQ(edit->text(), "青宗");
    // Adds four characters, as the line break becomes a space and the invalid byte U+FFFD. With
    // the two already there, this reaches the limit of 6.
    typing.typed("a\nb\xff");
    EXPECT_EQ(edit->text(), "青a b\ufffd宗");
    typing.typed("更多");  // the maximum length is reached
    EXPECT_EQ(edit->length(), 6);
    press({Key::home, Key::backspace, Key::erase, Key::end, Key::erase});
    EXPECT_EQ(edit->text(), "a b\ufffd宗");
    // Two insertions and two deletions. The refused text and the deletions at the ends of the line
    // don't count.
    EXPECT_EQ(changes, 4);
    edit->setMaxLength(2);
    EXPECT_EQ(edit->text(), "a ");
    press({Key::enter, Key::backspace});
    EXPECT_EQ(edit->text(), "a ");
    EXPECT_EQ(ended, "entered");
    EXPECT_FALSE(keyboard.isOpen);
}

TEST_F(Typing, LeavesKeysToTheInputMethodWhileItComposes) {
    typing.typed("青");
    typing.editing("yun", 3);
    // If enter ended the typing here, the next character wouldn't arrive.
    press({Key::backspace, Key::enter});
    EXPECT_EQ(edit->text(), "青");
    typing.typed("云");
    press({Key::left, Key::backspace});
    EXPECT_EQ(edit->text(), "云");
}

TEST_F(Typing, ReplacesASuggestionUnlessTheCursorWasMoved) {
    edit->suggest("云中");
    typing.typed("剑");
    EXPECT_EQ(edit->text(), "剑");
    edit->suggest("云中");
    press({Key::end});
    typing.typed("客");
    EXPECT_EQ(edit->text(), "云中客");
    edit->suggest("云中");
    // Far right of the text, so the cursor stays at its end; only the suggestion is given up.
    edit->setCursorAt(1000);
    typing.typed("客");
    EXPECT_EQ(edit->text(), "云中客");
}

TEST_F(Typing, EndsWithItsTarget) {
    auto other = make<EditText>(*fonts);
    typing.focus(other);
    EXPECT_EQ(ended, "left");
    typing.typed("剑");
    EXPECT_EQ(other->text(), "剑");
    // The test's reference goes while the editor is still inside its own callback, and typing
    // continues after that.
    other->changed = [&] { other = nullptr; };  // like a screen that closes when its text changes
    typing.typed("剑");
    typing.typed("剑");
    typing.update(0.1f);
    EXPECT_FALSE(keyboard.isOpen);
}

TEST_F(Typing, FollowsTheCursorThroughALongLine) {
    edit->setBox({100, 30});
    edit->setStyle({.size = 20});
    // The editor updates typedAt() when it draws, so each measurement needs a frame. Without a
    // transform, the result is a position in the box.
    auto cursorAt = [&] {
        Renderer renderer;
        renderer.begin({1280, 720});
        edit->draw(renderer, {});
        renderer.end();
        return edit->typedAt().x;
    };
    EXPECT_NEAR(cursorAt(), 0, 0.1);
    typing.typed("一二三四五六七八");
    // The box is 100 wide, and the cursor takes 2 of it.
    EXPECT_NEAR(cursorAt(), 98, 0.1);
    press({Key::left, Key::left});
    EXPECT_NEAR(cursorAt(), 58, 0.1);
    press({Key::home});
    EXPECT_NEAR(cursorAt(), 0, 0.1);
    edit->setCursorAt(45);
    EXPECT_EQ(edit->cursor(), 2);
}

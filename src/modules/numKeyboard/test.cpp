/*
 * Checks the keypad by typing into a real label. Each case sets the old text, opens the keypad,
 * taps, and compares the result. It then makes sure that the keypad is closed and has reported so
 * exactly once.
 */
#include "modules/numKeyboard/NumKeyboard.h"

#include "core/scene/MainScene.h"
#include "core/ui/Label.h"
#include "tests/TestClient.h"

TEST(NumKeyboard, WritesANumberWithinItsLimits) {
    TestClient game;
    auto label = mainScene().uiLayer().add(Label::createWithText("number", "", 20));
    struct Case {
        const char* before;
        std::vector<const char*> taps;
        const char* after;
    };
    // In "57", deleting leaves "5" and counts as a touch, so the 2 is appended. Deleting "7"
    // leaves "0" although min is 1, because only the OK key applies the minimum.
    const Case cases[] = {
        {"5", {"keyboard/btn8", "keyboard/btn3", "keyboard/btnOk"}, "83"},  // replaces the old number
        {"5", {"keyboard/btn8", "keyboard/btn3", "keyboard/btn1"}, "100"},  // clamped at once, not only at the end
        {"57", {"keyboard/btnDel", "keyboard/btn2", "keyboard/btnOk"}, "52"},
        {"0", {"keyboard/btn7"}, "7"},
        {"7", {"keyboard/btnDel"}, "0"},
        {"0", {"keyboard/btnOk"}, "1"},
        {"0", {"200,600"}, "0"},  // a tap beside the keys changes nothing
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.before + std::string(" ") + each.taps[0]);
        int closed = 0;
        label->setString(each.before);
        NumKeyboard::showNumKeyboard(
            {.label = label.get(), .at = {900, 400}, .maxLength = 7, .min = 1, .max = 100, .onClose = [&] {
            ++closed;
        }});
        // Outlasts the slide of 0.2, during which the keypad ignores requests to close.
        game.hand.wait(0.3);
        for (const char* tap : each.taps) game.hand.tap(tap);
        game.run(0.3);
        EXPECT_EQ(label->getString(), each.after);
        // Cases that don't end with closing the keypad still have it open here.
        if (uiManager().isUIOpened(Screen::NumKeyboardUI)) game.hand.run("key back; wait 0.3");
        EXPECT_FALSE(uiManager().isUIOpened(Screen::NumKeyboardUI));
        EXPECT_EQ(closed, 1);
    }
}

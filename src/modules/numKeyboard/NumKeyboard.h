#pragma once
// A keypad that slides in beside a label and writes a whole number into it.
//     NumKeyboard::showNumKeyboard({.label = &number, .at = place, .maxLength = 2, .min = 1, .max = 99});

#include "core/managers/UIManager.h"

class Label;

enum class KeyboardSide { left, right };  // the side of the label on which the keypad stands

struct NumInput {
    WeakRef<Label> label = {};
    Vec2 at = {};       // in the window: the middle of the keypad's left edge
    int maxLength = 1;  // digits
    KeyboardSide side = KeyboardSide::right;
    float distance = 150;                            // how far the keypad slides
    std::optional<std::int64_t> min = {}, max = {};  // its limits; a tap beside the keys can leave less
    Call<void()> onMin = {}, onMax = {};             // called when the number was clamped
    Call<void()> onClose = {};
};

SCREEN(NumKeyboardUI, NumInput);

namespace NumKeyboard {
inline Panel* showNumKeyboard(NumInput input) { return uiManager().openUI(Screen::NumKeyboardUI, std::move(input)); }
}

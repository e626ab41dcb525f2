#pragma once

#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/numKeyboard/NumKeyboard.h"

// Each digit goes into the label at once. A tap beside the keys closes the keypad.
class NumKeyboardUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const NumInput& input);
    void onBackKey() override { hideKeyboard(); }

private:
    void build() override;
    void press(char digit);
    void erase();
    void confirm();
    void checkMin();
    void checkMax();
    void showKeyboard();
    void hideKeyboard();

    Child<Control> background{this, "background"}, keyboard{this, "keyboard"};
    Child<Button> btnDel{this, "keyboard/btnDel"}, btnOk{this, "keyboard/btnOk"}, arrow{this, "keyboard/arrow"};

    NumInput input_;
    bool sliding_ = false;
    bool isUntouched_ = true;
};

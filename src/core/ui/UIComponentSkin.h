#pragma once
// Buttons and backgrounds that code makes without a layout of its own.

#include "core/ui/Button.h"
#include "core/ui/Image.h"

namespace UIComponentSkin {

enum ButtonType {
    BUTTON_TYPE_1 = 1,  // a small "add" picture
    BUTTON_TYPE_2
};  // of middle size, with a caption
enum BgType {
    BG_TYPE_1 = 1,  // a framed panel
    BG_TYPE_2
};  // plain black

Ref<Button> createBtn(ButtonType type, const std::string& name, float x, float y, float width, float height,
                      const std::string& text = {});
Ref<Image9> createBg(BgType type, const std::string& name, float x, float y, float width, float height);

}

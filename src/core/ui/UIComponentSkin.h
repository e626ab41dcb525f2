#pragma once
// Backgrounds that code creates without a layout.

#include "core/ui/Button.h"
#include "core/ui/Image.h"

namespace UIComponentSkin {

enum BgType {
    BG_TYPE_1 = 1,  // a framed panel
    BG_TYPE_2,      // translucent black
};

Ref<Image9> createBg(BgType type, const std::string& name, float x, float y, float width, float height);

}

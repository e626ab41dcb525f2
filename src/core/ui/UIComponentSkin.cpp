/*
 * Creates background images by building in code the layout record that Image9 is made from.
 */
#include "core/ui/UIComponentSkin.h"

#include "core/ui/Label.h"
#include "platform/base/Errors.h"

namespace UIComponentSkin {

static LayoutNode node(const std::string& name, const char* type, float x, float y, float width, float height) {
    return {.name = name, .type = type, .x = x, .y = y, .width = width, .height = height};
}

Ref<Image9> createBg(BgType type, const std::string& name, float x, float y, float width, float height) {
    // A cast can put other values into the enum; without this check they would get the picture of
    // BG_TYPE_2.
    require(type == BG_TYPE_1 || type == BG_TYPE_2, "创建的背景不存在");
    auto skin = std::make_shared<LayoutNode>(node(name, "Image9", x, y, width, height));
    skin->states = {{.img = type == BG_TYPE_1 ? "sb_qk.tast03_10,10,10,10,1,1" : "sb_qk.blackbg_1,1,1,1,1,1"}};
    return create<Image9>(Skin(skin));
}

}

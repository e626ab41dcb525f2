#include "core/ui/UIComponentSkin.h"

#include "core/ui/Label.h"
#include "platform/base/Errors.h"

namespace UIComponentSkin {

static LayoutNode node(const std::string& name, const char* type, float x, float y, float width, float height) {
    return {.name = name, .type = type, .x = x, .y = y, .width = width, .height = height};
}

Ref<Button> createBtn(ButtonType type, const std::string& name, float x, float y, float width, float height,
                      const std::string& text) {
    auto skin = std::make_shared<LayoutNode>(node(name, "Button", x, y, width, height));
    if (type == BUTTON_TYPE_1) {
        LayoutNode picture = node("qk.btn.add", "Image", 0, 0, 28, 28);
        picture.states = {{.img = "qk.btn.add", .width = 28, .height = 28}};
        skin->children.push_back(picture);
    } else if (type == BUTTON_TYPE_2) {
        LayoutNode bg = node("bg", "Image", 0, 0, width, height);
        bg.states = {{.status = "normal", .img = "com.button.middle2_nl", .width = 138, .height = 55}};
        skin->children.push_back(bg);
        if (!text.empty()) {
            LayoutNode label = node("label", "Label", 0, 16, 139, 25);
            label.states = {{.txt = text, .size = 20}};
            skin->children.push_back(label);
        }
    } else {
        fail("创建的按钮类型不存在");
    }
    auto button = create<Button>(Skin(skin));
    if (Label* caption = button->label()) caption->setHAlign();
    return button;
}

Ref<Image9> createBg(BgType type, const std::string& name, float x, float y, float width, float height) {
    require(type == BG_TYPE_1 || type == BG_TYPE_2, "创建的背景不存在");
    auto skin = std::make_shared<LayoutNode>(node(name, "Image9", x, y, width, height));
    skin->states = {{.img = type == BG_TYPE_1 ? "sb_qk.tast03_10,10,10,10,1,1" : "sb_qk.blackbg_1,1,1,1,1,1"}};
    return create<Image9>(Skin(skin));
}

}

#include "modules/luomo/ui/LuoMoWindowUI.h"

#include "core/utils/Lang.h"
#include "modules/luomo/ui/LuoMoUI.h"

WindowData LuoMoWindowUI::getWindowData() {
    constexpr int textTitle = 100318;
    return {.page = pageKind<LuoMoUI>("luomo/luomoSkin"), .name = lang(textTitle), .bg = "ui/jpg/luomo.jpg"};
}

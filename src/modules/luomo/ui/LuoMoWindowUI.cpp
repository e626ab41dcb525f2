/*
 * Describes the inner arts window: its page, its title and its background picture.
 */
#include "modules/luomo/ui/LuoMoWindowUI.h"

#include "core/utils/Lang.h"
#include "modules/luomo/ui/LuoMoUI.h"

WindowData LuoMoWindowUI::getWindowData() {
    constexpr int textInnerArts = 100318;
    return {.page = pageKind<LuoMoUI>("luomo/luomoSkin"), .name = lang(textInnerArts), .bg = "ui/jpg/luomo.jpg"};
}

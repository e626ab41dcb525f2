#include "modules/luomo/ui/LuoMoWindowUI.h"

#include "core/utils/Lang.h"
#include "modules/guide/GuideInterface.h"
#include "modules/luomo/ui/LuoMoUI.h"

WindowData LuoMoWindowUI::getWindowData() {
    constexpr int textTitle = 100318;
    return {.page = pageKind<LuoMoUI>("luomo/luomoSkin"), .name = lang(textTitle), .bg = "ui/jpg/luomo.jpg"};
}

// Whoever leaves before the guide has, ends it: the main quest waits for that.
void LuoMoWindowUI::onHide() {
    WindowUI::onHide();
    GuideInfo& guide = moduleInfo<GuideInfo>();
    auto [guideId, stepIdx] = guide.getCurGuideStep();
    if (guideId != GUIDE_ID::LUOMO_GUIDE || stepIdx < 1) return;
    guide.setCurGuideStep(GUIDE_ID::OVER_GUIDE);
    GuideInterface::continueRunTask();
}

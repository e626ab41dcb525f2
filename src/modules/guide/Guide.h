#pragma once
// Shows the steps of a guide on a screen. The screen calls showStep() when it opens, and each time the guide moves on:
//     void ForgeUI::pointForGuide() { guide::showStep(GUIDE_ID::FORGE_GUIDE, 2, *btnForge); }
//     listen<Event::UIGuideMsg>(&ForgeUI::pointForGuide);

#include "modules/guide/GuideArrow.h"

namespace Event {
struct UIGuideMsg {};
}

namespace guide {

void showStep(int guideId, int stepIdx, Control& node, const GuideOptions& options = {});  // if it is due

}

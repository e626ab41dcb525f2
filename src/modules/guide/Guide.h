#pragma once
// The short way for a screen to host a step of a guide. It says where its steps are when it is shown, and whenever the
// guide has moved on:
//     void ForgeUI::pointForGuide() { guide::at(GUIDE_ID::FORGE_GUIDE, 2, *btnForge); }
//     listen<Event::UIGuideMsg>(&ForgeUI::pointForGuide);

#include "modules/guide/GuideArrow.h"

namespace Event {
struct UIGuideMsg {};  // the guide has moved on
}

namespace guide {

void at(int guideId, int stepIdx, Control& node, const GuideOptions& options = {});  // shows the step, if it is due

}

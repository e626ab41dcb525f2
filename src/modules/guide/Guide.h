#pragma once
// Screens tell the guide of new players where its steps are: when they are shown, and whenever it asks.
//     void ForgeUI::pointForGuide() { guide::at(GUIDE_FORGE, 2, *btnForge); }
//     listen<Event::UIGuideMsg>(&ForgeUI::pointForGuide);

#include "core/base/DisplayObject.h"

namespace Event {
struct UIGuideMsg {};  // the guide has moved on
// The guide points there if that is its present step.
struct GuidePlace {
    int guide, step;
    DisplayObject& node;
};
}

namespace guide {

inline void at(int guide, int step, DisplayObject& node) { eventBus().dispatch(Event::GuidePlace{guide, step, node}); }

}

#include "modules/guide/GuideArrow.h"

#include "core/ui/Label.h"
#include "core/ui/Motions.h"

static constexpr const char* arrowName = "guideArrows";
static constexpr float textSize = 24, distance = 12;

void GuideInterface::createGuideArrow(Control& view, const std::string& text) {
    if (view.getChild(arrowName)) return;
    auto arrow = view.add(Label::createWithText(arrowName, text + " →", textSize, {255, 240, 194}));
    arrow->enableStroke({36, 18, 31, 255}, 3);
    arrow->setAnchorPoint(1, 0.5f);
    arrow->setPosition(view.innerPoint(0, 0.5f) - Vec2{distance, 0});
    showLeftAndRightAct(*arrow);
    view.events().listen<Event::TouchEvent>(arrow->lifetime(),
                                            [&view](const Event::TouchEvent&) { view.removeChildByName(arrowName); });
}

void GuideInterface::removeGuideArrow(Control* view) {
    if (view && view->getChild(arrowName)) view->removeChildByName(arrowName);
}

#pragma once
// Arrows that show new players where to tap.

#include "core/base/Control.h"
#include "modules/guide/GuideDefine.h"

struct GuideOptions {
    bool isShowAni = false;  // the arrow flies from the last arrow's place
    Vec2 offsetData = {};
    float waitTime = 0;          // seconds until the arrow presses the widget itself; 0: never
    bool onlyExplains = false;   // after waitTime, the arrow leaves without pressing
    bool isUrgent = false;       // waitTime also passes while the widget is hidden or covered
    Control* pressed = nullptr;  // what a tap on the text presses; nullptr: the widget itself
};

namespace GuideInterface {

// Points at the widget until it is touched. A widget that already has an arrow keeps it.
void createGuideArrow(Control& view, const std::string& text, GUIDE_ARROW_DIR dir = GUIDE_ARROW_DIR::LEFT,
                      Call<void()> callback = {}, const GuideOptions& options = {});
void removeGuideArrow(Control* view);
void takeGuideStep(Control& view);  // the same as a touch, for a step that was done another way
Control* getGuideArrow(const Control* view);

// An arrow's text looks like a button, so a tap on it presses the widget. Returns true for each phase of such a touch.
bool takesTouchOnWords(const TouchRecord& touch);

// Darkens the window except for the widget, until the player touches anything. If the touch is on a button in the lit
// area, it also presses that button. With a text, an arrow is added.
void showHighLightRectGuide(Control& view, Vec2 pad, GUIDE_ARROW_DIR dir, const std::string& text,
                            Call<void()> callback);
void clearHighLightBg();

}

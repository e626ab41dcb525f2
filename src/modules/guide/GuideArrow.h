#pragma once
// What shows a newcomer where to tap.

#include "core/base/Control.h"
#include "modules/guide/GuideDefine.h"

// How an arrow comes.
struct GuideOptions {
    bool isShowAni = false;  // it flies in from the last one
    Vec2 offsetData = {};
    float waitTime = 0;  // it counts so many seconds down, and then presses the widget itself
};

namespace GuideInterface {

// A hint that hangs on the widget until that is touched. A widget has one at most: the first one stays.
void createGuideArrow(Control& view, const std::string& text, GUIDE_ARROW_DIR dir = GUIDE_ARROW_DIR::LEFT,
                      Call<void()> callback = {}, const GuideOptions& options = {});
void removeGuideArrow(Control* view);
void takeGuideStep(Control& view);  // what its arrow asks for has come about without a touch on the widget
Control* getGuideArrow(const Control* view);

// An arrow's words look like a button, so a tap on them presses the widget. True for each step of such a touch.
bool takesTouchOnWords(const TouchRecord& touch);

// Shades the whole window but for the widget, until it is touched anywhere. A button that lies in the light is pressed by
// such a touch, too. An arrow stands there if it has a text.
void showHighLightRectGuide(Control& view, Vec2 pad, GUIDE_ARROW_DIR dir, const std::string& text,
                            Call<void()> callback);
void clearHighLightBg();

}

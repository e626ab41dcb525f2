#pragma once
// What shows a newcomer where to tap.

#include "core/base/Control.h"

namespace GuideInterface {

// A hint that hangs on the widget until it is touched. A widget has one at most: the first one stays.
void createGuideArrow(Control& view, const std::string& text);
void removeGuideArrow(Control* view);

}

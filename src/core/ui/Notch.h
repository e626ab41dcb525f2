#pragma once
// Phones whose camera takes a piece of the screen's side. The platform tells on which side it is at present:
//     setNotch(Notch::Left);
// and what screens have put to that side of the window moves clear of it by itself, unless they are registered without
// `adjustIX`. Whoever stands there in another way is named here.

#include "core/base/Panel.h"

namespace Event {
struct IosOrientationChangedEvent {};  // it changed sides
}

enum class Notch { None, Left, Right };

void setNotch(Notch side);

// So much further: 1 with the notch left, 2 right.
struct NotchOffset {
    float x1 = 0, x2 = 0, y1 = 0, y2 = 0;
};
struct NotchNode {
    DisplayObject* node;
    NotchOffset offset = {};
};

Vec2 notchShift(Notch edge, NotchOffset offset = {});  // how far what stands at that edge has to move at present

// Nodes at the window's left edge, and at its right one. Again with each change; a node keeps what else has moved it.
void adjustUIForIphoneX(const std::vector<NotchNode>& left, const std::vector<NotchNode>& right = {});
void adjustNotch(Panel& screen);  // all that it has put to either side

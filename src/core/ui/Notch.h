#pragma once
// For phones whose camera notch covers a part of the screen's side: the platform calls setNotch(). Nodes that screens
// have anchored to that side of the window are moved clear of it. A ScreenEntry with adjustIX = false prevents that.
// For other nodes, call adjustUIForIphoneX().

#include "core/base/Panel.h"

namespace Event {
struct IosOrientationChangedEvent {};  // the notch has changed sides
}

enum class Notch { None, Left, Right };

void setNotch(Notch side);

// An extra shift: x1, y1 while the notch is at the left, x2, y2 while it is at the right.
struct NotchOffset {
    float x1 = 0, x2 = 0, y1 = 0, y2 = 0;
};
struct NotchNode {
    DisplayObject* node;
    NotchOffset offset = {};
};

Vec2 notchShift(Notch edge, NotchOffset offset = {});  // how far a node at that edge must move now

// Moves these nodes at the window's left and right edges clear of the notch. Call it again when the notch changes
// sides; other moves of a node are kept.
void adjustUIForIphoneX(const std::vector<NotchNode>& left, const std::vector<NotchNode>& right = {});
void adjustNotch(Panel& screen);  // for all children that are anchored to a side

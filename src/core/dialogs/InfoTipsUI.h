#pragma once
// Help: a window with rules beside what was tapped, and a small bubble with a line or two.

#include "core/managers/UIManager.h"

struct InfoTips {
    std::string title, text;                            // markup
    WeakRef<DisplayObject> anchor = {};                 // it stands beside this one; none: in the middle
    Vec2 offset = {};
};
SCREEN(InfoTipsUI, InfoTips);                           // a touch anywhere closes it

// The bubble points at a node: its anchor point lies on the node's middle, shifted.
void showInfoTips(DisplayObject& node, const std::string& text, Vec2 anchorPoint = {0.5f, 1}, Vec2 offset = {0, -2});
void hideInfoTips();

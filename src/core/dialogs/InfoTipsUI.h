#pragma once
// Help texts: a window with rules beside the tapped node, and a small bubble.

#include "core/managers/UIManager.h"

struct InfoTips {
    std::string title, text;             // markup
    WeakRef<DisplayObject> anchor = {};  // the window opens beside this node; none: in the middle
    Vec2 offset = {};
};
SCREEN(InfoTipsUI, InfoTips);  // any tap closes it

inline void showHelp(std::string title, std::string text, DisplayObject* anchor = nullptr, Vec2 offset = {}) {
    uiManager().openUI(Screen::InfoTipsUI, {std::move(title), std::move(text), anchor, offset});
}

// The bubble's `anchorPoint` touches the owner: (0.5, 1) places the bubble below, (1, 0) to the upper left.
// As a screen, the bubble closes at any tap. With showInfoTips(), it takes no touches, and stays until hideInfoTips()
// or until its node is hidden or destroyed.
struct InfoTips2 {
    WeakRef<DisplayObject> owner;  // none: in the middle
    std::string text;
    Vec2 anchorPoint = {0.5f, 1}, offset = {0, -2};
};
SCREEN(InfoTips2UI, InfoTips2);
void showInfoTips(DisplayObject& node, const std::string& text, Vec2 anchorPoint = {0.5f, 1}, Vec2 offset = {0, -2});
void hideInfoTips();

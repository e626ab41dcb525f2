#pragma once
// Help: a window with rules beside what was tapped, and a small bubble with a line or two.

#include "core/managers/UIManager.h"

struct InfoTips {
    std::string title, text;             // markup
    WeakRef<DisplayObject> anchor = {};  // it stands beside this one; none: in the middle
    Vec2 offset = {};
};
SCREEN(InfoTipsUI, InfoTips);  // a touch anywhere closes it

inline void showHelp(std::string title, std::string text, DisplayObject* anchor = nullptr, Vec2 offset = {}) {
    uiManager().openUI(Screen::InfoTipsUI, {std::move(title), std::move(text), anchor, offset});
}

// The bubble touches its node with its anchor point: with (0.5, 1) it hangs below, with (1, 0) it stands to the upper
// left. As a screen it goes with the next touch; the other one takes no touches and stays until it is hidden.
struct InfoTips2 {
    WeakRef<DisplayObject> owner;  // none: in the middle
    std::string text;
    Vec2 anchorPoint = {0.5f, 1}, offset = {0, -2};
};
SCREEN(InfoTips2UI, InfoTips2);
void showInfoTips(DisplayObject& node, const std::string& text, Vec2 anchorPoint = {0.5f, 1}, Vec2 offset = {0, -2});
void hideInfoTips();

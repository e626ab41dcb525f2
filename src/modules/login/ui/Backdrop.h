#pragma once

#include "core/ui/Sprite.h"

// A background that covers the whole window, aligned to its right edge.
Ref<Image> createBackdrop(std::string name, const std::string& path);

// The position of the layout's lower left corner in a screen as large as the window.
Vec2 layoutOrigin(const Control& screen);

// The figure's animation repeats for ever. `skeleton`: the path without file endings.
Ref<Spine> addFigure(Control& parent, const char* name, const std::string& skeleton, Vec2 place, int zOrder);
Ref<FrameAnimation> addLoopingEffect(Control& parent, const char* name, int effect, Vec2 place, int zOrder);

void letLeavesFall(Control& screen);

std::string versionText();

#pragma once
// What the screens before the world share: paintings, figures and lights on them, the version line.

#include "core/ui/Sprite.h"

// As large as it takes to cover the whole window, with its right edge at the window's.
Ref<Image> createBackdrop(std::string name, const std::string& path);

// Where the layout's lower left corner lies, in a screen that has grown to the window.
Vec2 layoutOrigin(const Control& screen);

// Both play for ever. `skeleton`: its files, without their endings.
Ref<Spine> addFigure(Control& parent, const char* name, const std::string& skeleton, Vec2 place, int zOrder);
Ref<FrameAnimation> addLight(Control& parent, const char* name, int effect, Vec2 place, int zOrder);

// Leaves and blossoms that fall before everything, each in its own time.
void letLeavesFall(Control& screen);

std::string versionText();

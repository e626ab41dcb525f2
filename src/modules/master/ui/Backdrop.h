#pragma once
// Paintings behind the screens before the world, each as large as it takes to cover the whole window.

#include "core/ui/Sprite.h"

#include <span>

Ref<Image> createBackdrop(std::string name, const std::string& path);

// A lawn over an abyss, at the screen's lower left. Who stands on it moves with it where the window is wide.
void addLedge(Control& screen, const std::string& path);
float besideLayout(const Control& screen);              // how much wider the window is than the layout, on each side

// A figure or light on such a painting, playing for ever; its feet stand at `place`.
Ref<FrameAnimation> playOn(Control& screen, const char* name, int effect, Vec2 place, int zOrder);

// Leaves and blossoms that fall before everything, each in its own time.
void letLeavesFall(Control& screen);

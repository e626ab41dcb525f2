#pragma once
// Paintings behind the screens before the world, each as large as it takes to cover the whole window.

#include "core/ui/Sprite.h"

#include <span>

Ref<Image> createBackdrop(std::string name, const std::string& path);

// A figure or light on such a painting, playing for ever; its feet stand at `place`.
Ref<FrameAnimation> playOn(Control& screen, const char* name, int effect, Vec2 place, int zOrder);

// Leaves and blossoms that fall before everything, each in its own time.
void letLeavesFall(Control& screen);

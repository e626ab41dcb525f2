#pragma once

#include "core/base/Scene.h"

// Whom a tap at that place of the window would reach.
DisplayObject& touchedAt(Scene& scene, Vec2 point);

// The button, row or cell that a tap on this is for. What fills much of the window is only the ground of it: nullptr.
DisplayObject* answering(DisplayObject& touched);

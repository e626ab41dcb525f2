#pragma once

#include "core/base/Scene.h"

// The node that a tap at this place of the window would reach.
DisplayObject& touchedAt(Scene& scene, Vec2 point);

// The button, row or cell that handles a tap here. nullptr: nothing handles it, or only a large background.
DisplayObject* answering(DisplayObject& touched);

#pragma once

#include "core/base/Scene.h"

// The node that a tap at this point of the window reaches.
DisplayObject& touchedAt(Scene& scene, Vec2 point);

// The button, row or cell that handles a tap on this node. nullptr: none does, or only a large background.
DisplayObject* touchHandlerOf(DisplayObject& touched);

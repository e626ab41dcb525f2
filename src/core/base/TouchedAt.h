#pragma once
#include "core/base/Scene.h"

// Whom a tap at that place of the window would reach.
DisplayObject& touchedAt(Scene& scene, Vec2 point);

#pragma once
// A panel that is larger than its layout keeps its children in the middle. Whoever places one of them by its layout
// record afterwards adds this, or it would slip back towards the lower left corner.

#include "platform/base/Geometry.h"

class DisplayObject;

Vec2 contentShift(const DisplayObject& child);

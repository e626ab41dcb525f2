#pragma once
// Finds what was tapped in the world. Any node may have an id, a mask of its types and a rectangle in its own space.

#include "platform/engine/Node.h"

namespace zr {

void setCheckIDAndMask(engine::Node&, int id, unsigned mask);
void setCheckRect(engine::Node&, const Rect&);  // an empty one is never hit
Rect getCheckRect(const engine::Node&);
// Forgets id, mask and rectangle. They are stored in an extra child node, so removing all children does the same.
void resetCheckInfo(engine::Node&);

// The id of the front-most visible node at that point that has a type of the mask; 0 if there is none.
int checkForChildren(const engine::Node& layer, Vec2 screenPoint, unsigned mask);

}

#pragma once
// For whoever looks for a fault on a running client.

#include "platform/base/Geometry.h"

namespace engine { class Node; }

std::string nodeTree(const engine::Node& root);     // a line for each node, "+" before those with children
void printNodeTree();                               // of the scene, into NodeTree.txt in the user's folder
void showPoint(engine::Node& on, Vec2 at = {}, float size = 10);

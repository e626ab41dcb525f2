#pragma once
// Nodes that are reused. The user of a node returns it once with free(). The next user gets it like a new one.

#include "platform/base/Ref.h"

class Image9;
class Label;
class Sprite;
namespace engine {
class Node;
}
namespace zr {
class FrameAnimationSprite;
}

namespace NodePool {

Ref<engine::Node> allocNode();
Ref<Sprite> allocSprite();
Ref<Image9> allocSprite9();
Ref<zr::FrameAnimationSprite> allocAnimation();
Ref<Label> allocLabel();

// The node's children are only detached: their owners return them. Does nothing for a null or a cleared node.
void free(engine::Node* node);
template <class T> void free(Ref<T>& node) {  // the caller's reference is empty then
    free(node.get());
    node = nullptr;
}

void resetNode(engine::Node& node);  // no actions, no effect, no touches; default position and look
void clear();                        // releases all unused nodes except labels

}

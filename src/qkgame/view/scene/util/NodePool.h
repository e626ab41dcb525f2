#pragma once
// Nodes that are used again and again, such as the labels of numbers that fly off fighters in the earlier world.
// Whoever takes a node gives it back once with free(). It comes out again detached, empty and looking like a new one.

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

// Its children are only detached: their owners give them back. Nothing happens to a null or a cleared node.
void free(engine::Node* node);
template <class T> void free(Ref<T>& node) {  // the caller's reference is empty then
    free(node.get());
    node = nullptr;
}

void resetNode(engine::Node& node);  // no actions, no effect, not to be tapped; plain place and look
void clear();                        // lets go of all that waits

}

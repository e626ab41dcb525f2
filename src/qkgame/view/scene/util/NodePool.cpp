/*
 * Lends out nodes and takes them back, with one list of idle nodes per kind. free() finds the list
 * by the node's exact type, after which the node is detached, reset, emptied of children and
 * stored; the alloc functions take it from there or create a new one. Labels go to their own pool
 * instead, and nodes of other kinds are cleared.
 */
#include "qkgame/view/scene/util/NodePool.h"

#include "core/Kept.h"
#include "core/ui/LabelPool.h"
#include "core/ui/Sprite.h"
#include "platform/zr/HitTest.h"

#include <typeinfo>

namespace {

// The last one returned is taken first.
template <class T> struct IdleNodes {
    std::vector<Ref<T>> nodes;

    static IdleNodes& get() { return kept<IdleNodes>(); }
    Ref<T> take() {
        if (!nodes.empty()) {
            Ref<T> node = std::move(nodes.back());
            nodes.pop_back();
            return node;
        }
        if constexpr (std::derived_from<T, DisplayObject>) return create<T>();
        else return make<T>();
    }
};

// The overloads of resetKind undo what resetNode doesn't know of. Each also sets the anchor that
// its kind starts with.
void resetKind(engine::Node& node) { node.setAnchorPoint(0, 0); }

template <class Base> void resetKind(WithPicture<Base>& sprite) {
    sprite.setTexture(Ref<engine::Texture>());
    sprite.setFrameSize();
    sprite.picture() = {};
    sprite.setAnchorPoint(0.5f, 0.5f);
}

void resetKind(zr::FrameAnimationSprite& sprite) {
    sprite.clearAnimations();
    sprite.resumeAnimation();
    sprite.setRestoreOriginalFrame(false);
    sprite.setFlipX(false);
    sprite.setAnchorPoint(0.5f, 0.5f);
}

// False: the node is of another kind.
template <class T> bool keepAs(engine::Node& node) {
    // Compares the exact type, as a cast would also accept derived classes. Their objects would
    // then be handed out as plain T, with their own state left over.
    if (typeid(node) != typeid(T)) return false;
    // This reference is taken before detach(), since the parent may hold the last other one.
    Ref<T> idle = static_cast<T*>(&node);
    idle->detach();
    NodePool::resetNode(*idle);
    resetKind(*idle);
    while (!idle->nodes().empty()) idle->nodes().back()->detach();
    IdleNodes<T>::get().nodes.push_back(std::move(idle));
    return true;
}

}

Ref<engine::Node> NodePool::allocNode() { return IdleNodes<engine::Node>::get().take(); }
Ref<zr::FrameAnimationSprite> NodePool::allocAnimation() { return IdleNodes<zr::FrameAnimationSprite>::get().take(); }
Ref<Label> NodePool::allocLabel() { return labelPool().getOneLabel(); }

Ref<Sprite> NodePool::allocSprite() {
    Ref<Sprite> sprite = IdleNodes<Sprite>::get().take();
    // A newly created sprite hasn't been through resetKind, so the anchor is set here for both
    // cases.
    sprite->setAnchorPoint(0.5f, 0.5f);
    return sprite;
}

Ref<Image9> NodePool::allocSprite9() {
    Ref<Image9> sprite = IdleNodes<Image9>::get().take();
    sprite->setAnchorPoint(0.5f, 0.5f);
    return sprite;
}

void NodePool::free(engine::Node* node) {
    if (!node || node->dead()) return;
    if (auto* label = dynamic_cast<Label*>(node)) {
        // Keeps the label alive until resetNode is done, whatever the pool does with it.
        Ref<Label> held = label;
        labelPool().returnOneLabel(label);
        resetNode(*label);
        return;
    }
    // Stops at the first kind that fits, so the node lands in one list at most.
    bool isKept = keepAs<engine::Node>(*node) || keepAs<zr::FrameAnimationSprite>(*node) || keepAs<Sprite>(*node) ||
                  keepAs<Image9>(*node);
    if (!isKept) node->clear();
}

void NodePool::resetNode(engine::Node& node) {
    node.stopAllActions();
    if (node.ownLook()) node.look() = {};
    zr::resetCheckInfo(node);
    node.setScale(1);
    node.setRotation(0);
    node.setColor(Color::WHITE);
    node.setPosition(0, 0);
    node.setVisible(true);
    node.setZOrder(0);
    node.setOpacity(255);
    node.setCascadeOpacityEnabled(true);
    node.setCascadeColorEnabled(false);
}

// Nodes in use are in none of these lists and stay as they are.
void NodePool::clear() {
    IdleNodes<engine::Node>::get().nodes.clear();
    IdleNodes<zr::FrameAnimationSprite>::get().nodes.clear();
    IdleNodes<Sprite>::get().nodes.clear();
    IdleNodes<Image9>::get().nodes.clear();
}

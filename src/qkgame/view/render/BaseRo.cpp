/*
 * Combines position, offset and height into the place of one node, and handles its parent,
 * mirroring and owner.
 */
#include "qkgame/view/render/BaseRo.h"

BaseRo::BaseRo() : BaseRo(make<engine::Node>()) {}

void BaseRo::onClear() {
    scope_.close();
    node_->clear();
    owner_ = nullptr;
}

ActorOwner& BaseRo::getOwner() const {
    struct Nobody final : ActorOwner {};
    static Nobody nobody;
    return owner_ ? *owner_ : nobody;
}

void BaseRo::setParent(engine::Node* parent) {
    // Detached first, so a null or destroyed parent leaves the node without one.
    node_->detach();
    if (parent && !parent->dead() && !node_->dead()) parent->addNode(node_);
}

void BaseRo::setParent(engine::Node* parent, int z) {
    node_->setZOrder(z);
    setParent(parent);
}

void BaseRo::setPosition(Vec2 position) {
    position_ = position;
    place();
}

void BaseRo::setOffset(Vec2 offset) {
    offset_ = offset;
    place();
}

void BaseRo::setHeight(float height) {
    height_ = height;
    place();
}

void BaseRo::place() { node_->setPosition(position_ + offset_ + Vec2{0, height_}); }

void BaseRo::setAnimationFlip(bool flip) {
    // Drops the old sign, so that flipping twice the same way doesn't mirror it back.
    float size = std::abs(node_->getScaleX());
    node_->setScaleX(flip ? -size : size);
}

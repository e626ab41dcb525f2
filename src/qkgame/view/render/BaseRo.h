#pragma once
// One thing that the world draws, on one node: at its position plus its offset, raised by its height. It leaves the
// scene with destroy(), or when nobody holds it any more. Calls to a destroyed one do nothing.

#include "platform/base/Scope.h"
#include "platform/engine/Node.h"
#include "qkgame/view/render/ActorOwner.h"

class BaseRo : public Counted {
public:
    BaseRo();
    void destroy() { clear(); }

    engine::Node* getNode() const { return node_.get(); }
    engine::Node* getParent() const { return node_->parentNode(); }
    virtual void setParent(engine::Node* parent);  // null: only detaches it
    void setParent(engine::Node* parent, int z);

    Vec2 getPosition() const { return position_; }
    void setPosition(Vec2 position);
    Vec2 getOffset() const { return offset_; }
    void setOffset(Vec2 offset);
    float getHeight() const { return height_; }
    virtual void setHeight(float height);

    virtual bool isVisible() const { return node_->isVisible(); }
    virtual void setVisible(bool visible) { node_->setVisible(visible); }
    void setOpacity(int opacity) { node_->setOpacity(opacity); }
    virtual void setScale(float scale) { node_->setScale(scale); }
    virtual void setAnimationFlip(bool flip);       // mirrors the picture, and keeps its size
    virtual bool notFlip() const { return false; }  // it is neither mirrored nor scaled with the figure

    virtual bool hasStateAnimation() const { return false; }  // it is a ModelRo: it plays the body's actions
    virtual void setReservedForRemove(bool) {}                // its pictures stay loaded during a change of map

    void setOwner(ActorOwner* owner) { owner_ = owner; }
    ActorOwner& getOwner() const;  // the defaults of ActorOwner, if it has no owner

protected:
    explicit BaseRo(Ref<engine::Node> node) : node_(std::move(node)) {}
    virtual void place();  // called after position, offset or height have changed
    void onClear() override;

    Scope scope_;  // closed when it is destroyed

private:
    Ref<engine::Node> node_;
    Vec2 position_, offset_;
    float height_ = 0;
    ActorOwner* owner_ = nullptr;
};

#pragma once
// y grows upwards, rotation is clockwise, opacity and colour range from 0 to 255. The position is that of the node's
// anchor point in its parent.
// A detached child lives as long as somebody holds it. Updates and actions run only while the node is part of the
// running scene, and end for good with clear().

#include "platform/base/Geometry.h"
#include "platform/base/LiveList.h"
#include "platform/base/Ref.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Action;
class Director;
class Renderer;
struct Look;

// Passed from parent to child during drawing.
struct Paint {
    Transform to;                // from the node's coordinates to the screen's
    Color color;                 // the product of the colours from the root to this node; alpha is the opacity
    const Look* look = nullptr;  // program, effect and blending; null: the usual ones
};

class Node : public Counted {
public:
    Node();
    ~Node() override;

    // ---- place
    Vec2 getPosition() const { return position_; }
    float getPositionX() const { return position_.x; }
    float getPositionY() const { return position_.y; }
    virtual void setPosition(Vec2 position) {
        position_ = position;
        moved();
    }
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition(Vec2{x, position_.y}); }
    void setPositionY(float y) { setPosition(Vec2{position_.x, y}); }

    Vec2 getAnchorPoint() const { return anchor_; }  // 0 to 1, as a part of the size
    virtual void setAnchorPoint(Vec2 anchor) {
        anchor_ = anchor;
        moved();
    }
    void setAnchorPoint(float x, float y) { setAnchorPoint(Vec2{x, y}); }

    virtual Size getContentSize() const { return size_; }
    virtual void setContentSize(Size size) {
        size_ = size;
        moved();
    }

    float getScale() const { return scale_.x; }
    float getScaleX() const { return scale_.x; }
    float getScaleY() const { return scale_.y; }
    void setScale(float both) { setScale(both, both); }
    virtual void setScale(float x, float y) {
        scale_ = {x, y};
        moved();
    }
    void setScaleX(float x) { setScale(x, scale_.y); }
    void setScaleY(float y) { setScale(scale_.x, y); }

    float getRotation() const { return rotation_; }
    void setRotation(float degrees) {
        rotation_ = degrees;
        moved();
    }

    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 convertToWorldSpace(Vec2 own) const { return toWorld()(own); }
    Vec2 convertToNodeSpace(Vec2 world) const { return toWorld().inverse()(world); }
    virtual Rect getBoundingBox() const;  // in the parent's space

    // ---- look
    bool isVisible() const { return visible_; }
    void setVisible(bool visible) { visible_ = visible; }
    bool isShown() const;  // it and all its ancestors are visible

    std::uint8_t getOpacity() const { return color_.a; }
    virtual void setOpacity(int opacity) { color_.a = std::uint8_t(std::clamp(opacity, 0, 255)); }
    virtual Color getColor() const { return color_; }
    virtual void setColor(Color color) { color_ = {color.r, color.g, color.b, color_.a}; }  // keeps the opacity
    void setCascadeOpacityEnabled(bool on) { cascadeOpacity_ = on; }                        // on by default
    void setCascadeColorEnabled(bool on) { cascadeColor_ = on; }                            // off by default

    // Program, effect and blending; created by the first call. The nodes below use it, too, unless they have their own.
    Look& look();
    const Look* ownLook() const { return look_.get(); }

    // ---- family
    const std::string& getName() const { return name_; }
    virtual void setName(std::string name) { name_ = std::move(name); }
    Node* parentNode() const { return parent_; }
    const std::vector<Ref<Node>>& nodes() const { return children_; }  // in drawing order
    template <class F> void eachNode(F&& visit) const;                 // `visit` may add and remove children

    int getZOrder() const { return z_; }
    void setZOrder(int z);                           // in front of its siblings of the same order
    void setGlobalZOrder(float z) { globalZ_ = z; }  // among all nodes of the screen; 0: as its parent

    void addNode(Ref<Node> child, int z);  // fails if the child has a parent already
    void addNode(Ref<Node> child) { addNode(child, child ? child->z_ : 0); }
    Ref<Node> detach();  // leaves its parent, but isn't cleared

    // ---- time
    Ref<Action> runAction(Ref<Action> action);   // first advances in a later frame
    void stopAction(const Ref<Action>& action);  // does nothing if it has ended
    void stopAllActions();
    int numberOfRunningActions() const;
    void pauseActions(bool paused) { actionsPaused_ = paused; }

    bool isRunning() const { return director_; }  // part of the running scene

    void visit(Renderer&, const Paint& parent);

protected:
    virtual void draw(Renderer&, const Paint&) {}  // its own picture
    // Shifts the drawing from its position; call moved() when the offset changes.
    virtual Vec2 offset() const { return {}; }
    // Draws children with a negative z-order, the node, and other children. Clipping nodes add their limits.
    virtual void drawAll(Renderer&, const Paint& own, const Paint& below);
    virtual void update(float /*seconds*/) {}  // each frame, after setUpdating(true)
    void setUpdating(bool on);
    virtual void onEnter() {}  // became part of the running scene
    virtual void onExit() {}
    void onClear() override;
    void moved() { placed_ = false; }

private:
    friend class Director;
    void setDirector(Director*);  // for it and all nodes below; null: it has left the running scene
    void tickSoon();
    bool tick(float seconds);  // false: nothing more to do
    void insertSorted(Ref<Node> child);

    Vec2 position_, anchor_, scale_{1, 1};
    Size size_;
    float rotation_ = 0;
    mutable Transform toParent_;
    mutable bool placed_ = false;  // toParent_ is up to date

    Color color_;
    bool visible_ = true, cascadeOpacity_ = true, cascadeColor_ = false;
    bool updating_ = false, ticking_ = false, actionsPaused_ = false;
    int z_ = 0;
    float globalZ_ = 0;
    std::unique_ptr<Look> look_;

    Node* parent_ = nullptr;
    Director* director_ = nullptr;
    std::vector<Ref<Node>> children_;
    LiveList<Action> actions_;
    std::string name_;
};

template <class F> void Node::eachNode(F&& visit) const {
    for (const Ref<Node>& child : std::vector(children_)) {
        if (child->parent_ == this) visit(*child);  // an earlier visit may have removed it
    }
}

}  // namespace engine

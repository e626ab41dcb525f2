/*
 * Keeps a tree of nodes: where each one lies, how it is drawn and what runs on it over time.
 * Drawing goes down the tree through visit(), which multiplies the parent's transform and colour
 * with the node's own and hands the product on. Time comes in through tick(), which advances the
 * actions and then calls update(). Ticking needs director_, which setDirector() spreads over a
 * whole subtree as it joins or leaves the running scene.
 */
#include "platform/engine/Node.h"

#include "platform/base/Errors.h"
#include "platform/engine/Action.h"
#include "platform/engine/Director.h"
#include "platform/engine/Renderer.h"

#include <numbers>

namespace engine {

Node::Node() = default;
Node::~Node() = default;

// ---- place

const Transform& Node::toParent() const {
    if (!placed_) {
        placed_ = true;
        // The angle is negated because rotation_ counts clockwise, while the matrix turns
        // counterclockwise.
        float angle = -rotation_ * std::numbers::pi_v<float> / 180;
        float cos = rotation_ == 0 ? 1 : std::cos(angle), sin = rotation_ == 0 ? 0 : std::sin(angle);
        Transform& t = toParent_;
        t = {cos * scale_.x, sin * scale_.x, -sin * scale_.y, cos * scale_.y, 0, 0};
        Size size = getContentSize();
        // `t` has no shift yet, so this is the anchor's distance from the corner after scaling and
        // turning. Size 100 x 50, anchor (0.5, 0.5) and scale 2 give (100, 50); with position
        // (300, 200) and no offset the corner lies at (200, 150).
        Vec2 anchor = t({anchor_.x * size.width, anchor_.y * size.height});
        Vec2 corner = position_ + offset() - anchor;
        t.tx = corner.x;
        t.ty = corner.y;
    }
    return toParent_;
}

Transform Node::toWorld() const {
    Transform all = toParent();
    for (const Node* node = parent_; node; node = node->parent_) all = node->toParent() * all;
    return all;
}

Rect Node::getBoundingBox() const {
    Size size = getContentSize();
    return toParent().box({0, 0, size.width, size.height});
}

// ---- look

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->parent_) {
        if (!node->visible_) return false;
    }
    return true;
}

Look& Node::look() {
    if (!look_) look_ = std::make_unique<Look>();
    return *look_;
}

void Node::visit(Renderer& renderer, const Paint& parent) {
    if (!visible_) return;
    // A Look that still holds the usual settings counts as none, so calling look() alone doesn't
    // cut a node off from its parent's.
    Paint own{parent.to * toParent(), parent.color * color_, look_ && !look_->usual() ? look_.get() : parent.look};
    if (own.color.a == 0 && cascadeOpacity_) return;
    if (globalZ_ != 0) renderer.setOrder(globalZ_);
    Paint below = own;
    // Without cascading, the opacity of all ancestors is dropped as well, not just this node's:
    // the children start again from 255.
    if (!cascadeOpacity_) below.color.a = 255;
    if (!cascadeColor_) below.color = {255, 255, 255, below.color.a};
    drawAll(renderer, own, below);
    if (globalZ_ == 0) return;
    const Node* ordered = parent_;  // back to the order of the nearest ancestor that has one
    while (ordered && ordered->globalZ_ == 0) ordered = ordered->parent_;
    renderer.setOrder(ordered ? ordered->globalZ_ : 0);
}

void Node::drawAll(Renderer& renderer, const Paint& own, const Paint& below) {
    std::size_t next = 0;
    while (next < children_.size() && children_[next]->z_ < 0) children_[next++]->visit(renderer, below);
    draw(renderer, own);
    while (next < children_.size()) children_[next++]->visit(renderer, below);
}

// ---- family

void Node::insertSorted(Ref<Node> child) {
    // upper_bound puts the child behind its equals: order 0 among 0, 0, 5 goes to the third place
    // and is drawn over both zeros. drawAll() relies on this sorting.
    auto place = std::ranges::upper_bound(children_, child->z_, {}, [](const Ref<Node>& other) { return other->z_; });
    children_.insert(place, std::move(child));
}

void Node::setZOrder(int z) {
    z_ = z;
    if (!parent_) return;
    // The parent may hold the last reference, so `self` keeps the node alive between erasing and
    // inserting.
    Ref<Node> self = this;
    std::erase(parent_->children_, self);
    parent_->insertSorted(self);
}

void Node::addNode(Ref<Node> child, int z) {
    require(!dead(), "a cleared node takes no children");
    require(child && !child->dead(), "a cleared node can't be added");
    if (child->parent_) fail("the node has a parent: " + child->name_);
    // A cycle would make the loops that follow parent_ to the root, as in toWorld(), run forever.
    for (Node* node = this; node; node = node->parent_) require(node != child.get(), "a node can't be its own child");
    child->z_ = z;
    child->parent_ = this;
    insertSorted(child);
    if (director_) child->setDirector(director_);
}

Ref<Node> Node::detach() {
    Ref<Node> self = this;
    if (!parent_) return self;
    std::erase(parent_->children_, self);
    parent_ = nullptr;
    setDirector(nullptr);
    return self;
}

void Node::onClear() {
    detach();
    stopAllActions();
    updating_ = false;
    // The list is emptied first and each child loses its parent, so a child's own detach() doesn't
    // touch the list that is being walked.
    for (Ref<Node>& child : std::exchange(children_, {})) {
        child->parent_ = nullptr;
        child->setDirector(nullptr);
        child->clear();
    }
}

// ---- time

void Node::setDirector(Director* director) {
    if (director_ == director) return;
    director_ = director;
    if (director) {
        // Actions that waited outside the scene count as started now, so they don't advance in the
        // frame in which the node enters.
        actions_.each([&](Action& action) { action.startFrame_ = director->frameNumber(); });
        if (updating_ || actions_.count() > 0) tickSoon();
    }
    guarded("onEnter", [&] { director ? onEnter() : onExit(); });
    eachNode([&](Node& child) {
        // onEnter(), onExit() or an earlier child may have moved this node in or out of the scene;
        // the nested call has then dealt with the children.
        if (director_ == director) child.setDirector(director);
    });
}

void Node::tickSoon() {
    // ticking_ keeps a node from being listed twice, even if it leaves and returns before its next
    // tick.
    if (director_ && !std::exchange(ticking_, true)) director_->ticking_.add(this);
}

bool Node::tick(float seconds) {
    // Asked again before each step, since an action or update() may detach or clear the node.
    auto goesOn = [&] { return director_ && !dead(); };
    if (!actionsPaused_) {
        actions_.each([&](Action& action) {
            if (!goesOn() || action.startFrame_ == director_->frameNumber()) return;
            bool done = true;  // an action that throws has ended, too
            guarded("action", [&] {
                if (!std::exchange(action.begun_, true)) action.begin(*this);
                done = action.advance(*this, seconds).has_value();
            });
            if (done) action.clear();
        });
    }
    if (updating_ && goesOn()) guarded("update", [&] { update(seconds); });
    // Paused actions count, too: pauseActions(false) doesn't call tickSoon(), so the node has to
    // stay listed.
    ticking_ = goesOn() && (updating_ || actions_.count() > 0);
    return ticking_;
}

Ref<Action> Node::runAction(Ref<Action> action) {
    require(!dead(), "a cleared node runs no action");
    require(!action->dead(), "an ended action can't run again");
    action->startFrame_ = director_ ? director_->frameNumber() : 0;
    actions_.add(action);
    tickSoon();
    return action;
}

void Node::stopAction(const Ref<Action>& action) {
    if (action) action->clear();
    actions_.remove(action.get());
}

void Node::stopAllActions() {
    actions_.each([](Action& action) { action.clear(); });
    actions_.clear();
}

int Node::numberOfRunningActions() const { return actions_.count(); }

void Node::setUpdating(bool on) {
    updating_ = on;
    if (on) tickSoon();
}

}  // namespace engine

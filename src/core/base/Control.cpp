/*
 * The container among display objects: it owns children, finds the one that a touch is meant for,
 * and draws them with an optional clip or mask. A touch goes from parent to child through touch()
 * and getTouchedChild(), and the result on the way back decides whether the parent handles it too.
 * lastTouch_ remembers the child that had the touch, so that it gets an `out` when the finger
 * leaves. Handlers may remove objects at any step, hence the many references and checks for
 * dead().
 */
#include "core/base/Control.h"

#include "core/Layouts.h"
#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/UserAction.h"
#include "core/base/WidgetFactory.h"
#include "platform/base/Errors.h"
#include "platform/base/Log.h"
#include "platform/engine/Picture.h"
#include "platform/engine/Renderer.h"

#include <fmt/format.h>

class Panel;
Panel* screenOf(engine::Node&);  // from Panel.h, which includes Control.h

// Made by the first clipToMask(). As long as a control has none, it draws without a mask.
class Mask {
public:
    engine::Picture picture;
};

Control::Control(Skin skin) : DisplayObject(std::move(skin)) { touchEnabled = touchParent = true; }

void Control::init() {
    if (getSkin()) createChildren(getSkin());
}

void Control::onClear() {
    lastTouch_ = {};
    mask_ = nullptr;
    DisplayObject::onClear();
}

// ---- touch

void Control::passOn(DisplayObject& child, TouchPhase phase, const TouchRecord& touch) {
    // A new record, because touch() takes it by reference: what the child does to it must not
    // reach the event that is still being handled.
    TouchRecord record{.etype = phase, .p = touch.p, .id = touch.id, .cancelled = touch.cancelled};
    child.touch(record);
}

// Touches of a control that wait for their timer, kept to recognise duplicates.
struct LateTouches {
    std::vector<TouchRecord> records;
};

// Several ancestors may pass the same event to this object: only the first one counts.
void Control::touchLater(const TouchRecord& touch) {
    std::vector<TouchRecord>& waiting = ext<LateTouches>().records;
    if (contains(waiting, touch)) return;
    waiting.push_back(touch);
    // Waits for a moment, so the control acts outside the search that found it. `lifetime()` ties
    // the timer to this control.
    timers().after(lifetime(), 0.01, [this, record = touch, action = UserAction()]() mutable {
        // Leaves the list before it is handled, so an equal event can be queued again.
        std::erase(ext<LateTouches>().records, record);
        if (isRunning()) action.goOn([&] { this->touch(record); });
    });
}

static void logTouch(const TouchRecord& touch, const Control& control) {
    // Indexed by the number of the phase, so the order must be that of TouchPhase.
    static constexpr const char* phases[] = {"began", "moved", "ended", "over", "out", "through"};
    Log::line(fmt::format("touch name={} {} enabled={} touchEnabled={}", control.getName(), phases[int(touch.etype)],
                          control.enabled, control.touchEnabled));
}

// Returns whether the parent may handle the touch as well. If a button has touchParent off, it
// returns false; then its panel doesn't dispatch the event and returns false too, and so on
// upwards.
bool Control::touch(TouchRecord& touch) {
    if (stage().isDebugTouch) logTouch(touch, *this);
    // A handler may remove this control or the child, so both are held until the end.
    Ref<Control> self = this;
    Ref<DisplayObject> last = lastTouch_.get();
    // Comes from getTouchedChild() of a click-through control. The child touched before gets its
    // `out`, unless it is click-through itself.
    if (touch.etype == TouchPhase::through) {  // nothing in here was hit
        auto* control = dynamic_cast<Control*>(last.get());
        if (!last || (control && control->isClickThrough)) return false;
        lastTouch_ = {};
        passOn(*last, TouchPhase::out, touch);
        return false;
    }
    bool handled = true;
    if (enabled && touchEnabled && isVisible()) {
        if (touchChildren) {
            Ref<DisplayObject> hit = Control::getTouchedChild(touch.p, &touch);
            // The finger has moved to another child: the new one hears `over` before the old one
            // hears `out`. An old child that now runs under another parent gets no `out` from
            // here.
            if (last && last != hit) {
                lastTouch_ = hit;
                if (hit) passOn(*hit, TouchPhase::over, touch);
                if (last->parentNode() == this || !last->isRunning()) passOn(*last, TouchPhase::out, touch);
            }
            // The `over` or `out` handlers may have removed the child that was hit.
            if (hit && !hit->dead()) {
                lastTouch_ = hit;
                handled = hit->touch(touch);
            }
        }
        // The touch is finished, so the next one starts without a remembered child.
        if (touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out) lastTouch_ = {};
        // Children come first: this control handles the touch only if the child let it through and
        // no handler has removed the control.
        if (handled && !dead()) dispatch(Event::TouchEvent{touch, *this});
    } else if (last) {  // this control was hidden or disabled: releases the child
        lastTouch_ = {};
        passOn(*last, TouchPhase::out, touch);
    }
    return handled && touchParent;
}

// While the finger doesn't move, the button that it has pressed keeps the touch, even if the button shrinks or moves
// away. Only a screen that opens in front takes the touch over.
static DisplayObject* heldIn(Control& parent, DisplayObject* pressed) {
    Scene* scene = stage().currentScene();
    if (!pressed || !scene || !scene->fingerRests()) return nullptr;
    if (pressed->parentNode() != &parent || !pressed->isVisible() || !pressed->touchEnabled) return nullptr;
    return screenOf(parent) ? pressed : nullptr;
}

// ---- buttons beside each other
// A button also takes taps a little beyond its edges, but not where another button is visible.

namespace {

struct Aim {
    DisplayObject* child = nullptr;    // gets the touch, and passes it on
    DisplayObject* handler = nullptr;  // the button or row that will handle the touch
    // No child further back can win: the finger is inside this one's box, or this one only blocks taps.
    bool isSettled = false;
};

}

// True if the middle of the button lies in the other's box. The two may have different parents, so
// the point goes through world coordinates. A button from 100 to 140 has its middle at 120, which
// is on a row from 0 to 200.
static bool isUnder(const DisplayObject& ground, const DisplayObject& button) {
    Vec2 middle = button.parentNode()->convertToWorldSpace(button.getBoundingBox().centre());
    return ground.getBoundingBox().contains(ground.parentNode()->convertToNodeSpace(middle));
}

// Checks only the child's own box. Whether a click-through child is hit depends on its children: see childrenAt().
static bool isAt(const DisplayObject& child, Vec2 inside) {
    auto* control = dynamic_cast<const Control*>(&child);
    return !(control && control->noBoundingBox) && child.isVisible() && child.getTouchBox().contains(inside);
}

// The children at a point, from front to back, whether they take touches or not.
static std::vector<DisplayObject*> childrenAt(const Control& parent, Vec2 point) {
    Vec2 inside = parent.convertToNodeSpace(point);
    std::vector<DisplayObject*> found;
    // Later nodes are in front, so the loop runs backwards.
    for (std::size_t i = parent.nodes().size(); i-- > 0;) {
        auto* child = dynamic_cast<DisplayObject*>(parent.nodes()[i].get());
        if (!child || child->dead() || !isAt(*child, inside)) continue;
        auto* control = dynamic_cast<Control*>(child);
        // Such a control gets its touches through touchLater() and hides nothing behind it.
        if (control && control->isClickAndThrough) continue;
        // A click-through control has no surface of its own: it is there only where one of its
        // children is.
        bool isThere = !control || !control->isClickThrough || !childrenAt(*control, point).empty();
        if (isThere) found.push_back(child);
    }
    return found;
}

// aimAt() and aimThrough() call each other, one level deeper each time.
static Aim aimAt(const Control& parent, Vec2 point);

static Aim aimThrough(DisplayObject& child, Vec2 point) {
    auto* control = dynamic_cast<Control*>(&child);
    Aim aim = control ? aimAt(*control, point) : Aim{};
    // A control that is disabled or keeps touches from its children can't lead to a button inside
    // it, so it may become the handler itself.
    bool passesTouches = control && control->enabled && control->touchChildren;
    if (!passesTouches) aim.handler = nullptr;
    if (!aim.handler && child.answersTouches()) aim.handler = &child;
    bool isInItsBox = child.getBoundingBox().contains(child.parentNode()->convertToNodeSpace(point));
    bool isThrough = control && control->isClickThrough;
    // Settled further down stays settled here. The box of a click-through control proves nothing,
    // as the finger may be in a gap between its children.
    aim.isSettled |= !aim.handler || (isInItsBox && !isThrough);
    aim.child = &child;
    return aim;
}

// The front-most child; or, if the finger is only in its margin, another child that is visible there.
static Aim aimAt(const Control& parent, Vec2 point) {
    Aim front;
    for (DisplayObject* child : childrenAt(parent, point)) {
        if (!child->touchEnabled) continue;
        Aim aim = aimThrough(*child, point);
        // An unsettled front child always has a handler, so isUnder() gets a valid button. Say the
        // finger is in the margin of button A: a button B beside it that has the finger in its box
        // wins. If B is a row on which A lies, A keeps the touch and the search ends. If B is only
        // touched in its margin as well, the search goes on behind it.
        if (!front.child) front = aim;
        else if (aim.isSettled && aim.handler && !isUnder(*aim.handler, *front.handler)) return aim;
        else front.isSettled = aim.isSettled;
        if (front.isSettled) break;
    }
    return front;
}

// Returns the child that gets the touch, or null. With `force`, children that don't take touches
// count too; without `touch`, it only looks and sends nothing.
DisplayObject* Control::getTouchedChild(Vec2 point, TouchRecord* touch, bool force) {
    constexpr bool evenDisabled = true;
    Ref<Control> self = this;
    Vec2 inside = convertToNodeSpace(point);
    DisplayObject* held = touch ? heldIn(*this, lastTouch_.get()) : nullptr;
    // A copy with references: the events sent during the search may change the list of children.
    std::vector<Ref<engine::Node>> children = nodes();
    for (std::size_t i = children.size(); i-- > 0;) {
        auto* child = dynamic_cast<DisplayObject*>(children[i].get());
        if (!child || child->dead()) continue;
        auto* control = dynamic_cast<Control*>(child);
        // The control hears of the touch later, and the search goes on behind it.
        if (control && control->isClickAndThrough) {
            if (touch) control->touchLater(*touch);
            continue;
        }
        if (child == held) return child;
        // While a button is held, other children are passed over, but click-and-through ones in
        // front of it still get the event.
        if (held) continue;
        if ((!child->touchEnabled && !force) || !isAt(*child, inside)) continue;
        // Asks with `force`, so a child that takes no touches still makes its click-through parent
        // count as hit.
        if (!control || !control->isClickThrough || control->getTouchedChild(point, touch, evenDisabled)) {
            // Only the first event of a touch may choose a button beside the finger.
            bool isChoosing = !force && (!touch || touch->etype == TouchPhase::began);
            // Later events keep to the plain order from front to back. If the aim finds nothing,
            // the child found here counts.
            DisplayObject* meant = isChoosing ? aimAt(*this, point).child : nullptr;
            return meant ? meant : child;
        }
    }
    // Nothing was hit, so the child touched before must be released. touch() returns early for
    // this phase and doesn't search again, so the two can't call each other without end.
    if (isClickThrough && touch) {
        TouchRecord nothing{.etype = TouchPhase::through, .p = point, .id = touch->id};
        this->touch(nothing);
    }
    return nullptr;
}

// ---- children

Ref<DisplayObject> Control::addChild(Ref<DisplayObject> child, int z) {
    require(child != nullptr, "addChild: no child");
    require(!dead(), "self._node is nil");
    require(!child->dead(), "child._node is nil");
    require(!child->parentNode(), "child._parent not nil");
    // Comes before the comparison of names and before the child is in the tree.
    child->prepare();
    if (childNamed(child->getName())) {
        // The refused child is cleared first, since the error leaves this method.
        child->clear();
        fail("child already exists !! --> " + child->getName() + " in " + getName());
    }
    addNode(child, z);
    childAdded(*child);
    if (!child->laidOut_) {
        // Set for good: a child that is taken out and added again isn't laid out a second time.
        child->laidOut_ = true;
        child->initLayout();
    }
    // The calls above may have removed the child again; then it must not be told that it is on the
    // stage.
    if (child->parentNode() == this) child->addToStageCallback();
    return child;
}

Ref<DisplayObject> Control::addChild(Ref<DisplayObject> child) {
    // Checked here as well, because the next line already asks the child for its order.
    require(child != nullptr, "addChild: no child");
    return addChild(child, child->getZOrder());
}

Ref<DisplayObject> Control::removeChild(DisplayObject& child, Cleanup cleanup) {
    if (child.parentNode() != this) return nullptr;
    // Detaching may drop the last other reference. With Cleanup::no the child stays usable, and
    // the caller can add it again through the result.
    Ref<DisplayObject> gone = &child;
    child.detach();
    child.removeFromStageCallback();
    if (cleanup == Cleanup::yes) child.clear();
    return gone;
}

Ref<DisplayObject> Control::removeChildByName(std::string_view name, Cleanup cleanup) {
    DisplayObject* child = childNamed(name);
    return child ? removeChild(*child, cleanup) : nullptr;
}

void Control::removeAllChildren(Cleanup cleanup) {
    eachNode([&](engine::Node& node) {
        // Children that are kept must not go on with their actions while they are out of the tree.
        // Nodes that aren't display objects are cleared in either case.
        if (cleanup == Cleanup::no) stopActionsBelow(node);
        if (auto* child = dynamic_cast<DisplayObject*>(&node)) removeChild(*child, cleanup);
        else node.clear();
    });
}

DisplayObject* Control::childNamed(std::string_view name) const {
    for (const Ref<engine::Node>& node : nodes()) {
        // A plain node with this name doesn't end the search: a display object behind it can still
        // match.
        if (node->getName() != name) continue;
        if (auto* child = dynamic_cast<DisplayObject*>(node.get())) return child;
    }
    return nullptr;
}

DisplayObject* Control::childOfType(std::string_view type) const {
    for (const Ref<engine::Node>& node : nodes()) {
        auto* child = dynamic_cast<DisplayObject*>(node.get());
        if (child && child->uiType() == type) return child;
    }
    return nullptr;
}

std::vector<Ref<DisplayObject>> Control::getChildren() const {
    std::vector<Ref<DisplayObject>> children;
    eachChild([&](DisplayObject& child) { children.push_back(&child); });
    return children;
}

int Control::getChildrenCount() const {
    int count = 0;
    eachChild([&](DisplayObject&) { ++count; });
    return count;
}

DisplayObject* Control::nodeAt(std::string_view path) const {
    const Control* parent = this;
    for (;;) {
        // For "list/icon" the first round finds "list" and cuts five characters; the second has no
        // slash, so `end` is the whole length and "icon" is the result. A missing part, or one in
        // the middle that has no children, gives null.
        std::size_t end = std::min(path.find('/'), path.size());
        DisplayObject* child = parent->childNamed(path.substr(0, end));
        if (!child || end == path.size()) return child;
        parent = dynamic_cast<Control*>(child);
        if (!parent) return nullptr;
        path.remove_prefix(end + 1);
    }
}

// Keeps the message and the layout, so the error can be raised later, when the node is really
// needed.
MissingNode::MissingNode(const Control& parent, std::string_view kind, std::string_view path)
    : layout_(parent.getSkin()), what_(fmt::format("{} has no {} {}", parent.getName(), kind, path)) {}

void MissingNode::throwError() const {
    // Noted before the error leaves; the layout is found by the owner that the parent's part
    // shares with it.
    noteDamagedLayout(layout_);
    fail(what_);
}

void Control::createChildren(const Skin& skin) {
    for (const LayoutNode& child : skin->children) {
        // The pointer to the child's record shares the owner of the whole layout, on which
        // noteDamagedLayout() relies. A blank location gets no widget.
        if (child.name != "com.blanklocation") addChild(makeWidget(Skin(skin, &child)));  // keeps the layout alive
    }
}

// ---- look

void Control::setEffect(int effect) {
    DisplayObject::setEffect(effect);
    for (const Ref<engine::Node>& node : nodes()) {
        // Controls among the children pass the effect on in the same way, so it reaches the whole
        // tree below. Plain nodes are set directly.
        if (auto* child = dynamic_cast<DisplayObject*>(node.get())) child->setEffect(effect);
        else Shader::setEffect(*node, effect);
    }
}

void Control::shader(const std::string& program, Shader::Values values) {
    DisplayObject::shader(program, values);
    for (const Ref<engine::Node>& node : nodes()) {
        if (auto* child = dynamic_cast<DisplayObject*>(node.get())) child->shader(program, values);
        else Shader::setShader(*node, program, values);
    }
}

bool Control::picturesReady() const {
    // The mask counts too: without it, the children would be ready but not yet cut to shape.
    if (mask_ && !mask_->picture.ready()) return false;
    bool ready = true;
    eachChild([&](DisplayObject& child) { ready = ready && child.picturesReady(); });
    return ready;
}

void Control::clipToMask(const std::string& picture) {
    // A second call reuses the mask and changes its picture.
    if (!mask_) mask_ = std::make_shared<Mask>();
    engine::Frame indexed = frames().find(picture);  // knows the picture's size in design units
    // Pictures that the frames don't know are loaded as single textures.
    if (indexed) mask_->picture.show(indexed, ResourceLoader::PRIORITY_UI);
    else mask_->picture.show(textures().load(picture, ResourceLoader::PRIORITY_UI));
}

void Control::drawAll(engine::Renderer& renderer, const engine::Paint& own, const engine::Paint& below) {
    if (clips_) renderer.pushClip(own, {0, 0, getContentSize().width, getContentSize().height});
    // The mask is drawn at this control's place, without its colour or look, so those don't change
    // the shape.
    auto drawMask = [&] { mask_->picture.draw(renderer, {own.to, {}, nullptr}, mask_->picture.size()); };
    if (mask_) renderer.pushMask(drawMask, 0);
    // Children inherit only blending looks: shader() and setEffect() have already set the others on each child.
    bool blends = below.look && below.look->blend;
    DisplayObject::drawAll(renderer, own, {below.to, below.color, blends ? below.look : nullptr});
    // Taken off in the reverse order: the mask was pushed last. Each push needs its pop, or the
    // clip would also cut what is drawn next.
    if (mask_) renderer.pop();
    if (clips_) renderer.pop();
}

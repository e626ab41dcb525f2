#include "core/base/DisplayObject.h"

#include "core/base/Control.h"
#include "platform/base/Errors.h"
#include "platform/engine/Renderer.h"

struct DisplayObject::Extra {
    EventDispatcher events;
    Scope lifetime;
    Timers timers;
    Rect moreTouch;                         // added to the box that touches hit
    std::vector<std::pair<int, std::shared_ptr<void>>> ext;
    WeakRef<engine::Node> outline;
};

DisplayObject::DisplayObject(Skin skin) : skin_(std::move(skin)) {
    if (!skin_) return;
    setName(skin_->name);
    setPosition(skin_->x, skin_->y);
    setContentSize({skin_->width, skin_->height});
    setAnchorPoint(skin_->apx.value_or(0), skin_->apy.value_or(0));
    setVisible(!skin_->hidden);
}

DisplayObject::~DisplayObject() = default;

DisplayObject::Extra& DisplayObject::extra() {
    if (!extra_) extra_ = std::make_unique<Extra>();
    return *extra_;
}

void DisplayObject::onClear() {
    touchEnabled = false;
    if (extra_) {
        extra_->lifetime.close();
        extra_->timers.clear();
        extra_->events.removeAllListeners();
        extra_->ext.clear();
    }
    Node::onClear();
}

// ---- family

Control* DisplayObject::getParent() const { return dynamic_cast<Control*>(parentNode()); }

void DisplayObject::removeFromParent(bool cleanup) {
    if (Control* parent = getParent()) parent->removeChild(*this, cleanup);
}

void DisplayObject::changeParent(Control& parent) {
    require(parentNode(), "changeParent: the object has no parent");
    Vec2 place = parentNode()->convertToWorldSpace(getPosition());
    Ref<DisplayObject> self = this;
    removeFromParent(false);
    parent.addChild(self);
    setPosition(parent.convertToNodeSpace(place));
}

void DisplayObject::setTop() {
    if (!parentNode()) return;
    setZOrder(getZOrder());
    addToStageCallback();
}

bool DisplayObject::isDescendantOf(const Node& ancestor) const {
    for (const Node* node = parentNode(); node; node = node->parentNode()) {
        if (node == &ancestor) return true;
    }
    return false;
}

// ---- touch

bool DisplayObject::touch(TouchRecord& touch) {
    if (touchEnabled && isVisible()) dispatch(Event::TouchEvent{touch, *this});
    return touchParent;
}

Rect DisplayObject::getTouchBox() const {
    Rect box = getBoundingBox();
    if (!extra_) return box;
    const Rect& more = extra_->moreTouch;
    return {box.x + more.x, box.y + more.y, box.width + more.width, box.height + more.height};
}

void DisplayObject::adjustTouchBox(float left, float bottom, float right, float top) {
    setTouchBox({-left, -bottom, left + right, bottom + top});
}

void DisplayObject::setTouchBox(const Rect& more) { extra().moreTouch = more; }

// ---- events and time

EventDispatcher& DisplayObject::events() { return extra().events; }

Scope& DisplayObject::lifetime() {
    if (dead()) extra().lifetime.close();
    return extra().lifetime;
}

std::shared_ptr<void>& DisplayObject::extPlace(int type) {
    for (auto& [known, thing] : extra().ext) {
        if (known == type) return thing;
    }
    return extra_->ext.emplace_back(type, nullptr).second;
}

Ref<TimerRecord> DisplayObject::addTimer(Call<void()> func, double interval, int times) {
    openTimer();
    return extra().timers.addTimer(std::move(func), interval, times);
}

void DisplayObject::delTimer(const Ref<TimerRecord>& timer) {
    if (timer) timer->clear();
}

void DisplayObject::openTimer() {
    require(!dead(), "a cleared object has no clock");
    extra();
    setUpdating(true);
}

void DisplayObject::closeTimer() {
    setUpdating(false);
    if (extra_) extra_->timers.clear();
}

void DisplayObject::update(float seconds) {
    if (!extra_) return;
    extra_->events.dispatch(Event::Frame{seconds});
    if (!dead()) extra_->timers.pass(seconds);
}

// ---- look

void DisplayObject::shader(const std::string& program, std::vector<std::pair<std::string, std::array<float, 4>>> values) {
    if (program.empty() && !ownLook()) return;
    look().program = program;
    look().values = std::move(values);
}

void DisplayObject::setEffect(int effect) {
    if (effect != 0 || ownLook()) look().effect = engine::Effect(effect);
}

namespace {

struct Outline final : engine::Node {
    Outline(float width, Color color) : width(width), color(color) {}
    void draw(engine::Renderer& renderer, const engine::Paint& paint) override {
        Size size = parentNode()->getContentSize();
        float w = std::max(size.width, width), h = std::max(size.height, width);
        for (Rect side : {Rect{0, 0, w, width}, {0, h - width, w, width}, {0, 0, width, h}, {w - width, 0, width, h}}) {
            renderer.fill(paint, side, color);
        }
    }
    float width;
    Color color;
};

}

void DisplayObject::showBoundingBox(bool recursive, float lineWidth, Color color) {
    unShowBoundingBox();
    auto outline = make<Outline>(lineWidth, color);
    addNode(outline, 99999);
    extra().outline = Ref<engine::Node>(outline);
    if (!recursive) return;
    eachNode([&](Node& child) {
        if (auto* object = dynamic_cast<DisplayObject*>(&child)) object->showBoundingBox(true, lineWidth, color);
    });
}

void DisplayObject::unShowBoundingBox() {
    if (extra_ && extra_->outline) extra_->outline->clear();
}

// ---- helpers

Ref<engine::Action> performWithDelay(engine::Node& node, Call<void()> run, float delay) {
    require(!node.dead(), "performWithDelay: the node has been cleared");
    return node.runAction(engine::sequence(engine::delay(delay), engine::call(std::move(run))));
}

Ref<engine::Action> performWithDelayRepeat(engine::Node& node, Call<void()> run, float interval) {
    require(!node.dead(), "performWithDelayRepeat: the node has been cleared");
    return node.runAction(engine::repeatForever(engine::sequence(engine::delay(interval), engine::call(std::move(run)))));
}

void bindClickEvent(DisplayObject& object, Call<void(const TouchRecord&)> tapped) {
    object.on<Event::TouchEvent>([tapped, began = false](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::began) began = true;
        else if (phase == TouchPhase::out) began = false;
        else if (phase == TouchPhase::ended && std::exchange(began, false)) tapped(event.touch);
    });
}

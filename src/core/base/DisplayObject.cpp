/*
 * Implements what all widgets share: setup from a layout record, change of parent, touch reports,
 * listeners, timers and delayed actions. The rarer fields sit in Extra, which extra() creates at
 * first use; code that only reads them checks extra_ instead. Each frame the engine calls
 * update(), which sends Event::Frame and then advances the timers, provided openTimer() was
 * called. onClear() ends all of this, and afterwards openTimer() and the delayed calls refuse the
 * object.
 */
#include "core/base/DisplayObject.h"

#include "core/base/Control.h"
#include "platform/base/Errors.h"

struct DisplayObject::Extra {
    EventDispatcher events;
    Scope lifetime;
    Timers timers;
    Rect moreTouch;
    std::vector<std::pair<int, std::shared_ptr<void>>> ext;
};

DisplayObject::DisplayObject(Skin skin) : skin_(std::move(skin)) {
    // An object built by code keeps the defaults, and its creator sets name, size and place.
    if (!skin_) return;
    setName(skin_->name);
    setHome({skin_->x, skin_->y});
    setPosition(home_);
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
    // Turning timerOpened_ off also stops an update() in progress: if a Frame listener clears the
    // object, the timers are skipped.
    touchEnabled = timerOpened_ = false;
    // Extra is emptied but not destroyed, because this may run inside a dispatch of its own
    // events.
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

void DisplayObject::removeFromParent(Cleanup cleanup) {
    if (Control* parent = getParent()) parent->removeChild(*this, cleanup);
}

void DisplayObject::changeParent(Control& parent) {
    require(parentNode(), "changeParent: the object has no parent");
    Vec2 place = parentNode()->convertToWorldSpace(getPosition());
    // Keeps the object alive while it has no parent.
    Ref<DisplayObject> self = this;
    removeFromParent(Cleanup::no);
    if (!dynamic_cast<Control*>(this)) stopActionsBelow(*this);
    parent.addChild(self);
    // Set after addChild(), whose first call runs initLayout() and might move the object. Without
    // scaling, (10, 20) in a parent at (100, 50) is (110, 70) in the window, and becomes (50, 10)
    // in a parent at (60, 60).
    setPosition(parent.convertToNodeSpace(place));
}

void DisplayObject::setTop() {
    if (!parentNode()) return;
    // The value stays the same, but setting it again is what brings the object in front of its
    // equals.
    setZOrder(getZOrder());
    addToStageCallback();
}

// ---- touch

bool DisplayObject::touch(TouchRecord& touch) {
    if (touchEnabled && isVisible()) dispatch(Event::TouchEvent{touch, *this});
    // Returned even if nothing was reported here, so a parent can still report the touch.
    return touchParent;
}

bool DisplayObject::answersTouches() { return events().hasListener<Event::TouchEvent>(); }

Rect DisplayObject::getTouchBox() const {
    Rect box = getBoundingBox(), more = extra_ ? extra_->moreTouch : Rect{};
    return {box.x + more.x, box.y + more.y, box.width + more.width, box.height + more.height};
}

void DisplayObject::adjustTouchBox(float left, float bottom, float right, float top) {
    // Replaces earlier adjustments. With 10, 5, 20, 5, a box at (100, 100) of 50 x 40 becomes one
    // at (90, 95) of 80 x 50: its right edge goes from 150 to 170.
    setBBXYWH({-left, -bottom, left + right, bottom + top});
}

void DisplayObject::setBBXYWH(const Rect& more) { extra().moreTouch = more; }

// ---- events and time

EventDispatcher& DisplayObject::events() { return extra().events; }

Scope& DisplayObject::lifetime() {
    // Extra may be created only now, after onClear(), and its new scope would be open.
    if (dead()) extra().lifetime.close();
    return extra().lifetime;
}

std::shared_ptr<void>& DisplayObject::extPlace(int type) {
    for (auto& [known, thing] : extra().ext) {
        if (known == type) return thing;
    }
    // The reference lasts only until another type is added, as the vector may move its entries;
    // the attached object itself stays put.
    return extra_->ext.emplace_back(type, nullptr).second;
}

Ref<TimerRecord> DisplayObject::addTimer(TimerCall func, double interval, int times) {
    openTimer();
    return extra().timers.addTimer(std::move(func), interval, times);
}

void DisplayObject::delTimer(const Ref<TimerRecord>& timer) {
    if (timer) timer->clear();
}

void DisplayObject::openTimer() {
    require(!dead(), "a cleared object has no clock");
    // Creates Extra, which update() then uses without a check.
    extra();
    timerOpened_ = true;
    Node::setUpdating(true);
}

void DisplayObject::closeTimer() {
    timerOpened_ = false;
    // Frames go on for a widget that asked for them itself through setUpdating().
    Node::setUpdating(updatesItself_);
    if (extra_) extra_->timers.clear();
}

void DisplayObject::setUpdating(bool on) {
    updatesItself_ = on;
    Node::setUpdating(on || timerOpened_);
}

// An override must call this one, or the object's Frame events and timers stop.
void DisplayObject::update(float seconds) {
    if (timerOpened_) extra_->events.dispatch(Event::Frame{seconds});
    if (timerOpened_) extra_->timers.pass(seconds);  // a listener may have called closeTimer()
}

Ref<engine::Action> DisplayObject::delayCall(Call<void()> run, float delay) {
    return performWithDelay(*this, std::move(run), delay);
}

void DisplayObject::stopActionsBelow(Node& node) {
    node.stopAllActions();
    node.eachNode(stopActionsBelow);
}

// ---- look

void DisplayObject::shader(const std::string& program, Shader::Values values) {
    Shader::setShader(*this, program, std::move(values));
}

void DisplayObject::setEffect(int effect) { Shader::setEffect(*this, effect); }

void DisplayObject::setCascadeOpacityEnabled(bool on) {
    Node::setCascadeOpacityEnabled(on);
    auto* control = dynamic_cast<Control*>(this);
    // Each child calls this for its own children, so the whole tree of display objects below
    // changes.
    if (control) control->eachChild([&](DisplayObject& child) { child.setCascadeOpacityEnabled(on); });
}

Ref<engine::Action> performWithDelay(engine::Node& node, Call<void()> run, float delay) {
    require(!node.dead(), "performWithDelay: the node has been cleared");
    return node.runAction(engine::sequence(engine::delay(delay), engine::call(std::move(run))));
}

Ref<engine::Action> schedule(engine::Node& node, Call<void()> run, float interval) {
    require(!node.dead(), "schedule: the node has been cleared");
    // The delay comes first: with an interval of 2, the calls come at 2, 4, 6 and so on.
    auto once = engine::sequence(engine::delay(interval), engine::call(std::move(run)));
    return node.runAction(engine::repeatForever(once));
}

void bindClickEvent(DisplayObject& object, Call<void(const TouchRecord&)> tapped) {
    // Each binding has its own `began`. A finger that leaves and returns doesn't tap, since only a
    // new touch sets it again. DisplayObject::touch() reports nothing until touchEnabled is on,
    // which isn't done here.
    object.on<Event::TouchEvent>([tapped, began = false](const Event::TouchEvent& event) mutable {
        TouchPhase phase = event.touch.etype;
        if (phase == TouchPhase::began) began = true;
        else if (phase == TouchPhase::out) began = false;
        else if (phase == TouchPhase::ended && std::exchange(began, false)) tapped(event.touch);
    });
}

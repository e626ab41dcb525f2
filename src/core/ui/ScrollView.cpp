#include "core/ui/ScrollView.h"

#include "core/Platform.h"
#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"
#include "platform/engine/Input.h"

static const WidgetKind scrollView = widgetKind<ScrollView>("ScrollView");

static constexpr std::size_t samplesKept = 5;

void ScrollContent::setPosition(Vec2 position) { view_ ? view_->setInnerPosition(position) : place(position); }
void ScrollContent::setContentSize(Size wanted) { view_ ? view_->setInnerContentSize(wanted) : size(wanted); }

ScrollView::ScrollView(Skin skin) : Control(std::move(skin)) { clipToBounds(); }

void ScrollView::init() {
    require(getSkin() != nullptr, "a scroll view needs a layout record");
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name == "com.blanklocation") continue;
        Skin skin(getSkin(), &child);
        if (child.name == "inner") addChild(inner_ = create<ScrollContent>(skin));
        else addChild(makeWidget(skin));
    }
    require(inner_ != nullptr, "a scroll view has no \"inner\": " + getName());

    // The content covers the view; what is in it stays where it is drawn.
    Rect box = inner_->getBoundingBox(), all = box.unite({0, 0, getContentSize().width, getContentSize().height});
    inner_->size({all.width, all.height});
    inner_->setAnchorPoint(0, 0);
    inner_->place({all.x, all.y});
    inner_->eachNode([&](Node& child) { child.setPosition(child.getPosition() + Vec2{box.x - all.x, box.y - all.y}); });
    inner_->view_ = this;
}

void ScrollView::onClear() {
    if (inner_) inner_->view_ = nullptr;
    moving_ = following_ = nullptr;
    Control::onClear();
    inner_ = nullptr;
}

void ScrollView::setBounceEnabled(bool on, std::optional<bool> stillWhereItFits) {
    bounce_ = on;
    if (stillWhereItFits) stillWhereItFits_ = *stillWhereItFits;
}

void ScrollView::setInertiaScrollEnabled(bool on, std::optional<float> milliseconds) {
    inertia_ = on;
    if (milliseconds) inertiaMilliseconds_ = *milliseconds;
}

// ---- where the content may be

Vec2 ScrollView::least() const {
    Size view = getContentSize(), all = inner_->getContentSize();
    return {std::min(0.0f, view.width - all.width), std::min(0.0f, view.height - all.height)};
}

Vec2 ScrollView::clamped(Vec2 position) const {
    Vec2 low = least();
    return {std::clamp(position.x, low.x, 0.0f), std::clamp(position.y, low.y, 0.0f)};
}

void ScrollView::stopMoving() {
    if (moving_) inner_->stopAction(std::exchange(moving_, nullptr));
}

void ScrollView::moveInner(Vec2 to, float seconds, engine::Ease ease, Call<void()> then) {
    stopMoving();
    using namespace engine;
    auto tween = progress(seconds, 0, 1, [this, from = inner_->getPosition(), to](float part) { inner_->place(from + (to - from) * part); });
    moving_ = inner_->runAction(sequence(eased(ease, tween), call([this, then] {
        moving_ = nullptr;
        then();
    })));
}

void ScrollView::setInnerPosition(Vec2 position, bool animated) {
    stopMoving();
    position = clamped(position);
    if (animated) moveInner(position, SCROLL_ACTION_TIME, engine::Ease::quadOut, [this] { tell(ScrollKind::end); });
    else inner_->place(position);
}

void ScrollView::setInnerContentSize(Size size) {
    stopMoving();
    Size view = getContentSize();
    inner_->size({std::max(size.width, view.width), std::max(size.height, view.height)});
}

void ScrollView::jumpToTop() { jumpToRatioVertical(0); }
void ScrollView::jumpToBottom() { jumpToRatioVertical(1); }
void ScrollView::jumpToRatioVertical(float ratio) {
    if (direction_ != ScrollDirection::vertical) return;
    stopMoving();
    inner_->place({inner_->getPositionX(), least().y * (1 - ratio)});
}

// ---- movement

void ScrollView::tellEdges(Vec2 from, Vec2 to) {
    Ref<ScrollView> self = this;
    Vec2 low = least();
    if (from.x < 0 && to.x >= 0) tell(ScrollKind::left);
    else if (from.x >= 0 && to.x < 0) tell(ScrollKind::outLeft);
    if (from.x > low.x && to.x <= low.x) tell(ScrollKind::right);
    else if (from.x <= low.x && to.x > low.x) tell(ScrollKind::outRight);
    if (from.y < 0 && to.y >= 0) tell(ScrollKind::bottom);
    else if (from.y >= 0 && to.y < 0) tell(ScrollKind::outBottom);
    if (from.y > low.y && to.y <= low.y) tell(ScrollKind::top);
    else if (from.y <= low.y && to.y > low.y) tell(ScrollKind::outTop);
}

// Beyond an edge the content lags behind the finger, up to a limit.
static float sprung(float now, float by, float low, float limit) {
    float inside = std::clamp(now, low, 0.0f);
    float finger = inside + (now - inside) / ScrollView::BOUNCE_DECAY + by;
    inside = std::clamp(finger, low, 0.0f);
    finger = std::clamp(finger, low - limit, limit);
    return inside + (finger - inside) * ScrollView::BOUNCE_DECAY;
}

void ScrollView::scroll(Vec2 by) {
    if (!moves(ScrollDirection::horizontal)) by.x = 0;
    if (!moves(ScrollDirection::vertical)) by.y = 0;
    Vec2 from = inner_->getPosition(), low = least();
    if (stillWhereItFits_ && (by.x == 0 || low.x == 0) && (by.y == 0 || low.y == 0)) return;
    Vec2 to = clamped(from + by);
    if (bounce_) {
        float limit = MAX_BOUNCE_DELTA_SCALE * getContentSize().width;
        to = {sprung(from.x, by.x, low.x, limit), sprung(from.y, by.y, low.y, limit)};
    }
    inner_->place(to);
    tellEdges(from, to);
}

void ScrollView::autoScroll(Vec2 speed) {
    Vec2 from = inner_->getPosition(), by;
    Size view = getContentSize();
    if (inertia_ && moves(ScrollDirection::horizontal)) by.x = std::clamp(speed.x * inertiaMilliseconds_, -view.width, view.width);
    if (inertia_ && moves(ScrollDirection::vertical)) by.y = std::clamp(speed.y * inertiaMilliseconds_, -view.height, view.height);
    Vec2 to = clamped(from + by);
    if (to == from) return tell(ScrollKind::end);
    moveInner(to, BOUNCE_TIME, engine::Ease::quadOut, [this, from, to] {
        Ref<ScrollView> self = this;
        tellEdges(from, to);
        tell(ScrollKind::end);
    });
}

// ---- the finger

void ScrollView::dragTo(Vec2 point) {
    scroll(point - samples_.back().at);
    if (samples_.empty()) return;                       // a listener has ended the drag
    samples_.push_back({point, milliseconds()});
    if (samples_.size() > samplesKept) samples_.erase(samples_.begin());
}

// Touches reach the tree thinned out; the content follows the finger in each frame all the same.
void ScrollView::follow() {
    auto now = finger_ ? input().at(*finger_) : std::nullopt;
    if (now && !samples_.empty() && !(*now == samples_.back().at)) dragTo(*now);
}

void ScrollView::release(TouchRecord& touch) {
    finger_.reset();
    stopAction(std::exchange(following_, nullptr));
    if (!samples_.empty()) {
        if (!touch.cancelled) scroll(touch.p - samples_.back().at);
        if (samples_.empty() || dead()) return;
        auto passed = float(milliseconds() - samples_.front().time);
        Vec2 way = touch.p - samples_.front().at;
        autoScroll(passed > 0 && !touch.cancelled ? way / passed : Vec2{});
        samples_.clear();
        if (!dead() && !dragged_) {
            Vec2 far = touch.p - began_;
            TouchRecord told = touch;
            if (far.x * far.x + far.y * far.y > MAX_FOCUS) told.etype = TouchPhase::out;
            Control::touch(told);
        }
        if (!dead()) tell(ScrollKind::mouseEndOrOut);
        dragged_ = false;
    }
    if (!dead()) dispatch(Event::ScrollMouseEndOrOut{touch});
}

bool ScrollView::touch(TouchRecord& touch) {
    Ref<ScrollView> self = this;
    bool ends = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    if (!scrollEnabled_ && !finger_) {
        Control::touch(touch);
    } else if (touch.etype == TouchPhase::began) {
        began_ = touch.p;
        samples_.assign(1, {touch.p, milliseconds()});
        stopMoving();
        dragged_ = false;
        finger_ = touch.id;
        stopAction(following_);
        following_ = runAction(engine::repeatForever(engine::call([this] { follow(); })));
        Control::touch(touch);
        if (!dead()) tell(ScrollKind::began);
    } else if (touch.etype == TouchPhase::moved) {
        if (!finger_ || samples_.empty()) return false;
        dragTo(touch.p);
        if (dragged_ || dead()) return false;
        TouchRecord told = touch;
        Vec2 far = touch.p - began_;
        if (far.x * far.x + far.y * far.y > MAX_FOCUS) {
            dragged_ = true;
            told.etype = TouchPhase::out;
        }
        Control::touch(told);
    } else if (ends) {
        if (finger_) release(touch);
    } else {
        Control::touch(touch);
    }
    return false;
}

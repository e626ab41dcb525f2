/*
 * Shows part of a larger content node, inner_, and moves it by touch, by animation or by a call.
 * Along each axis inner_ lies between min(), which is zero or negative, and 0, so a vertical list
 * is at its top at min().y and at its bottom at 0. A touch runs through press(), dragTo() and
 * release(); scroll() moves the content with the finger, and autoScroll() then lets it glide on or
 * brings it back from past an edge. Code that places the content must call stopMoving() first, or
 * a running animation would overwrite the new position.
 */
#include "core/ui/ScrollView.h"

#include "core/Platform.h"
#include "core/ResourceLoader.h"
#include "core/base/Scene.h"
#include "core/base/Stage.h"
#include "core/base/WidgetFactory.h"
#include "core/ui/Image.h"
#include "platform/base/Errors.h"
#include "platform/engine/Renderer.h"

static const WidgetKind scrollView = widgetKind<ScrollView>("ScrollView");

// Once view_ is set, calls on the content go through the view, which clamps them. The view itself
// calls inner_->Control::setPosition() and setContentSize(), since the plain names would lead back
// here without end.
void ScrollContent::setPosition(Vec2 to) { view_ ? view_->setInnerPosition(to) : Control::setPosition(to); }
void ScrollContent::setContentSize(Size to) { view_ ? view_->setInnerContentSize(to) : Control::setContentSize(to); }

ScrollView::ScrollView(Skin skin) : Control(std::move(skin)) { clipToBounds(); }

void ScrollView::init() {
    require(getSkin() != nullptr, "a scroll view needs a layout record");
    for (const LayoutNode& child : getSkin()->children) {
        Skin skin(getSkin(), &child);
        if (child.name == "inner") addChild(inner_ = create<ScrollContent>(skin));
        else if (child.name != "com.blanklocation") addChild(makeWidget(skin));
    }
    require(inner_ != nullptr, "a scroll view has no \"inner\": " + getName());
    createContent();

    // Enlarges the content to cover the view. Its children stay where they are on the screen.
    Rect box = inner_->getBoundingBox();
    Size view = getContentSize();
    // For a view 400 high and an inner of height 300 at y = 100, low.y is 0 and the height becomes
    // 400, so the children move up by 100.
    Vec2 low{std::min(box.x, 0.0f), std::min(box.y, 0.0f)};
    inner_->setContentSize({std::max(box.maxX(), view.width) - low.x, std::max(box.maxY(), view.height) - low.y});
    inner_->setAnchorPoint(0, 0);
    inner_->setPosition(low);
    inner_->eachNode([&](Node& child) { child.setPosition(child.getPosition() + Vec2{box.x, box.y} - low); });
    // Comes last, so that the calls above reach Control directly instead of being clamped.
    inner_->view_ = this;
}

void ScrollView::createContent() { inner_->createChildren(inner_->getSkin()); }

std::vector<Skin> ScrollView::innerRecords() const {
    std::vector<Skin> records;
    for (const LayoutNode& record : inner_->getSkin()->children) records.emplace_back(getSkin(), &record);
    return records;
}

void ScrollView::onEnter() {
    Control::onEnter();
    if (Scene* scene = stage().currentScene()) scene->tapGuard().watch(*this);
}

// A node off the stage gets no touch events: without this, the next finger would continue this drag.
void ScrollView::onExit() {
    Control::onExit();
    if (!drag_.active()) return;
    drag_.end();
    inner_->Control::setPosition(clamped(inner_->getPosition()));
}

void ScrollView::onClear() {
    if (inner_) inner_->view_ = nullptr;
    drag_.end();
    moving_ = nullptr;
    Control::onClear();
}

// ---- where the content may be

Vec2 ScrollView::min() const {
    Size view = getContentSize(), all = inner_->getContentSize();
    // A view 400 high with content of 1000 gives -600. The 0 keeps the range valid for
    // std::clamp() when the content is the smaller one.
    return {std::min(0.0f, view.width - all.width), std::min(0.0f, view.height - all.height)};
}

Vec2 ScrollView::clamped(Vec2 position) const {
    Vec2 low = min();
    return {std::clamp(position.x, low.x, 0.0f), std::clamp(position.y, low.y, 0.0f)};
}

float ScrollView::scrolled() const { return vertical() ? inner_->getPositionY() - min().y : -inner_->getPositionX(); }

void ScrollView::placeInner(Vec2 position) {
    inner_->Control::setPosition(position);
    if (!dead()) innerMoved();
}

// The stopped sequence doesn't reach its last step, so the callback given to moveInner() isn't
// called.
void ScrollView::stopMoving() {
    glidesTo_.reset();
    if (moving_) inner_->stopAction(std::exchange(moving_, nullptr));
}

void ScrollView::moveInner(Vec2 to, float seconds, engine::Ease ease, Call<void()> then) {
    using namespace engine;
    stopMoving();
    auto step = [this, from = inner_->getPosition(), to = clamped(to)](float part) {
        placeInner(part == 1 ? to : from + (to - from) * part);  // exactly `to` at the end, for isTop() and others
    };
    moving_ = inner_->runAction(sequence(eased(ease, progress(seconds, 0, 1, step)), call([this, then] {
        // Cleared first, because the callback may start another move and set it again.
        moving_ = nullptr;
        then();
    })));
}

void ScrollView::setInnerPosition(Vec2 position, Motion how) {
    stopMoving();
    if (how == Motion::animated)
        moveInner(position, SCROLL_ACTION_TIME, engine::Ease::quadOut, [this] { tell(ScrollKind::end); });
    else placeInner(clamped(position));
}

void ScrollView::setInnerContentSize(Size size) {
    stopMoving();
    Size view = getContentSize();
    inner_->Control::setContentSize({std::max(size.width, view.width), std::max(size.height, view.height)});
}

// Keeps the distance from the top. With a view 400 high at y = -450, growing from 1000 to 1200
// moves y to -650 while min().y goes from -600 to -800, so 150 stay scrolled.
void ScrollView::setLength(float length) {
    Vec2 at = inner_->getPosition();
    float before = inner_->getContentSize().height;
    setInnerContentSize(vertical() ? Size{0, length} : Size{length, 0});
    setInnerPosition(vertical() ? Vec2{0, at.y + (before - inner_->getContentSize().height)} : Vec2{at.x, 0});
}

// 0 is the top and 1 the bottom: with min().y = -600, 0.25 gives -450. The ratio has to be within
// 0 to 1, as the result isn't clamped.
void ScrollView::jumpToRatioVertical(float ratio) {
    if (!vertical()) return;
    stopMoving();
    placeInner({inner_->getPositionX(), min().y * (1 - ratio)});
}

// ---- arrows at the edges

struct ScrollView::EdgeArrows {
    engine::Picture arrow, dot;
};

static bool showsRedDot(const DisplayObject& node) {
    if (!node.isVisible()) return false;
    if (auto* picture = dynamic_cast<const PictureBase*>(&node)) return picture->spriteFrameName() == "dot";
    bool found = false;
    if (auto* parent = dynamic_cast<const Control*>(&node))
        parent->eachChild([&](DisplayObject& child) { found = found || showsRedDot(child); });
    return found;
}

std::vector<ScrollView::HiddenSide> ScrollView::hiddenSides() const {
    constexpr float worthTelling = 24;  // pixels; more than the gaps around the content
    Vec2 at = inner_->getPosition(), low = min();
    std::vector<HiddenSide> edges;
    if (direction_ == ScrollDirection::horizontal) {
        if (at.x < -worthTelling) edges.push_back({{-1, 0}});
        if (at.x > low.x + worthTelling) edges.push_back({{1, 0}});
    } else if (direction_ == ScrollDirection::vertical) {
        if (at.y < -worthTelling) edges.push_back({{0, -1}});
        if (at.y > low.y + worthTelling) edges.push_back({{0, 1}});
    }
    if (edges.empty()) return edges;
    Size view = getContentSize();
    inner_->eachChild([&](DisplayObject& part) {
        Vec2 middle = part.getBoundingBox().centre() + at;
        // How far the part's middle lies outside the view, 0 within it. A middle at y = -30 gives
        // -30, and times the bottom's direction, -1, this is positive, so a dot in that part marks
        // the bottom side.
        Vec2 past = middle - Vec2{std::clamp(middle.x, 0.0f, view.width), std::clamp(middle.y, 0.0f, view.height)};
        for (HiddenSide& edge : edges)
            edge.isRed = edge.isRed || (past.x * edge.direction.x + past.y * edge.direction.y > 0 && showsRedDot(part));
    });
    return edges;
}

void ScrollView::drawAll(engine::Renderer& renderer, const engine::Paint& own, const engine::Paint& below) {
    constexpr Size arrowSize{24, 24}, dotSize{18, 18};
    constexpr float pastTheEdge = 5;  // the arrow lies in the gap between the list and its neighbours
    Control::drawAll(renderer, own, below);
    for (const HiddenSide& edge : hiddenSides()) {
        if (!edgeArrows_) {
            edgeArrows_ = std::make_shared<EdgeArrows>();
            edgeArrows_->arrow.show(frames().frame("more.down"), ResourceLoader::PRIORITY_UI);
            edgeArrows_->dot.show(frames().frame("dot"), ResourceLoader::PRIORITY_UI);
        }
        Transform there =
            below.to * Transform::move(innerPoint((1 + edge.direction.x) / 2, (1 + edge.direction.y) / 2) +
                                       edge.direction * pastTheEdge);
        // Bottom (0, -1) gives 1, 0, 0, 1, no turn, and top (0, 1) gives -1, 0, 0, -1, half a
        // turn. The dot below uses only the unturned transform, so it stays upright.
        Transform turned{-edge.direction.y, edge.direction.x, -edge.direction.x, -edge.direction.y, 0, 0};
        Vec2 corner{-arrowSize.width / 2, -arrowSize.height / 2};
        edgeArrows_->arrow.draw(renderer, {there * turned * Transform::move(corner), below.color, nullptr}, arrowSize);
        Vec2 besideArrow = edge.direction.x != 0 ? Vec2{-9, 12} : Vec2{12, -9};
        if (edge.isRed)
            edgeArrows_->dot.draw(renderer, {there * Transform::move(besideArrow), below.color, nullptr}, dotSize);
    }
}

// ---- movement

void ScrollView::tellEdges(Vec2 from, Vec2 to) {
    Vec2 low = min();
    auto edge = [&](bool was, bool is, ScrollKind reached, ScrollKind left) {
        if (was != is) tell(is ? reached : left);
    };
    edge(from.x >= 0, to.x >= 0, ScrollKind::left, ScrollKind::outLeft);
    edge(from.x <= low.x, to.x <= low.x, ScrollKind::right, ScrollKind::outRight);
    edge(from.y >= 0, to.y >= 0, ScrollKind::bottom, ScrollKind::outBottom);
    edge(from.y <= low.y, to.y <= low.y, ScrollKind::top, ScrollKind::outTop);
}

// Over the edge, the content moves less than the finger, up to a limit.
static float sprung(float now, float by, float low, float limit) {
    float inside = std::clamp(now, low, 0.0f);
    // Undoes the damping to find where the finger is, then adds its step. If BOUNCE_DECAY were
    // 0.5, 10 pixels over the edge would stand for 20, and a step of 10 would lead to 30, shown as
    // 15.
    float finger = inside + (now - inside) / ScrollView::BOUNCE_DECAY + by;
    inside = std::clamp(finger, low, 0.0f);
    finger = std::clamp(finger, low - limit, limit);
    return inside + (finger - inside) * ScrollView::BOUNCE_DECAY;
}

void ScrollView::scroll(Vec2 by) {
    if (!moves(ScrollDirection::horizontal)) by.x = 0;
    if (!moves(ScrollDirection::vertical)) by.y = 0;
    Vec2 from = inner_->getPosition(), low = min();
    // Content that fits along an axis has a min() of 0 there and stays put unless bounceIfItFits_
    // is set.
    if (by == Vec2{} || (!bounceIfItFits_ && (by.x == 0 || low.x == 0) && (by.y == 0 || low.y == 0))) return;
    Vec2 to = clamped(from + by);
    if (bounce_) {
        float limit = MAX_BOUNCE_DELTA_SCALE * getContentSize().width;
        to = {sprung(from.x, by.x, low.x, limit), sprung(from.y, by.y, low.y, limit)};
    }
    placeInner(to);
    tellEdges(from, to);
}

// The speed is in pixels per millisecond, and a fling goes at most one view's size. A speed of
// zero still matters: clamped() then brings back content that was dragged past an edge.
void ScrollView::autoScroll(Vec2 speed) {
    auto flung = [&](ScrollDirection axis, float speed, float max) {
        return moves(axis) ? std::clamp(speed * INERTIA_COEFFICIENT, -max, max) : 0;
    };
    Size view = getContentSize();
    Vec2 from = inner_->getPosition();
    Vec2 to = clamped(from + Vec2{flung(ScrollDirection::horizontal, speed.x, view.width),
                                  flung(ScrollDirection::vertical, speed.y, view.height)});
    if (to == from) return tell(ScrollKind::end);
    moveInner(to, BOUNCE_TIME, engine::Ease::quadOut, [this, from, to] {
        tellEdges(from, to);
        tell(ScrollKind::end);
    });
    constexpr float shortWay = 100;  // pixels: after a slow drag, the player already aims at a row
    // Set after moveInner(), whose stopMoving() clears it.
    if ((to - from).length() > shortWay) glidesTo_ = to;
}

// False at the end of the way, where the player sees the content stand.
bool ScrollView::isGliding() const {
    constexpr float visible = 20;  // pixels
    return glidesTo_ && (*glidesTo_ - inner_->getPosition()).length() > visible;
}

// ---- the finger

void ScrollView::press(TouchRecord& touch) {
    // Must be read before stopMoving(), which clears the target.
    bool onlyStops = isGliding();
    stopMoving();
    dragged_ = onlyStops;  // so its end is no tap, either
    finger_ = touch.id;
    nested_ = {};
    drag_.begin(*this, touch.id, touch.p, [this](Vec2 point) { dragTo(point); });
    for (Node* above = parentNode(); above; above = above->parentNode()) {
        // Tells the outer views about this one. An outer view's own press() clears nested_, so it
        // has to run before this.
        if (auto* outer = dynamic_cast<ScrollView*>(above)) outer->nested_ = this;
    }
    if (!onlyStops) Control::touch(touch);
    tell(ScrollKind::began);
}

bool ScrollView::isForNestedView(Vec2 way) const {
    auto axis = std::abs(way.x) > std::abs(way.y) ? ScrollDirection::horizontal : ScrollDirection::vertical;
    return nested_ && nested_->moves(axis) && !moves(axis);
}

void ScrollView::dragTo(Vec2 point) {
    scroll(drag_.moveTo(point));
    Vec2 way = drag_.movement();
    // MAX_FOCUS is compared with the squared distance: 3 across and 4 up count as 25. The drag is
    // checked again because handlers called by scroll() may have ended it.
    if (dragged_ || !drag_.active() || way.x * way.x + way.y * way.y <= MAX_FOCUS) return;
    if (isForNestedView(way)) {
        // Lets touch() pass the rest of this touch on to Control, though the drag is over.
        yielded_ = true;
        drag_.end();
        return autoScroll({});
    }
    dragged_ = true;
    // Control hears that the finger is out, and release() keeps the end from it, so a drag isn't
    // taken for a tap.
    TouchRecord left{.etype = TouchPhase::out, .p = point, .id = finger_};
    Control::touch(left);
}

void ScrollView::release(TouchRecord& touch) {
    Drag::Sample oldest = drag_.oldest();
    if (!touch.cancelled) dragTo(touch.p);
    if (dead()) return;
    if (drag_.active()) {
        drag_.end();
        auto passed = float(milliseconds() - oldest.time);
        // The average speed since the oldest sample: 60 pixels in 100 ms give 0.6. A cancelled
        // touch has no fling.
        autoScroll(passed > 0 && !touch.cancelled ? (touch.p - oldest.at) / passed : Vec2{});
    }
    if (!dragged_) Control::touch(touch);
    tell(ScrollKind::mouseEndOrOut);
}

bool ScrollView::touch(TouchRecord& touch) {
    // Keeps the view alive while handlers run, which may drop the last other reference.
    Ref<ScrollView> self = this;
    bool ofADrag =
        touch.etype == TouchPhase::moved || touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    if (touch.etype == TouchPhase::began) yielded_ = !scrollEnabled_;
    if (touch.etype == TouchPhase::began && scrollEnabled_) {
        press(touch);
    } else if (!ofADrag || !drag_.active()) {
        // not for a drag that began outside the view
        if (!ofADrag || !scrollEnabled_ || yielded_) Control::touch(touch);
    } else if (touch.etype == TouchPhase::moved) {
        dragTo(touch.p);
        if (!dragged_) Control::touch(touch);
    } else {
        release(touch);
    }
    return false;
}

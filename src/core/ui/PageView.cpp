/*
 * Shows one page at a time by moving a single layer that holds them all, clipped to the view. A
 * touch drags this layer, its end chooses a page, and a flip then glides there. The current page
 * changes and the event is dispatched only when a flip arrives. Adding or removing a page places
 * and names all of them again, so that names and positions match the page numbers.
 */
#include "core/ui/PageView.h"

#include "core/base/WidgetFactory.h"

static const WidgetKind pageView = widgetKind<PageView>("PageView");

static constexpr float flickDistance = 5, flickFactor = 20, edgeFactor = 2, settleSeconds = 0.3f;

PageView::PageView(Skin skin) : Control(std::move(skin)) { clipToBounds(); }

void PageView::init() {
    layer_ = create<Control>();
    layer_->setName("movenode");
    addChild(layer_);
    if (!getSkin()) return;
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name == "com.blanklocation") continue;
        Skin skin(getSkin(), &child);
        // Images go behind the layer with the pages and don't move with it.
        if (child.type.starts_with("Image")) addChild(makeWidget(skin), -1);
        else if (child.type == "Container") addUnit(model_ = skin);
    }
}

// Ends the drag, as a node that has left the stage gets no touch events.
void PageView::onExit() {
    Control::onExit();
    if (!drag_.active()) return;
    drag_.end();
    setUnitsPos(placeOf(clampedPage(current_)));
}

void PageView::onClear() {
    pages_.clear();
    Control::onClear();
}

Control* PageView::unit(int page) const {
    return page >= 1 && page <= unitNum() ? pages_[std::size_t(page - 1)].get() : nullptr;
}

// With a width of 300, page 1 is shown at x = 0 and page 3 at x = -600.
Vec2 PageView::placeOf(int page) const { return {float(1 - page) * getContentSize().width, 0}; }
// Rounds to the closest page: at x = -400 and a width of 300, floor(0.5 + 1.33) + 1 = 2.
int PageView::nearest() const { return int(std::floor(0.5f - getUnitsPos().x / getContentSize().width)) + 1; }

void PageView::placePages() {
    for (int page = 1; page <= unitNum(); ++page) {
        unit(page)->setName("unit" + std::to_string(page));
        // The opposite of the layer's position for that page, so the two add up to 0 in the view.
        unit(page)->setPosition(-placeOf(page));
    }
    layer_->setContentSize({getContentSize().width * float(unitNum()), getContentSize().height});
}

Control& PageView::addUnit(Skin record) {
    auto page = create<Control>();
    page->setContentSize(getContentSize());
    if (!record) record = model_;
    if (record) page->addChild(makeWidget(record));
    layer_->addChild(page);
    pages_.push_back(page);
    placePages();
    // Turns the initial 0 into 1 once there is a page.
    current_ = clampedPage(current_);
    return *page;
}

void PageView::removeUnit(std::optional<int> which) {
    int page = which.value_or(unitNum());
    if (unitNum() <= 1 || !unit(page)) return;
    layer_->removeChild(*unit(page));
    pages_.erase(pages_.begin() + page - 1);
    placePages();
    if (!which || current_ > unitNum()) flipTo(unitNum(), 0.2f);
}

// A count below 1 leaves one page. As removeUnit() refuses to remove the last page, the second
// loop would otherwise never end.
void PageView::setUnitNum(int count, Skin record) {
    while (unitNum() < count) addUnit(record);
    while (unitNum() > std::max(1, count)) removeUnit();
}

void PageView::flipTo(int page, float seconds) {
    using namespace engine;
    // Also drops the end of an earlier flip, so a flip that is replaced dispatches no event.
    layer_->stopAllActions();
    layer_->runAction(sequence(moveTo(seconds, placeOf(page)), call([this, page] {
        // The page may have been removed during the flip.
        if (!unit(page)) return;
        current_ = page;
        dispatch(Event::FlipUnitEvent{page, getUnitsPos()});
    })));
}

void PageView::selectUnit(int page, float seconds) {
    if (unit(page)) flipTo(page, seconds);
}

// Moves half as fast beyond the first and the last page.
void PageView::follow(Vec2 point) {
    drag_.moveTo(point);
    // Stays set for the rest of the touch, even if the finger returns to its start.
    swiped_ |= std::abs(drag_.movement().x) > swipeDistance || std::abs(drag_.movement().y) > swipeDistance;
    float by = drag_.movement().x;
    bool outside = (current_ <= 1 && by > swipeDistance) || (current_ >= unitNum() && by < -swipeDistance);
    // Only the part beyond swipeDistance is halved, so the layer doesn't jump at the threshold: 40
    // beyond it counts as 20.
    if (outside) by = std::copysign(swipeDistance + (std::abs(by) - swipeDistance) / edgeFactor, by);
    setUnitsPos(layerStart_ + Vec2{by, 0});
}

void PageView::settle(Vec2 point) {
    drag_.end();
    float movedInAll = point.x - drag_.start().x, movedLately = std::abs(point.x - drag_.oldest().at.x);
    if (movedInAll == 0 && getUnitsPos() == placeOf(current_)) return;  // a tap on a page that doesn't move
    if (pages_.empty()) return flipTo(1, settleSeconds);
    // The layer was pulled past an end, so it returns quickly to the first or last page.
    if (!unit(nearest())) return flipTo(clampedPage(nearest()), 0.1f);
    if (std::abs(movedInAll) <= swipeDistance || movedLately <= flickDistance) return flipTo(nearest(), settleSeconds);
    // A flick turns one page from where the drag began, and a faster one takes less time: 50 moved
    // lately gives 20 / (50 + 50) = 0.2 s, 150 gives 0.1 s.
    flipTo(clampedPage(current_ + (movedInAll < 0 ? 1 : -1)), flickFactor / (movedLately + 2.5f * flickFactor));
}

bool PageView::isGliding() const {
    constexpr float visible = 20;  // pixels
    return !drag_.active() && (getUnitsPos() - placeOf(nearest())).length() > visible;
}

bool PageView::touch(TouchRecord& touch) {
    // Keeps the view alive until the return, even if a handler called on the way drops it.
    Ref<PageView> self = this;
    bool ends = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    if (enabled && (touch.etype == TouchPhase::began || (touch.etype == TouchPhase::moved && !drag_.active()))) {
        // Must be asked before the drag begins, since isGliding() is false during a drag.
        swiped_ = isGliding();  // then the end of this touch is no tap
        layer_->stopAllActions();
        layerStart_ = getUnitsPos();
        // The flip stopped above never reached its end, so the current page is taken from the
        // position.
        if (!pages_.empty()) current_ = clampedPage(nearest());
        drag_.begin(*this, touch.id, touch.p, [this](Vec2 point) { follow(point); });
    }
    if (drag_.active() && touch.etype == TouchPhase::moved) follow(touch.p);
    if (drag_.active() && ends) settle(touch.p);
    // The flag is read and reset only at the touch's end; earlier phases leave it set.
    return routeTouch(*this, *layer_, touch, ends && std::exchange(swiped_, false));
}

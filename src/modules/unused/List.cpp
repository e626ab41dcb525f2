/*
 * A list that scrolls along one axis, its items being children of moveNode_. Positions count from
 * 1 and follow items_; after each change layOut() places the items anew and works out min_, the
 * lower end of the scroll range, whose upper end is 0. A touch goes through touch() to follow()
 * while the finger moves and to release() when it ends, which lets the list glide on or brings it
 * back into the range. init() has to run before items are added, because it creates moveNode_ and
 * finds the model for new items.
 */
#include "modules/unused/List.h"

#include "core/base/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind list = widgetKind<List>("List");

// Beyond the ends the list moves 1 pixel for 2.5 of the finger.
static constexpr float bandFactor = 2.5f;
static constexpr float minFling = 5, flingFactor = 10, flingSeconds = 0.8f, overshoot = 100, returnSeconds = 0.2f;

List::List(Skin skin) : Control(std::move(skin)) { clipToBounds(); }

void List::init() {
    require(getSkin() != nullptr, "a list needs a layout record");
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name == "com.blanklocation") continue;
        Skin skin(getSkin(), &child);
        // The image is built at once, as the ground. The container is only remembered, and
        // addItem() builds items from it.
        if (child.type.starts_with("Image")) listBg_ = addChild(makeWidget(skin)).get();
        else if (child.type == "Container") model_ = skin;
    }
    moveNode_ = create<Control>();
    moveNode_->setName("movenode");
    addChild(moveNode_);
    layOut(true);
}

// Outside the stage the list isn't told when a touch ends.
void List::onExit() {
    Control::onExit();
    if (!drag_.active()) return;
    drag_.end();
    // Jumps back into the range at once, since release() won't be called for this touch.
    setItemsPos(at(inside(along(getItemsPos()))));
}

void List::onClear() {
    items_.clear();
    Control::onClear();
}

// ---- items

Control* List::getItemByNum(int position) const {
    return position >= 1 && position <= getItemCount() ? items_[std::size_t(position - 1)].get() : nullptr;
}

DisplayObject* List::getItem(int position, std::string_view child) const {
    require(getItemByNum(position), "invalid num");
    return getItemByNum(position)->getChild(child);
}

int List::addItem(Ref<Control> item, std::optional<int> position) {
    if (!item) item = create<Control>(model_);
    // Positions outside the list are moved to its ends: with 3 items, 9 becomes 4 and 0 becomes 1.
    int number = std::clamp(position.value_or(getItemCount() + 1), 1, getItemCount() + 1);
    item->setName("new");  // layOut() numbers them
    moveNode_->addChild(item);
    items_.insert(items_.begin() + (number - 1), item);
    layOut(false);
    return number;
}

// Leaves the layout to the caller, so that many items can go with a single layOut().
void List::takeOut(int position) {
    require(getItemByNum(position), "invalid num");
    moveNode_->removeChild(*getItemByNum(position));
    items_.erase(items_.begin() + position - 1);
}

void List::removeItem(std::optional<int> position) {
    if (items_.empty()) return;
    takeOut(position.value_or(getItemCount()));
    layOut(true);
}

void List::removeBackItem(std::optional<int> first) {
    // Removes from the end, so earlier positions stay valid: with 5 items and first = 3, items 5,
    // 4 and 3 go. Unlike in removeItem(), an empty list is an error here.
    int from = first.value_or(getItemCount());
    require(getItemByNum(from), "invalid num");
    while (getItemCount() >= from) takeOut(getItemCount());
    layOut(false);
}

void List::removeAllItem() {
    while (!items_.empty()) takeOut(getItemCount());
    layOut(true);
}

void List::setItemNum(int count) {
    require(count >= 0, "invalid num");
    while (getItemCount() < count) addItem();
    while (getItemCount() > count) removeItem();
}

// ---- layout

void List::setBgVisible(bool on) {
    require(bool(listBg_), "the list has no ground");
    listBg_->setVisible(on);
}

void List::setContentSize(Size size) {
    Control::setContentSize(size);
    // There is nothing to lay out before init() has made moveNode_.
    if (moveNode_) layOut(true);
}

// Turns a place on the scroll axis into a point and keeps the other coordinate.
Vec2 List::at(float along) const {
    return vertical_ ? Vec2{moveNode_->getPositionX(), along} : Vec2{along, moveNode_->getPositionY()};
}

// The nearest place within the scroll range. A list too short to scroll has just one: min_ if
// vertical, which puts the first item at the top, else 0.
float List::inside(float place) const {
    if (isScrollable_) return std::clamp(place, min_, 0.0f);
    return vertical_ ? min_ : 0;
}

// Vertical lists stack their items upwards from the last. A fling ends, because it was meant for the old items.
void List::layOut(bool toTheStart) {
    bool wasFlung = moveNode_->numberOfRunningActions() > 0;
    moveNode_->stopAllActions();
    float length = 0;
    for (int i = getItemCount(); i >= 1; --i) {
        Control& item = *getItemByNum(i);
        // Names count from the last item: of three, the first is "item2" and the last "item0".
        item.setName("item" + std::to_string(getItemCount() - i));
        Size size = item.getContentSize();
        if (vertical_) item.setPositionY(length + gap_);
        else item.setPositionX(margin_ + float(i - 1) * (size.width + gap_));
        length += (vertical_ ? size.height : size.width) + gap_;
    }
    // Three items of 100 with gap 10 and margin 5 give 330 + 10 - 10 = 330. In a vertical view of
    // 200, min_ is then 200 - 330 - 10 = -140.
    length += 2 * margin_ - (items_.empty() ? 0 : gap_);
    Size view = getContentSize();
    moveNode_->setContentSize(vertical_ ? Size{view.width, length} : Size{length, view.height});
    isScrollable_ = length > (vertical_ ? view.height : view.width);
    float minBefore = min_;
    min_ = vertical_ ? view.height - length - (items_.empty() ? 0 : gap_) : view.width - length;
    // A vertical list starts at min_, a horizontal one at 0. The latter needs no shift when its
    // length changes, because its items are placed from the left.
    if (toTheStart) moveNode_->setPosition(0, vertical_ ? min_ : 0);
    else if (vertical_) moveNode_->setPositionDelta(0, min_ - minBefore);  // the top stays in place
    // The stopped movement may have left the list beyond an end. Without one the place is kept, as
    // a finger may be holding it there.
    if (wasFlung) setItemsPos(at(inside(along(getItemsPos()))));
}

// ---- to an item

void List::slide(float to, float seconds) {
    moveNode_->runAction(eased(engine::Ease::sineOut, engine::moveTo(seconds, at(to))));
}

void List::showBottom() {
    if (isScrollable_) moveNode_->setPositionY(0);
}

void List::turnPage(Page way, int count) {
    using namespace engine;
    require(!items_.empty(), "the list has no page to turn");
    Size item = items_.front()->getContentSize();
    float from = along(getItemsPos()), to = from + float(way * count) * (along({item.width, item.height}) + gap_);
    bool atTheEnd = !vertical_ && (way == UI_LIST_PAGE_LEFT ? from >= 0 : from <= min_);
    if (isScrollable_ && !atTheEnd) return slide(vertical_ ? to : std::clamp(to, min_, 0.0f), returnSeconds);
    // At the end, or with nothing to scroll, the list only twitches and returns to where it was.
    float nudge = way == UI_LIST_PAGE_LEFT ? 10 : -9;
    moveNode_->runAction(sequence(moveBy(0.1f, {nudge, 0}), eased(Ease::sineInOut, moveBy(0.1f, {-nudge, 0}))));
}

void List::showTopItem(int position) {
    Control* item = getItemByNum(position);
    if (!item || !isScrollable_) return;
    moveNode_->stopAllActions();
    if (vertical_) {
        if (position > 1) moveNode_->setPositionDelta(0, items_.front()->getPositionY() - item->getPositionY() + gap_);
        return;
    }
    float width = item->getContentSize().width, half = getContentSize().width / 2, free = half - margin_ - width / 2;
    // Counts the items too near the start to be centred. With a view of 500, items of 100, gap 10
    // and margin 5, free is 195 and the count 2: items 1 and 2 show the start, the last two the
    // end, and item 3, at 225, slides to 250 - 225 - 50 = -25.
    int leftOfTheMiddle = free > 0 ? int(free / (width + gap_)) + 1 : 0;
    if (position <= leftOfTheMiddle) slide(0, 0.2f);
    else if (position > getItemCount() - leftOfTheMiddle) slide(min_, 0.3f);
    else slide(half - item->getPositionX() - width / 2, 0.3f);
}

// ---- the finger

void List::follow(Vec2 point) {
    drag_.moveTo(point);
    swiped_ |= std::abs(drag_.movement().x) > swipeDistance || std::abs(drag_.movement().y) > swipeDistance;
    float now = along(getItemsPos());
    // On crossing an end both anchors are taken anew, so the slower movement begins without a
    // jump: from 4, another 25 pixels of the finger lead to 14. It stays slow until the next
    // touch, even back inside the range.
    if (!banded_ && (now < min_ || now > 0)) {
        banded_ = true;
        nodeAnchor_ = now;
        fingerAnchor_ = along(point);
    }
    setItemsPos(at(nodeAnchor_ + (along(point) - fingerAnchor_) / (banded_ ? bandFactor : 1)));
}

void List::release(Vec2 point) {
    using namespace engine;
    drag_.end();
    float now = along(getItemsPos()), home = inside(now);
    // Released beyond an end: return, and no fling.
    if (now != home) return void(moveNode_->runAction(moveTo(returnSeconds, at(home))));

    // The movement since the oldest point that drag_ still holds. A finger that rests before it
    // lifts gives little here and causes no fling.
    float lately = along(point - drag_.oldest().at);
    bool flung = std::abs(along(point) - fingerAnchor_) > swipeDistance && std::abs(lately) > minFling;
    if (!isScrollable_ || !flung) return;
    float fling = lately * flingFactor, end = std::clamp(now + fling, min_, 0.0f);
    if (end == now + fling) return slide(end, flingSeconds);
    // From -100 with fling -600 and min_ -400, end is -400 and part 0.5: the list runs to -450 in
    // 0.4 s, then back to -400. fling can't be 0 here, as `lately` is above minFling in size.
    float part = (end - now) / fling;  // the part of the fling before the list's end
    auto beyond = moveTo(flingSeconds * part, at(end + std::copysign(overshoot * part, fling)));
    moveNode_->runAction(sequence(eased(Ease::sineOut, beyond), moveTo(returnSeconds, at(end))));
}

bool List::touch(TouchRecord& touch) {
    // Keeps the list alive if a handler called below lets go of it.
    Ref<List> self = this;
    bool ends = touch.etype == TouchPhase::ended || touch.etype == TouchPhase::out;
    // A move without an active drag starts one too. Both anchors must be set before follow() uses
    // them.
    if (enabled && (touch.etype == TouchPhase::began || (touch.etype == TouchPhase::moved && !drag_.active()))) {
        moveNode_->stopAllActions();
        nodeAnchor_ = along(getItemsPos());
        fingerAnchor_ = along(touch.p);
        banded_ = swiped_ = false;
        drag_.begin(*this, touch.id, touch.p, [this](Vec2 point) { follow(point); });
    }
    if (drag_.active() && touch.etype == TouchPhase::moved) follow(touch.p);
    if (drag_.active() && ends) release(touch.p);
    // swiped_ is read and reset only when the touch ends, so routeTouch() learns then whether it
    // was a swipe.
    return routeTouch(*this, *moveNode_, touch, ends && std::exchange(swiped_, false));
}

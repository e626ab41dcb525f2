/*
 * Keeps each item both as a child of the inner node and in items_, which holds the order.
 * Inserting and removing change just these two; refresh() then numbers the items, places them and
 * sets the length to scroll. Until it runs, names and places are out of date. frameLoad() spreads
 * the filling over many frames with a repeating action, held in filling_ so that a new filling or
 * clearAllItems() can stop it.
 */
#include "core/ui/ListView.h"

#include "core/base/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind listView = widgetKind<ListView>("ListView");

void ListView::onClear() {
    items_.clear();
    filling_ = nullptr;
    ScrollView::onClear();
}

Skin ListView::model(std::string_view name) const {
    if (name.empty() && !models_.empty()) return models_.front();
    // Searches from the back, so of several models with one name the last is used. An empty name
    // gets here only if the list has no models, and then fails.
    for (auto model = models_.rbegin(); model != models_.rend(); ++model)
        if ((*model)->name == name) return *model;
    fail("no model " + std::string(name) + " in the list " + getName());
}

std::size_t ListView::indexOf(int position) const {
    // In a list of 5 items, position 1 gives index 0 and -1 gives 4. Position 6 gives 5, the place
    // behind the last item, which is valid for inserting but not for removing. Position 0 gives -1
    // and fails.
    int index = position < 0 ? getItemNum() + position : position - 1;
    if (index < 0 || index > getItemNum()) fail("no place " + std::to_string(position) + " in the list " + getName());
    return std::size_t(index);
}

DisplayObject* ListView::getItem(int position) const {
    return position >= 1 && position <= getItemNum() ? items_[std::size_t(position - 1)].get() : nullptr;
}

Ref<DisplayObject> ListView::insertItemModel(Refresh when, std::string_view name, Position position) {
    return insertItemBySkin(model(name), when, position);
}

Ref<DisplayObject> ListView::insertItemBySkin(const Skin& skin, Refresh when, Position position) {
    return insertItem(makeWidget(skin), when, position);
}

Ref<DisplayObject> ListView::insertItem(Ref<DisplayObject> item, Refresh when, Position position) {
    // The position is checked before anything is changed. Inserting at -1 puts the item before the
    // last one, while no position puts it at the end.
    std::size_t at = position ? indexOf(*position) : items_.size();
    item->setName("new" + std::to_string(++temporaryNames_));  // until refresh() numbers the items
    inner().addChild(item);
    items_.insert(items_.begin() + std::ptrdiff_t(at), item);
    if (when == Refresh::now) refresh();
    return item;
}

void ListView::removeItem(Refresh when, Position position) {
    // Without a position the last item goes; an empty list fails in indexOf().
    std::size_t at = indexOf(position.value_or(-1));
    if (at == items_.size()) fail("no such item in the list " + getName());
    // Holds the item, which removeChild() still needs after it has left items_.
    Ref<DisplayObject> item = items_[at];
    items_.erase(items_.begin() + std::ptrdiff_t(at));
    inner().removeChild(*item);
    if (when == Refresh::now) refresh();
}

void ListView::clearAllItems() {
    // A filling that went on would add items to the emptied list.
    stopFrameLoad();
    while (!items_.empty()) removeItem(Refresh::later);
    refresh();
}

void ListView::removeAllItems(Refresh when) {
    items_.clear();
    inner().removeAllChildren();
    if (when == Refresh::now) refresh();
}

void ListView::setItemNum(int count, Refresh when, std::string_view name, Position position) {
    setItemNumBySkin(count, when, model(name), position);
}

void ListView::setItemNumBySkin(int count, Refresh when, const Skin& skin, Position position) {
    // The same position is used for each step: reducing 5 items to 3 at position 1 removes the
    // first two.
    require(count >= 0, "a list can't have fewer than no items");
    while (getItemNum() > count) removeItem(Refresh::later, position);
    while (getItemNum() < count) insertItemBySkin(skin, Refresh::later, position);
    if (when == Refresh::now) refresh();
}

void ListView::refresh() {
    auto extent = [&](const Rect& box) { return vertical() ? box.height : box.width; };
    // The loop adds a gap after each item, so one is taken off here. Three items 50 high with gaps
    // of 5 need 5 + 5 - 5 + 3 * 55 = 170.
    float length = items_.empty() ? 0 : top_ + bottom_ - gap_;
    for (auto& item : items_) length += extent(item->getBoundingBox()) + gap_;

    // At least the view's height, so that a short list starts at the top and not at the bottom.
    float height = std::max(length, getContentSize().height), along = top_;
    for (int number = 0; auto& item : items_) {
        item->setName("item" + std::to_string(++number));
        Rect box = item->getBoundingBox();
        // Moves the item by the distance from its box's present lower edge to the wanted one, so
        // its anchor doesn't matter. With a height of 300, a first item 50 high gets its lower
        // edge at 300 - 5 - 50 = 245.
        if (vertical()) item->setPositionY(item->getPositionY() - box.y + height - along - box.height);
        else item->setPositionX(item->getPositionX() - box.x + along);
        along += extent(box) + gap_;
    }
    setLength(length);
}

void ListView::setDirection(ScrollDirection direction, Refresh when) {
    require(direction == ScrollDirection::vertical || direction == ScrollDirection::horizontal, "a list goes one way");
    if (direction == this->direction()) return;
    ScrollView::setDirection(direction);
    if (when == Refresh::now) refresh();
}

void ListView::setItemInterval(float gap, Refresh when) {
    gap_ = gap;
    if (when == Refresh::now) refresh();
}

void ListView::setTopInterval(float gap, Refresh when) {
    top_ = gap;
    if (when == Refresh::now) refresh();
}

void ListView::setBottomInterval(float gap, Refresh when) {
    bottom_ = gap;
    if (when == Refresh::now) refresh();
}

Vec2 ListView::centring(int position) const {
    DisplayObject* item = getItem(position);
    require(item, "no item " + std::to_string(position) + " in the list " + getName());
    Vec2 middle = item->getBoundingBox().centre();
    Size view = getContentSize();
    // The content position that brings the item's middle to the view's middle: in a view 300 high,
    // a middle at 420 gives 150 - 420 = -270.
    return vertical() ? Vec2{0, view.height / 2 - middle.y} : Vec2{view.width / 2 - middle.x, 0};
}

void ListView::jumpToItem(int position) { setInnerPosition(centring(position)); }
void ListView::jumpToItemByAction(int position) { moveInner(centring(position), BOUNCE_TIME, engine::Ease::quadOut); }

void ListView::jumpToItemOffsetTop(int position) {
    DisplayObject* item = getItem(position);
    if (vertical() || !item) return;
    // Near the start, whole item widths are counted without gaps. In a view 600 wide, item 3 of
    // width 80 gives -160, where its box would give -175.
    bool nearTheStart = centring(position).x >= 0;
    // Item 1 is shown with the gap before it: otherwise isLeft() would be false.
    setInnerPositionX(nearTheStart ? -float(position - 1) * item->getContentSize().width : -item->getBoundingBox().x);
}

void ListView::setHideInvisible(bool on) {
    hidesInvisible_ = on;
    refreshVisbile();
}

void ListView::refreshVisbile() {
    if (!hidesInvisible_) return;
    Size view = getContentSize();
    // Scrolling makes the content's position negative: at -200, a view of 300 shows 200 to 500.
    // Content pulled past its start counts as being at 0.
    float from = std::max(0.0f, vertical() ? -inner().getPositionY() : -inner().getPositionX());
    for (auto& item : items_) {
        Rect box = item->getBoundingBox();
        item->setVisible(vertical() ? box.maxY() >= from && box.y <= from + view.height
                                    : box.maxX() >= from && box.x <= from + view.width);
    }
}

Ref<Counted> ListView::frameLoad(Call<bool(ListView&)> addOne, double rate, bool firstAtOnce) {
    require(rate > 0, "a list that is never filled");
    stopFrameLoad();
    // Rounded up to whole frames: a rate of 0.4 adds in every third frame, and a rate above 1
    // still in each frame.
    int every = int(std::ceil(1 / rate));
    // The local reference stays on this action even if addOne() starts another filling, so the
    // code below stops and returns the right one.
    Ref<engine::Action> filling = filling_ = engine::repeatForever(engine::call([=, this, frame = 0]() mutable {
        if (++frame % every != 0) return;
        Ref<engine::Action> own = filling_;  // the callback may start the next frameLoad()
        if (!addOne(*this)) stopAction(own);
    }));
    runAction(filling);
    if (firstAtOnce && !addOne(*this)) stopAction(filling);
    return filling;
}

#include "core/ui/ListView.h"

#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind listView = widgetKind<ListView>("ListView");

// The models stay in the record; the content starts empty.
ListView::ListView(Skin skin) : ScrollView(std::move(skin)) {}

void ListView::init() {
    ScrollView::init();
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name != "inner") continue;
        for (const LayoutNode& model : child.children) models_.emplace_back(getSkin(), &model);
    }
    inner().removeAllChildren();
}

void ListView::onClear() {
    items_.clear();
    hiding_ = filling_ = nullptr;
    ScrollView::onClear();
}

Skin ListView::model(std::string_view name) const {
    for (auto model = models_.rbegin(); !name.empty() && model != models_.rend(); ++model) {
        if ((*model)->name == name) return *model;
    }
    require(name.empty() && !models_.empty(), "no model " + std::string(name) + " in the list " + getName());
    return models_.front();
}

std::size_t ListView::place(int position) const {
    int place = position < 0 ? getItemNum() + position : position - 1;
    require(place >= 0, "no such place in the list " + getName());
    return std::size_t(place);
}

DisplayObject* ListView::getItem(int position) const {
    return position >= 1 && position <= getItemNum() ? items_[std::size_t(position - 1)].get() : nullptr;
}

// ---- items

void ListView::changed(bool later) {
    if (!later) refresh();
    refreshVisbile();
}

Ref<DisplayObject> ListView::insertItemModel(bool later, std::string_view name, std::optional<int> position) {
    return insertItemBySkin(model(name), later, position);
}

Ref<DisplayObject> ListView::insertItemBySkin(const Skin& skin, bool later, std::optional<int> position) {
    return insertItem(makeWidget(skin), later, position);
}

Ref<DisplayObject> ListView::insertItem(Ref<DisplayObject> item, bool later, std::optional<int> position) {
    std::size_t at = position ? place(*position) : items_.size();
    require(at <= items_.size(), "no such place in the list " + getName());
    item->setName("new" + std::to_string(++named_));    // refresh() numbers them
    inner().addChild(item);
    items_.insert(items_.begin() + std::ptrdiff_t(at), item);
    changed(later);
    return item;
}

void ListView::removeItem(bool later, std::optional<int> position, bool cleanup) {
    std::size_t at = position ? place(*position) : items_.size() - 1;
    require(at < items_.size(), "no such item in the list " + getName());
    Ref<DisplayObject> item = items_[at];
    items_.erase(items_.begin() + std::ptrdiff_t(at));
    inner().removeChild(*item, cleanup);
    changed(later);
}

void ListView::clearAllItems() {
    stopAction(std::exchange(filling_, nullptr));
    while (!items_.empty()) removeItem(true);
    refresh();
}

void ListView::setItemNum(int count, bool later, std::string_view name) {
    require(count >= 0, "a list can't have fewer than no items");
    while (getItemNum() > count) removeItem(true);
    while (getItemNum() < count) insertItemModel(true, name);
    changed(later);
}

void ListView::exchangeItem(int a, int b, bool later) {
    if (a == b || !getItem(a) || !getItem(b)) return;
    Ref<DisplayObject>& first = items_[place(a)];
    Ref<DisplayObject>& second = items_[place(b)];
    Vec2 at = first->getPosition();
    first->setPosition(second->getPosition());
    second->setPosition(at);
    std::swap(first, second);
    changed(later);
}

// ---- layout

void ListView::refresh() {
    bool down = direction() == ScrollDirection::vertical;
    Size view = getContentSize(), before = inner().getContentSize();
    Vec2 at = inner().getPosition();
    float total = items_.empty() ? 0 : top_ + bottom_ - gap_;
    for (auto& item : items_) total += (down ? item->getBoundingBox().height : item->getBoundingBox().width) + gap_;
    total = std::max(total, down ? view.height : view.width);

    float cursor = down ? total - top_ : top_;
    for (std::size_t i = 0; i < items_.size(); ++i) {
        DisplayObject& item = *items_[i];
        item.setName("item" + std::to_string(i + 1));
        Rect box = item.getBoundingBox();
        if (down) {
            cursor -= box.height;
            item.setPositionY(item.getPositionY() + cursor - box.y);
            cursor -= gap_;
        } else {
            item.setPositionX(item.getPositionX() + cursor - box.x);
            cursor += box.width + gap_;
        }
    }
    setInnerContentSize(down ? Size{view.width, total} : Size{total, view.height});
    setInnerPosition(down ? Vec2{0, at.y + before.height - total} : Vec2{at.x, 0});     // what was at the top stays there
    seenFrom_.reset();
}

void ListView::setDirection(ScrollDirection direction) {
    require(direction == ScrollDirection::vertical || direction == ScrollDirection::horizontal, "a list goes one way");
    if (direction == this->direction()) return;
    ScrollView::setDirection(direction);
    refresh();
}

void ListView::setItemInterval(float gap, bool later) { gap_ = gap, changed(later); }
void ListView::setTopInterval(float gap, bool later) { top_ = gap, changed(later); }
void ListView::setBottomInterval(float gap, bool later) { bottom_ = gap, changed(later); }

// ---- jumps

Vec2 ListView::centring(int position) const {
    DisplayObject* item = getItem(position);
    require(item, "no item " + std::to_string(position) + " in the list " + getName());
    Vec2 middle = item->getBoundingBox().centre(), low = least();
    if (direction() == ScrollDirection::vertical) return {0, std::clamp(getContentSize().height / 2 - middle.y, low.y, 0.0f)};
    return {std::clamp(getContentSize().width / 2 - middle.x, low.x, 0.0f), 0};
}

void ListView::jumpToItem(int position) { setInnerPosition(centring(position)); }
void ListView::jumpToItemByAction(int position) { moveInner(centring(position), BOUNCE_TIME, engine::Ease::quadOut, [] {}); }

void ListView::jumpToItemOffsetTop(int position) {
    DisplayObject* item = getItem(position);
    if (direction() == ScrollDirection::horizontal && item) setInnerPosition({-item->getBoundingBox().x, 0});
}

// ---- out of sight

void ListView::setHideInvisible(bool on) {
    if (on == std::exchange(hides_, on)) return;
    stopAction(std::exchange(hiding_, nullptr));
    if (on) hiding_ = runAction(engine::repeatForever(engine::call([this] { if (seenFrom_ != inner().getPosition()) refreshVisbile(); })));
}

void ListView::refreshVisbile() {
    if (!hides_) return;
    seenFrom_ = inner().getPosition();
    Size view = getContentSize();
    Rect seen{-seenFrom_->x, -seenFrom_->y, view.width, view.height};
    for (auto& item : items_) {
        Rect box = item->getBoundingBox();
        item->setVisible(box.maxY() >= seen.y && box.y <= seen.maxY() && box.maxX() >= seen.x && box.x <= seen.maxX());
    }
}

// ---- a few items a frame

void ListView::frameLoad(Call<bool(ListView&)> addOne, double rate) {
    stopAction(filling_);
    filling_ = runAction(engine::repeatForever(engine::call([this, addOne, rate, due = 0.0]() mutable {
        for (due += rate; due >= 1; --due) {
            if (addOne(*this)) continue;
            stopAction(std::exchange(filling_, nullptr));
            return;
        }
    })));
}

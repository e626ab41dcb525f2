#include "core/ui/TableView.h"

#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind tableView = widgetKind<TableView>("TableView");

static constexpr float effectDistance = 120, effectMove = 0.25f, effectFade = 0.2f, effectEach = 0.04f, effectFirst = 0.02f;

struct TableCell { int row = 0; };

TableView::TableView(Skin skin) : ScrollView(std::move(skin)) {}

void TableView::init() {
    ScrollView::init();
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name == "inner" && !child.children.empty()) model_ = Skin(getSkin(), &child.children.front());
    }
    require(model_ != nullptr, "a table has no row's model in its \"inner\": " + getName());
    cell_ = {model_->width, model_->height};
    inner().removeAllChildren();

    // Whoever moves the content (a finger, a fling, a jump), the rows follow in the same frame.
    watching_ = runAction(engine::repeatForever(engine::call([this] {
        if (!loading_ && !(watchedFrom_ == inner().getPosition())) recycle();
    })));
}

void TableView::onClear() {
    cells_.clear();
    for (auto& cell : std::exchange(spare_, {})) cell->clear();
    fill_ = {};
    loadingAction_ = watching_ = nullptr;
    ScrollView::onClear();
}

void TableView::setDirection(ScrollDirection direction) {
    require(direction == ScrollDirection::vertical || direction == ScrollDirection::horizontal, "a table goes one way");
    ScrollView::setDirection(direction);
}

void TableView::setScrollEnabledTemp(bool on) {
    scrollsAfter_ = on;
    if (!loading_) setScrollEnabled(on);
}

void TableView::setDefaultModelHeight(float height) {
    if (height == cell_.height) return;
    cell_.height = height;
    auto model = std::make_shared<LayoutNode>(*model_);
    model->height = height;
    model_ = model;
    removeAllItem();
    for (auto& cell : std::exchange(spare_, {})) cell->clear();
}

// ---- cells

int TableView::getIndex(DisplayObject& cell) { return cell.ext<TableCell>().row; }

DisplayObject* TableView::getItemByIndex(int row) const {
    for (const Cell& cell : cells_) if (cell.row == row) return cell.widget.get();
    return nullptr;
}

std::vector<Ref<DisplayObject>> TableView::getAllItems() const {
    std::vector<Ref<DisplayObject>> all;
    for (const Cell& cell : cells_) all.push_back(cell.widget);
    return all;
}

void TableView::removeAllItem() {
    for (auto cell = cells_.rbegin(); cell != cells_.rend(); ++cell) {
        inner().removeChild(*cell->widget, false);
        spare_.push_back(cell->widget);
    }
    cells_.clear();
}

void TableView::place(Cell& cell) {
    float along = float(cell.row - 1) * (extent() + gap_) + top_;
    Size all = inner().getContentSize();
    if (vertical()) cell.widget->setPosition(across_.x != 0 ? across_.x : model_->x, all.height - along - cell_.height);
    else cell.widget->setPosition(along, model_->y + across_.y);
}

void TableView::show(Cell& cell, int row) {
    cell.row = cell.widget->ext<TableCell>().row = row;
    cell.widget->setVisible(true);
    Ref<DisplayObject> widget = cell.widget;
    if (fill_) guarded(getName(), [&] { fill_(*widget, row); });
}

void TableView::refreshAllItems() {
    for (auto& widget : getAllItems()) if (fill_) fill_(*widget, getIndex(*widget));
}

void TableView::refreshItemByIndex(int row) {
    Ref<DisplayObject> widget = getItemByIndex(row);
    if (widget && fill_) fill_(*widget, row);
}

// ---- loading

int TableView::cellsWanted() const {
    float view = vertical() ? getContentSize().height : getContentSize().width;
    int cells = limit_ > 0 ? limit_ : int(std::ceil(view / std::max(1.0f, extent() + std::min(0.0f, gap_)))) + 2;
    return std::min(count_, cells);
}

void TableView::layOut() {
    Size view = getContentSize(), before = inner().getContentSize();
    Vec2 at = inner().getPosition();
    float all = count_ > 0 ? float(count_) * (extent() + gap_) - gap_ + top_ + bottom_ : 0;
    if (vertical()) {
        all = std::max(all, view.height);
        setInnerContentSize({view.width, all});
        setInnerPosition({0, at.y + before.height - all});
    } else {
        setInnerContentSize({std::max(all, view.width), view.height});
        setInnerPosition({at.x, 0});
    }
}

void TableView::setDataCount(int count, bool loadEffect) {
    require(count >= 0, "a table can't have fewer than no rows");
    if (loading_) {
        nextCount_ = {count, loadEffect};
        return;
    }
    count_ = count;
    layOut();
    load(loadEffect && effect_ != LoadEffect::none);
}

void TableView::load(bool effect) {
    loading_ = true;
    setScrollEnabled(false);
    removeAllItem();
    loaded_ = 0;
    int wanted = cellsWanted();
    if (!oneAFrame_ || wanted == 0) {
        for (int row = 1; row <= wanted; ++row) addCell(row, effect);
        if (effect && wanted > 0) return;               // the last one's arrival finishes it
        finishLoad();
        return;
    }
    loadingAction_ = runAction(engine::repeatForever(engine::call([this, wanted, effect] {
        addCell(++loaded_, effect);
        if (loaded_ < wanted) return;
        stopAction(std::exchange(loadingAction_, nullptr));
        if (!effect) finishLoad();
    })));
}

void TableView::addCell(int row, bool effect) {
    Ref<DisplayObject> widget;
    if (spare_.empty()) {
        widget = makeWidget(model_);
    } else {
        widget = spare_.front();
        spare_.erase(spare_.begin());
    }
    widget->setName("item" + std::to_string(row));
    inner().addChild(widget);
    cells_.push_back({widget, row});
    place(cells_.back());
    show(cells_.back(), row);
    if (!effect) return;
    Vec2 at = widget->getPosition();
    widget->stopAllActions();
    widget->setOpacity(0);
    widget->setPositionX(at.x + effectDistance);
    using namespace engine;
    auto arrived = call([this, last = row >= cellsWanted()] { if (last && loading_) finishLoad(); });
    widget->runAction(sequence(delay(effectFirst + effectEach * float(row - 1)),
        together(eased(Ease::sineOut, moveTo(effectMove, at)), fadeIn(effectFade)), arrived));
}

void TableView::finishLoad() {
    loading_ = false;
    setScrollEnabled(scrollsAfter_);
    if (auto next = std::exchange(nextCount_, {})) return setDataCount(next->value, next->flag);
    jumpRow_ = std::clamp(jumpRow_, 1, std::max(1, count_));
    auto jumpTo = std::exchange(nextJump_, {}).value_or(Wish{jumpRow_, false});
    if (count_ > 0) jump(std::min(jumpTo.value, count_), jumpTo.flag);
    dispatch(Event::TableViewInitFinish{});
}

void TableView::abortLoad() {
    stopAction(std::exchange(loadingAction_, nullptr));
    nextCount_.reset();
    nextJump_.reset();
    for (auto& cell : cells_) {
        cell.widget->stopAllActions();
        cell.widget->setOpacity(255);
        place(cell);
    }
    loading_ = false;
    setScrollEnabled(scrollsAfter_);
}

// ---- rows that leave and come

void TableView::recycle() {
    watchedFrom_ = inner().getPosition();
    if (cells_.empty()) return;
    float past = vertical() ? inner().getContentSize().height + watchedFrom_.y - getContentSize().height : -watchedFrom_.x;
    int cells = int(cells_.size());
    int first = std::clamp(int(std::floor((past - top_) / (extent() + gap_))), 1, std::max(1, count_ - cells + 1));
    int last = std::min(first + cells - 1, count_);
    std::vector<bool> shown(std::size_t(cells), false);
    for (const Cell& cell : cells_) if (cell.row >= first && cell.row <= last) shown[std::size_t(cell.row - first)] = true;
    int next = first;
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        if (cells_[i].row >= first && cells_[i].row <= last) continue;
        while (next <= last && shown[std::size_t(next - first)]) ++next;
        if (next > last) break;
        cells_[i].row = next;
        place(cells_[i]);
        show(cells_[i], next++);
        if (cells_.size() != std::size_t(cells)) return;        // the callback has given the table another count
    }
}

// ---- jumps

Vec2 TableView::positionFor(int row, bool middle) const {
    float along = float(row - 1) * (extent() + gap_);
    Size view = getContentSize();
    if (vertical()) return {0, view.height / 2 + cell_.height / 2 + top_ + along - inner().getContentSize().height};
    return {middle ? view.width / 2 - cell_.width / 2 - top_ - along : -along, 0};
}

void TableView::jump(int row, bool middle) {
    require(row >= 1 && row <= count_, "no row " + std::to_string(row) + " among " + std::to_string(count_) + " of " + getName());
    if (loading_) {
        nextJump_ = {row, middle};
        return;
    }
    if (jumpAnimated_ && vertical() && !middle) return tryToAdjustTvInnerPos(row);
    dispatch(Event::ScrollEvent{ScrollKind::end});
    setInnerPosition(positionFor(row, middle));
    recycle();
}

void TableView::jumpToItemTop(int row) {
    jumpRow_ = row;
    jump(row, false);
}

void TableView::jumpToItemMid(int row) { jump(row, true); }

void TableView::tryToAdjustTvInnerPos(int row) {
    Size view = getContentSize(), all = inner().getContentSize();
    if (!vertical() || all.height <= view.height) return;
    float bottom = all.height - top_ - float(row - 1) * (extent() + gap_) - cell_.height, seen = -inner().getPositionY();
    if (bottom >= seen && bottom + cell_.height <= seen + view.height) return;
    Vec2 to{0, std::clamp(view.height / 2 - cell_.height / 2 - bottom, least().y, 0.0f)};
    dispatch(Event::ScrollEvent{ScrollKind::began});
    moveInner(to, 0.5f, engine::Ease::exponentialOut, [this] { dispatch(Event::ScrollEvent{ScrollKind::end}); });
}

/*
 * Shows a long list with just enough cells to cover the view. load() sets the content's length,
 * moves to the wanted row and adds cells from firstRow() on, at once or through an action;
 * finishLoad() then settles them and starts what had to wait. Afterwards each movement of the
 * content calls recycle(), which gives cells that are out of range to the rows that came into
 * range. Rows count from 1, and loading_ keeps recycling and jumps away from a half-built table.
 */
#include "core/ui/TableView.h"

#include "core/base/TapMeaning.h"
#include "core/base/WidgetFactory.h"
#include "platform/base/Change.h"
#include "platform/base/Errors.h"

static const WidgetKind tableView = widgetKind<TableView>("TableView");

// For LoadEffect::rightLeft.
static constexpr float ITEM_X_DIS = 120, MOVE_TIME = 0.25f, FADE_TIME = 0.2f;
// The delay of the first row, and how much later each next one starts
static constexpr float DELAY_TIME_S = 0.02f, DELAY_TIME_G = 0.04f;
static constexpr float adjustSeconds = 0.5f;

// Attached to each cell through ext(); `arriving` is the slide-in action, null if the cell has
// none.
struct TableCell {
    int row = 0;
    Ref<engine::Action> arriving;
};

void TableView::createContent() {
    std::vector<Skin> records = innerRecords();
    require(!records.empty(), "a table has no row's model in its \"inner\": " + getName());
    pool_.model = records.front();
}

void TableView::onClear() {
    cells_.clear();
    pool_.clear();
    fill_ = {};
    loadingAction_ = nullptr;
    ScrollView::onClear();
}

void TableView::setDirection(ScrollDirection direction) {
    // Row places are computed along one axis, so "both" and "none" are refused.
    require(direction == ScrollDirection::vertical || direction == ScrollDirection::horizontal, "a table goes one way");
    ScrollView::setDirection(direction);
}

void TableView::setScrollEnabledTemp(bool on) {
    scrollsAfter_ = on;
    if (!loading_) setScrollEnabled(on);
}

// ---- cells

float TableView::rowStep() const { return (vertical() ? model()->height : model()->width) + gap_; }

int TableView::getIndex(DisplayObject& cell) { return cell.ext<TableCell>().row; }

DisplayObject* TableView::getItemByIndex(int row) const {
    // A search is needed because recycling leaves cells_ out of row order.
    return findIf(cells_, [&](auto& cell) { return getIndex(*cell) == row; });
}

// Stops a slide-in halfway and makes the cell opaque again. The cell's position stays where it
// was, so callers that keep the cell must call refreshItemPos() next.
static void endArrival(DisplayObject& cell) {
    Ref<engine::Action> arriving = std::exchange(cell.ext<TableCell>().arriving, nullptr);
    if (!arriving || arriving->dead()) return;
    cell.stopAction(arriving);
    cell.setOpacity(255);
}

void TableView::removeAllItem() {
    for (auto& cell : std::exchange(cells_, {})) {
        endArrival(*cell);
        pool_.putBack(*cell);
    }
}

void TableView::refreshItemPos(DisplayObject& cell) {
    const LayoutNode& record = *model();
    float start = startOf(getIndex(cell));
    if (!vertical()) return placeCell(cell, {start, record.y - record.apy.value_or(0) * record.height});
    // Rows count from the top but y grows upwards: with content 500 high, a row 80 high that
    // starts at 5 gets its lower edge at 500 - 5 - 80 = 415.
    float top = inner().getContentSize().height - start;
    placeCell(cell, {record.x - record.apx.value_or(0) * record.width, top - record.height});
}

void TableView::refreshItem(DisplayObject& cell, int row) {
    // Set before fill_ runs, so that getIndex() is right inside the callback.
    cell.ext<TableCell>().row = row;
    cell.setVisible(true);
    setTapTarget(cell, row);  // fill_ may set a better one
    guarded(getName(), [&] { fill_(cell, row); });
}

void TableView::refreshAllItems() {
    // The loop runs over a copy, so a callback may change cells_.
    for (auto& cell : getAllItems()) {
        if (cell->parentNode()) refreshItem(*cell, getIndex(*cell));  // a callback may have removed the cell
    }
}

void TableView::refreshItemByIndex(int row) {
    if (DisplayObject* cell = getItemByIndex(row)) refreshItem(*cell, row);
}

// ---- loading

int TableView::cellsWanted() const {
    float view = vertical() ? getContentSize().height : getContentSize().width;
    float min = std::max(1.0f, rowStep() - std::max(0.0f, gap_));
    // Two more cells cover rows that are cut off at the edges. With a view of 400, rows of 80 and
    // a gap of 5 this gives 400 / 80 + 2 = 7, or fewer if the list is shorter.
    return std::min(count_, int(std::ceil(view / min)) + 2);
}

int TableView::firstRow() const {
    // As rows count from 1, this is the row before the one at the view's edge: scrolled by 260,
    // with a top gap of 5 and a step of 85, it is 3, while row 4 starts at the edge.
    int beforeTheView = int(std::floor((scrolled() - top_) / std::max(1.0f, rowStep())));
    return std::clamp(beforeTheView, 1, std::max(1, count_ - cellsWanted() + 1));
}

void TableView::load(Load wanted) {
    using namespace engine;
    require(wanted.count >= 0, "a table can't have fewer than no rows");
    if (loading_) {
        nextLoad_ = wanted;
        return;
    }
    // Must come before the content is resized or moved, as recycle() would otherwise run on the
    // old state.
    loading_ = true;
    setScrollEnabled(false);
    removeAllItem();
    count_ = wanted.count;
    // The last row has no gap after it, only the bottom interval: three rows of 80 with all gaps 5
    // give 260 - 5 + 5 = 260.
    setLength(count_ > 0 ? startOf(count_ + 1) - gap_ + bottom_ : 0);
    if (!wanted.inPlace && count_ > 0) {
        stopMoving();
        setInnerPosition(placeOf(jumpRow_));
    }
    // Read only after the content has its new length and position, since it depends on both.
    first_ = firstRow();

    int cells = cellsWanted();
    bool effect = wanted.effect && effect_ != LoadEffect::none;
    auto addNext = [this, effect, row = first_]() mutable { addCell(row++, effect); };
    std::vector<Ref<Action>> steps;
    if (onePerFrame_ && !wanted.inPlace && cells > 0) steps.push_back(repeat(call(addNext), cells));
    else
        for (int i = 0; i < cells && !dead(); ++i) addNext();
    // A row's callback may have ended the table.
    if (dead()) return;
    // Lasts until the last row has arrived: for 7 cells 0.02 + 6 * 0.04 + 0.25 = 0.51 s.
    if (effect && cells > 0) steps.push_back(delay(DELAY_TIME_S + DELAY_TIME_G * float(cells - 1) + MOVE_TIME));
    // With nothing to wait for, the load ends within this call, and so TableViewInitFinish is sent
    // before it returns.
    if (steps.empty()) return finishLoad(wanted.inPlace);
    steps.push_back(call([this] { finishLoad(false); }));
    loadingAction_ = runAction(sequence(std::move(steps)));
}

void TableView::addCell(int row, bool effect) {
    using namespace engine;
    Ref<DisplayObject> cell = pool_.take();
    cell->setName("item" + std::to_string(row));
    inner().addChild(cell);
    cells_.push_back(cell);
    cell->ext<TableCell>().row = row;
    refreshItemPos(*cell);
    refreshItem(*cell, row);
    if (!effect || cell->dead()) return;
    // Built while the cell is at its final place, which becomes the target; only then is the cell
    // shifted aside.
    auto arrive = together(eased(Ease::sineOut, moveTo(MOVE_TIME, cell->getPosition())), fadeIn(FADE_TIME));
    cell->setOpacity(0);
    cell->setPositionDelta(ITEM_X_DIS, 0);
    float wait = DELAY_TIME_S + DELAY_TIME_G * float(row - first_);
    cell->ext<TableCell>().arriving = cell->runAction(sequence(delay(wait), arrive));
}

void TableView::finishLoad(bool inPlace) {
    // Cleared first, or the load() and jump() below would only be queued again.
    loading_ = false;
    loadingAction_ = nullptr;
    setScrollEnabled(scrollsAfter_);
    for (auto& cell : cells_) {
        endArrival(*cell);
        refreshItemPos(*cell);
    }
    // The waiting load sends the finish event when it ends; a waiting jump stays queued until
    // then.
    if (auto next = std::exchange(nextLoad_, {})) return load(*next);
    if (auto next = std::exchange(nextJump_, {})) jump(*next);
    else if (!inPlace) jump(jumpRow_);
    dispatch(Event::TableViewInitFinish{});
}

// Keeps the cells added so far, drops the waiting load and jump, and sends no TableViewInitFinish.
void TableView::abortLoad(bool toTheTop) {
    stopAction(std::exchange(loadingAction_, nullptr));
    nextLoad_.reset();
    nextJump_.reset();
    for (auto& cell : cells_) {
        endArrival(*cell);
        refreshItemPos(*cell);
    }
    loading_ = false;
    setScrollEnabled(scrollsAfter_);
    if (toTheTop) jumpToTop();
}

// ---- reusing cells

void TableView::recycle() {
    if (loading_ || cells_.empty()) return;
    int first = firstRow(), count = int(cells_.size());
    // Most movements stay within the same first row and end here.
    if (!changeTo(first_, first)) return;
    std::size_t spare = 0;
    for (int row = first; row < std::min(first + count, count_ + 1); ++row) {
        if (getItemByIndex(row)) continue;
        // When the first row goes from 3 to 5 with 7 cells, rows 5 to 9 keep theirs, and the cells
        // of 3 and 4 go to 10 and 11. A reused cell then counts as staying, so `spare` never has
        // to go back.
        auto stays = [&](DisplayObject& cell) { return getIndex(cell) >= first && getIndex(cell) < first + count; };
        while (spare < cells_.size() && stays(*cells_[spare])) ++spare;
        if (spare >= cells_.size()) return;
        Ref<DisplayObject> cell = cells_[spare];
        cell->ext<TableCell>().row = row;
        refreshItemPos(*cell);
        refreshItem(*cell, row);
        if (loading_ || first_ != first || int(cells_.size()) != count) return;  // the callback has changed the table
    }
}

// ---- jumps

Vec2 TableView::centring(int row) const {
    Size view = getContentSize();
    float middle = startOf(row) + (rowStep() - gap_) / 2;
    // May lie beyond the content's limits for rows near an end; the functions that move the
    // content limit it.
    return vertical() ? Vec2{0, min().y + middle - view.height / 2} : Vec2{view.width / 2 - middle, 0};
}

Vec2 TableView::placeOf(int row) const {
    // Needs at least one row, which both callers check, because std::clamp requires its lower
    // bound not to exceed the upper.
    row = std::clamp(row, 1, count_);
    return vertical() ? centring(row) : Vec2{top_ - startOf(row), 0};
}

void TableView::jump(int row) {
    if (loading_) {
        nextJump_ = row;
        return;
    }
    if (count_ == 0) return;
    row = std::clamp(row, 1, count_);
    bool animated = jumpAnimated_;
    if (!animated) setInnerPosition(placeOf(row));
    tell(ScrollKind::end);  // sent for every jump; an animated one moves afterwards
    if (animated && !dead()) tryToAdjustTvInnerPos(row);
}

void TableView::jumpToItemTop(int row) {
    // Kept as given, without a limit, so a row beyond the present count can still be reached after
    // a longer load.
    jumpRow_ = row;
    jump(row);
}

void TableView::tryToAdjustTvInnerPos(int row) {
    if (!vertical() || min().y == 0) return;
    stopMoving();
    float below = startOf(row) - scrolled();  // the distance from the view's upper edge
    // In a view of 400, a row 80 high is left alone if its upper edge is 0 to 320 below the
    // view's.
    if (below >= 0 && below + model()->height <= getContentSize().height) return;
    moveInner(centring(row), adjustSeconds, engine::Ease::exponentialOut, [this] { tell(ScrollKind::end); });
    tell(ScrollKind::began);
}

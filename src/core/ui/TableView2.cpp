/*
 * Shows groups as one column of rows and keeps cells for just a window of them. The state is
 * groups_, open_ and shown_; row numbers, distances and the length are computed from these, so a
 * change to them needs a new content length. Moving the content leads through innerMoved() to
 * recycle(), which returns unneeded cells to the pools and has addCell() fill the missing rows. A
 * tap runs the touch callback first and then refreshViewList(), which unfolds a group over several
 * frames.
 */
#include "core/ui/TableView2.h"

#include "core/base/TapMeaning.h"
#include "core/base/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind tableView2 = widgetKind<TableView2>("TableView2");

static constexpr int spareCells = 12;  // in addition to the visible ones; so in short lists every row has a cell
static constexpr float jumpSeconds = 0.5f;

// Stays with the cell when it is reused, so that its click handler isn't bound twice.
struct GroupedCell {
    RowPlace at;
    bool listens = false;
};

void TableView2::createContent() {
    for (const Skin& record : innerRecords()) {
        if (record->name == "item1") pools_[0].model = record;
        if (record->name == "item2") pools_[1].model = record;
    }
    require(model(false) && model(true), getName() + " needs the models \"item1\" and \"item2\"");
}

void TableView2::onClear() {
    fill_ = {};
    touched_ = {};
    cells_.clear();
    for (CellPool& pool : pools_) pool.clear();
    unfolding_ = nullptr;
    ScrollView::onClear();
}

void TableView2::setDirection(ScrollDirection direction) {
    require(direction == ScrollDirection::vertical, "groups stand one below the other");
}

// ---- rows

RowPlace TableView2::placeOf(int row) const {
    // With group 2 open and 3 of its rows shown, rows 1 and 2 are headers, rows 3 to 5 are the
    // group's rows, and row 6 is the header of group 3.
    if (row <= open_ || open_ == 0) return {row, row, 0};
    return row <= open_ + shown_ ? RowPlace{row, open_, row - open_} : RowPlace{row, row - shown_, 0};
}

float TableView2::startOf(int row) const {
    // Counts the rows above this one by kind: in a list with group 2 open and 3 rows shown, row 6
    // has 3 sub-rows and 2 headers above it. length() also passes rows() + 1, the place after the
    // last row.
    int subs = std::clamp(row - 1 - open_, 0, shown_), groups = row - 1 - subs;
    return TOP_INTERVAL + float(groups) * (model(false)->height + ITEM_INTERVAL) +
           float(subs) * (model(true)->height + ITEM_INTERVAL);
}

float TableView2::length() const { return groups_.empty() ? 0 : startOf(rows() + 1) - ITEM_INTERVAL + BOTTOM_INTERVAL; }

int TableView2::rowAt(float distance) const {
    // Binary search for the last row that starts at or before the distance. Rounding the middle up
    // is needed: otherwise low = middle would loop forever once high is low + 1. An empty list
    // gives 1.
    int low = 1, high = rows();
    while (low < high) {
        int middle = (low + high + 1) / 2;
        if (startOf(middle) <= distance) low = middle;
        else high = middle - 1;
    }
    return low;
}

int TableView2::cellsWanted() const {
    // The smaller model decides how many rows can fit, and the minimum of 1 avoids a division by
    // zero. A view of 400 with a smaller height of 50 wants 8 + 12 = 20 cells.
    float min = std::max(1.0f, std::min(model(false)->height, model(true)->height));
    return std::min(rows(), int(std::ceil(getContentSize().height / min)) + spareCells);
}

// ---- cells

RowPlace TableView2::getPlace(DisplayObject& cell) { return cell.ext<GroupedCell>().at; }

DisplayObject* TableView2::getItemByIndex(int row) const {
    return findIf(cells_, [&](auto& cell) { return getPlace(*cell).row == row; });
}

DisplayObject* TableView2::getItemById1(int group) const {
    return getItemByIndex(open_ > 0 && group > open_ ? group + shown_ : group);
}

void TableView2::refreshItem(DisplayObject& cell) {
    constexpr int maxInGroup = 10'000;
    RowPlace at = getPlace(cell);
    cell.setVisible(true);
    // Packs both numbers into one, so row 2 of group 3 becomes 30002. This is unique while a group
    // has fewer than 10,000 rows.
    setTapTarget(cell, at.group * maxInGroup + at.sub);
    guarded(getName(), [&] { fill_(cell, getPlace(cell)); });
}

void TableView2::refreshAllItems() {
    // Goes through a copy, because the fill callback could change cells_ meanwhile.
    for (auto& cell : std::vector(cells_))
        if (cell->parentNode()) refreshItem(*cell);
}

void TableView2::addCell(const RowPlace& at) {
    Ref<DisplayObject> cell = pools_[at.sub > 0].take();
    GroupedCell& state = cell->ext<GroupedCell>();
    state.at = at;
    // The handler looks up the cell's place at the time of the tap, so it stays right after the
    // cell moves to another row.
    if (!std::exchange(state.listens, true)) {
        bindClickEvent(*cell, [this, cell = cell.get()](const TouchRecord&) { tapped(*cell); });
    }
    cell->setName("item" + std::to_string(at.group) + "_" + std::to_string(at.sub));
    inner().addChild(cell);
    cells_.push_back(cell);
    refreshItem(*cell);
}

void TableView2::recycle() {
    // Begins one row above the view. The upper limit keeps the window full at the end of the list:
    // with 100 rows and 20 cells, first is at most 81.
    int count = cellsWanted(), first = std::clamp(rowAt(scrolled()) - 1, 1, rows() - count + 1);
    int last = first + count - 1;
    std::erase_if(cells_, [&](const Ref<DisplayObject>& cell) {
        RowPlace& at = cell->ext<GroupedCell>().at;
        // Opening or closing a group shifts the rows, so the number is worked out anew. If group 3
        // is open instead of 2, the old row 1 of group 2 gets number 3, which placeOf() now calls
        // a header; the mismatch sends the cell back to its pool.
        at.row = at.group + (at.sub ? at.sub : open_ > 0 && at.group > open_ ? shown_ : 0);
        bool stays = at.row >= first && at.row <= last && placeOf(at.row) == at;
        if (!stays) pools_[at.sub > 0].putBack(*cell);
        return !stays;
    });
    for (int row = first; row <= last && !dead(); ++row) {
        if (!getItemByIndex(row)) addCell(placeOf(row));
    }
    for (auto& cell : cells_) {
        const LayoutNode& record = *cell->getSkin();
        float y = inner().getContentSize().height - startOf(getPlace(*cell).row) - record.height;
        placeCell(*cell, {record.x - record.apx.value_or(0) * record.width, y});
    }
}

// ---- data

void TableView2::setData(std::vector<int> rowsInGroups, int openGroup) {
    // An unfolding that is still under way would go on raising shown_ for the new data.
    stopAction(std::exchange(unfolding_, nullptr));
    for (auto& cell : std::exchange(cells_, {})) pools_[getPlace(*cell).sub > 0].putBack(*cell);
    groups_ = std::move(rowsInGroups);
    open_ = openGroup >= 1 && openGroup <= int(groups_.size()) ? openGroup : 0;
    shown_ = open_ > 0 ? groups_[std::size_t(open_ - 1)] : 0;
    setInnerContentSize({0, length()});
    jumpToTop();
}

void TableView2::jumpToItemTop(int row) {
    // std::clamp would be undefined for an empty list, where rows() is 0; this form gives row 1.
    float start = startOf(std::max(1, std::min(row, rows()))) - TOP_INTERVAL;
    moveInner({0, min().y + start}, jumpSeconds, engine::Ease::linear);
}

void TableView2::scrollIntoView(int row) {
    float start = startOf(row), height = model(placeOf(row).sub > 0)->height, view = getContentSize().height;
    if (start >= scrolled() && start + height <= scrolled() + view) return;
    // Centres the row: start 600, height 40 and view 400 give 420, and the middle of that view,
    // 620, is the middle of the row.
    moveInner({0, min().y + start + (height - view) / 2}, jumpSeconds, engine::Ease::exponentialOut);
}

// ---- opening and closing

void TableView2::onTouchItemCallback(DisplayObject& cell) {
    RowPlace at = getPlace(cell);
    touched_(cell, at, at.row == open_);
}

void TableView2::tapped(DisplayObject& cell) {
    if (unfolding_) return;
    // A copy, since the callback may reuse the cell or call setData(). That is also why the group
    // is checked against groups_ only afterwards.
    RowPlace at = getPlace(cell);
    onTouchItemCallback(cell);
    bool hasRows = at.group <= int(groups_.size()) && groups_[std::size_t(at.group - 1)] > 0;
    if (!dead() && at.sub == 0 && hasRows) refreshViewList(at.group);
}

void TableView2::refreshViewList(int group) {
    using namespace engine;
    if (unfolding_ || group < 1 || group > int(groups_.size())) return;
    // The open group and a group without rows both give 0, which closes whatever is open.
    int all = group == open_ ? 0 : groups_[std::size_t(group - 1)];
    open_ = all > 0 ? group : 0;
    shown_ = 0;
    setLength(length());
    refreshAllItems();  // a group may show whether it is open
    if (all == 0 || dead()) return;

    // Adds one row per frame until the view is full; then the group scrolls to the top.
    int frames = std::min(all, int(getContentSize().height / model(true)->height) + 1);
    // A view of 400 and rows of 50 give at most 9 steps. The final step then sets shown_ to the
    // full number, so a long group doesn't take a frame for each row.
    auto addRow = [this] {
        ++shown_;
        setLength(length());
    };
    unfolding_ = runAction(sequence(repeat(call(addRow), frames), call([this, all] {
        unfolding_ = nullptr;
        shown_ = all;
        setLength(length());
        if (!dead()) jumpToItemTop(open_);
    })));
}

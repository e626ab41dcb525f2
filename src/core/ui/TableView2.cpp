#include "core/ui/TableView2.h"

#include "core/ui/WidgetFactory.h"
#include "platform/base/Errors.h"

static const WidgetKind tableView2 = widgetKind<TableView2>("TableView2");

static constexpr float unfoldSeconds = 0.2f, jumpSeconds = 0.5f;

void TableView2::init() {
    ScrollView::init();
    for (const LayoutNode& child : getSkin()->children) {
        if (child.name != "inner") continue;
        for (const LayoutNode& model : child.children) {
            if (model.name == "item1") model1_ = Skin(getSkin(), &model);
            if (model.name == "item2") model2_ = Skin(getSkin(), &model);
        }
    }
    require(model1_ && model2_, getName() + " needs the models \"item1\" and \"item2\"");
    inner().removeAllChildren();
    watching_ = runAction(engine::repeatForever(engine::call([this] { if (seenFrom_ != inner().getPosition()) update(); })));
}

void TableView2::onClear() {
    fill_ = {}, touched_ = {};
    cells_.clear();
    for (auto* spare : {&spare1_, &spare2_}) for (auto& cell : std::exchange(*spare, {})) cell->clear();
    watching_ = unfolding_ = nullptr;
    ScrollView::onClear();
}

// ---- rows

RowPlace TableView2::placeOf(int row) const {
    if (open_ == 0 || row <= open_) return {row, row, 0};
    if (row <= open_ + shown()) return {row, open_, row - open_};
    return {row, row - shown(), 0};
}

float TableView2::topOf(const RowPlace& at) const {
    float one = model1_->height + gap_, two = (model2_->height + gap_) * unfolded_;
    if (at.sub) return top_ + one * float(at.group) + two * float(at.sub - 1);
    return top_ + one * float(at.group - 1) + (open_ > 0 && at.group > open_ ? two * float(shown()) : 0);
}

float TableView2::length() const {
    if (groups_.empty()) return 0;
    return topOf({0, int(groups_.size()) + 1, 0}) - gap_ + bottom_;
}

void TableView2::place(Cell& cell) {
    float height = heightOf(cell.at);
    cell.widget->setPosition(x_ != 0 ? x_ : (cell.at.sub ? model2_ : model1_)->x, inner().getContentSize().height - topOf(cell.at) - height);
    if (cell.at.sub) cell.widget->setOpacity(int(255 * unfolded_));
}

void TableView2::layOut(bool keepTop) {
    Size view = getContentSize();
    float before = inner().getContentSize().height, y = inner().getPositionY();
    setInnerContentSize({view.width, length()});
    float now = inner().getContentSize().height;
    setInnerPosition({0, keepTop ? y + before - now : view.height - now});
    update();
}

// ---- cells

TableView2::Cell TableView2::takeCell(const RowPlace& at) {
    auto& spare = at.sub ? spare2_ : spare1_;
    Cell cell{nullptr, at};
    if (spare.empty()) {
        cell.widget = makeWidget(at.sub ? model2_ : model1_);
        DisplayObject* widget = cell.widget.get();
        bindClickEvent(*widget, [this, widget](const TouchRecord&) {
            auto cell = std::ranges::find(cells_, widget, [](const Cell& cell) { return cell.widget.get(); });
            if (cell == cells_.end()) return;
            RowPlace at = cell->at;
            bool wasOpen = at.sub == 0 && at.group == open_;
            if (at.sub == 0) refreshViewList(at.group);
            if (touched_) touched_(*widget, at, wasOpen);
        });
    } else {
        cell.widget = spare.back();
        spare.pop_back();
    }
    return cell;
}

void TableView2::putBack(Cell& cell) {
    inner().removeChild(*cell.widget, false);
    (cell.at.sub ? spare2_ : spare1_).push_back(cell.widget);
}

void TableView2::update() {
    seenFrom_ = inner().getPosition();
    float height = getContentSize().height, from = inner().getContentSize().height + seenFrom_->y - height, to = from + height;
    auto seen = [&](const RowPlace& at) { return topOf(at) + heightOf(at) >= from && topOf(at) <= to; };
    std::vector<Cell> gone;
    std::erase_if(cells_, [&](Cell& cell) {
        bool stays = cell.at.row <= rows() && placeOf(cell.at.row) == cell.at && seen(cell.at);
        if (!stays) gone.push_back(cell);
        return !stays;
    });
    for (Cell& cell : gone) putBack(cell);
    for (int row = 1; row <= rows(); ++row) {
        RowPlace at = placeOf(row);
        if (topOf(at) > to) break;
        if (!seen(at)) continue;
        if (DisplayObject* there = getItemByIndex(row)) {
            place(*std::ranges::find(cells_, there, [](const Cell& cell) { return cell.widget.get(); }));
            continue;
        }
        Cell cell = takeCell(at);
        cell.widget->setName("item" + std::to_string(at.group) + "_" + std::to_string(at.sub));
        inner().addChild(cell.widget);
        place(cell);
        cells_.push_back(cell);
        if (fill_) guarded(getName(), [&] { fill_(*cell.widget, at); });
    }
}

DisplayObject* TableView2::getItemByIndex(int row) const {
    for (const Cell& cell : cells_) if (cell.at.row == row) return cell.widget.get();
    return nullptr;
}

DisplayObject* TableView2::getItemById1(int group) const {
    for (const Cell& cell : cells_) if (cell.at.group == group && cell.at.sub == 0) return cell.widget.get();
    return nullptr;
}

void TableView2::refreshAllItems() {
    for (Cell cell : std::vector(cells_)) if (fill_) fill_(*cell.widget, cell.at);
}

void TableView2::refreshItemByIndex(int row) {
    for (Cell cell : std::vector(cells_)) if (cell.at.row == row && fill_) fill_(*cell.widget, cell.at);
}

// ---- data, opening and closing

void TableView2::setData(std::vector<int> rowsInGroups, int openGroup) {
    stopAction(std::exchange(unfolding_, nullptr));
    for (Cell& cell : std::exchange(cells_, {})) putBack(cell);
    groups_ = std::move(rowsInGroups);
    open_ = openGroup >= 1 && openGroup <= int(groups_.size()) ? openGroup : 0;
    unfolded_ = 1;
    layOut(false);
}

void TableView2::refreshViewList(int group) {
    if (unfolding_ || group < 1 || group > int(groups_.size())) return;
    bool opens = group != open_ && groups_[std::size_t(group - 1)] > 0;
    for (Cell& cell : cells_) if (cell.at.sub) putBack(cell);
    std::erase_if(cells_, [](const Cell& cell) { return cell.at.sub > 0; });
    open_ = opens ? group : 0;
    for (Cell& cell : cells_) cell.at.row = cell.at.group + (open_ > 0 && cell.at.group > open_ ? shown() : 0);
    unfolded_ = opens ? 0 : 1;
    layOut(true);
    refreshAllItems();                                  // groups may show whether they are open
    if (!opens) return;
    using namespace engine;
    unfolding_ = runAction(sequence(progress(unfoldSeconds, 0, 1, [this](float part) { unfolded_ = part, layOut(true); }), call([this] {
        unfolding_ = nullptr;
        jumpToItemTop(open_);
    })));
}

void TableView2::jumpToItemTop(int row) {
    if (row < 1 || row > rows()) return;
    float y = getContentSize().height - inner().getContentSize().height + topOf(placeOf(row)) - top_;
    moveInner({0, std::clamp(y, least().y, 0.0f)}, jumpSeconds, engine::Ease::exponentialOut, [] {});
}

/*
 * Shows the items of one bag tab as cells in a table, and keeps track of the chosen one. The list
 * entries_ holds item ids in the order shown, with 0 for a cell that has been emptied; the units
 * are looked up in Bag whenever a cell is drawn. build() must run first, as the other methods draw
 * through its table. show(), sortAgain() and reloadAll() read the tab anew, while add(), update()
 * and remove() leave the remaining items in their places.
 */
#include "modules/bag/ui/BagCells.h"

#include "config/ItemRow.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "modules/bag/BagDefine.h"
#include "modules/item/ui/ItemGrid.h"

struct BagCells::Slot : Bound {
    Child<Control> slot{this, "."};
    Child<ItemGrid> grid{this, "grid"};
    Child<DisplayObject> newFlag{this, "newFlag"};
};

// Columns count from 0 here, but the children are named from item1 on.
static DisplayObject& slotIn(DisplayObject& line, int column) {
    return *static_cast<Control&>(line).getChild("item" + std::to_string(column + 1));
}

void BagCells::build(TableView& table, int columns) {
    table_ = &table;
    columns_ = columns;
    table.setItemInterval(0);
    table.setTopInterval(0);
    table.setBottomInterval(0);
    table.setCallBack([this](DisplayObject& line, int number) {
        for (int column = 0; column < columns_; ++column) {
            showSlot(rowOf<Slot>(slotIn(line, column)), (number - 1) * columns_ + column);
        }
    });
}

// ---- showing

void BagCells::readTab() {
    // The list is built from nothing, so all gaps disappear.
    entries_.clear();
    for (const BagUnit* unit : Bag::getItemsByTabId(tab_)) {
        if (accepts(*unit)) entries_.push_back(unit->itemId);
    }
}

void BagCells::show(BagTab tab) {
    tab_ = tab;
    readTab();
    // With a tap handler set, nothing is chosen beforehand.
    choose(entries_.empty() || onTap ? 0 : entries_.front());
    showLines(true);
}

void BagCells::sortAgain() {
    // Keeps the selected place, not the item: if place 7 was chosen and 5 entries are left, the
    // choice moves to place 4. Without a choice it starts at 0.
    int place = std::max(0, placeOf(chosen_));
    readTab();
    choose(entries_.empty() ? 0 : entries_[std::min(std::size_t(place), entries_.size() - 1)]);
    showLines(false);
}

void BagCells::reloadAll() {
    readTab();
    if (placeOf(chosen_) < 0) choose(entries_.empty() || onTap ? 0 : entries_.front());
    else onChosen_();
    showLines(false);
}

// Adds empty lines up to MIN_BAG_LINE, but only as many as fit into the view.
void BagCells::showLines(bool fromTheTop) {
    constexpr float sliver = 20;  // this much of the last line may be hidden
    int inSight = int((table_->getContentSize().height + sliver) / table_->rowStep());
    // The division rounds up: 11 entries in 5 columns need (11 + 4) / 5 = 3 lines.
    int lines = std::max(std::min(BagDefine::MIN_BAG_LINE, inSight), (int(entries_.size()) + columns_ - 1) / columns_);
    table_->setFrameLoad(table_->getDataCount() == 0);  // at first the lines must be created: one per frame
    if (fromTheTop) table_->setDataCount(lines);
    else if (lines != table_->getDataCount()) table_->setDataCountInPlace(lines);
    else table_->refreshAllItems();
}

void BagCells::showSlot(Slot& slot, int place) {
    const BagUnit* unit =
        place < std::ssize(entries_) ? Bag::getBagUnitByItemId(entries_[std::size_t(place)]) : nullptr;
    std::int64_t itemId = unit ? unit->itemId : 0;
    slot.grid->setTouchable(false);
    if (unit) slot.grid->show(*unit);
    else slot.grid->clearGrid();
    if (unit) decorate(*slot.grid, *unit);
    // An empty cell has itemId 0, and so has chosen_ when nothing is selected. The test of unit
    // keeps those cells unmarked.
    slot.grid->chosen(unit && itemId == chosen_);
    slot.newFlag->setVisible(showsNewMarks && Bag::isNew(itemId));
    setHarmless(*slot.slot, !onTap);  // a tap only selects it
    ::onTap(*slot.slot, [this, itemId] {
        // Looked up at the time of the tap, since the item may have gone after the cell was drawn.
        const BagUnit* tapped = Bag::getBagUnitByItemId(itemId);
        if (!tapped) return;
        if (itemId != chosen_) {
            choose(itemId);
            table_->refreshAllItems();
        }
        onTap(*tapped);
    });
}

void BagCells::choose(std::int64_t itemId) {
    chosen_ = itemId;
    if (showsNewMarks) Bag::readItemByItemId(itemId);
    onChosen_();
}

int BagCells::placeOf(std::int64_t itemId) const {
    auto found = std::ranges::find(entries_, itemId);
    return found == entries_.end() ? -1 : int(found - entries_.begin());
}

// ---- changes

void BagCells::add(const std::vector<std::int64_t>& itemIds) {
    for (std::int64_t itemId : itemIds) {
        const BagUnit* unit = Bag::getBagUnitByItemId(itemId);
        bool belongs = unit && (tab_ == BagTab::ALL || BagTab(Item::getItemConfig(unit->itemTId).tabid) == tab_);
        if (!belongs || !accepts(*unit) || placeOf(itemId) >= 0) continue;
        // Fills the first gap, so the items already shown don't move.
        if (int gap = placeOf(0); gap >= 0) entries_[std::size_t(gap)] = itemId;
        else entries_.push_back(itemId);
        if (chosen_ == 0 && !onTap) choose(itemId);
    }
    showLines(false);
}

// Adds new items, too: one that has replaced another is reported as changed.
void BagCells::update(const std::vector<std::int64_t>& itemIds) {
    add(itemIds);
    if (contains(itemIds, chosen_)) onChosen_();
}

// Of two items at the same distance, the earlier one.
std::int64_t BagCells::nearestTo(int place) const {
    for (int distance = 1; distance < std::ssize(entries_); ++distance) {
        for (int other : {place - distance, place + distance}) {
            bool isFilled = other >= 0 && other < std::ssize(entries_) && entries_[std::size_t(other)] != 0;
            if (isFilled) return entries_[std::size_t(other)];
        }
    }
    return 0;
}

void BagCells::remove(const std::vector<std::int64_t>& itemIds) {
    // Must be read before the ids are replaced by 0, or the place would be lost and no neighbour
    // found.
    int placeOfChosen = placeOf(chosen_);
    for (std::int64_t itemId : itemIds) std::ranges::replace(entries_, itemId, 0);
    if (contains(itemIds, chosen_)) choose(onTap ? 0 : nearestTo(placeOfChosen));
    showLines(false);
}

void BagCells::playDiscard(std::int64_t itemId) {
    int place = placeOf(itemId);
    if (DisplayObject* line = place >= 0 ? table_->getItemByIndex(place / columns_ + 1) : nullptr) {
        createAutoreleaseEffect(static_cast<Control&>(slotIn(*line, place % columns_)),
                                BagDefine::ITEM_DISCARD_EFFECT_ID);
    }
}

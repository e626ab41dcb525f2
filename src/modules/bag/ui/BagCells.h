#pragma once

#include "core/ui/TableView.h"
#include "modules/master/Bag.h"

class ItemGrid;

// The cells of one tab of the main bag, with one selected. A removed item leaves a gap and a new one takes the first
// gap: nothing moves under the player's finger. Only the visible lines have nodes.
class BagCells {
public:
    explicit BagCells(Call<void()> onChosen) : onChosen_(std::move(onChosen)) {}
    void build(TableView& table, int columns);

    Call<void(ItemGrid&, const BagUnit&)> decorate;  // for the owner's own marks on a cell
    bool showsNewMarks = true;
    Call<bool(const BagUnit&)> accepts = [](const BagUnit&) { return true; };  // a filter for the tab's items
    Call<void(const BagUnit&)> onTap;  // called for each tap; if set, nothing is selected without a tap

    void show(BagTab tab);  // sorts and scrolls to the top; selects the first item
    void sortAgain();       // the selected cell stays selected, whatever item it shows then
    void reloadAll();       // after the whole bag has arrived again: keeps selection and scroll position
    void add(const std::vector<std::int64_t>& itemIds);
    void update(const std::vector<std::int64_t>& itemIds);
    void remove(const std::vector<std::int64_t>& itemIds);
    void playDiscard(std::int64_t itemId);  // only if the item's cell is visible

    BagTab tab() const { return tab_; }
    const BagUnit* chosen() const { return Bag::getBagUnitByItemId(chosen_); }

private:
    struct Slot;
    void readTab();
    void showLines(bool fromTheTop);
    void showSlot(Slot& slot, int place);
    void choose(std::int64_t itemId);
    int placeOf(std::int64_t itemId) const;  // from 0; -1: not in the list
    std::int64_t nearestTo(int place) const;

    Call<void()> onChosen_;
    TableView* table_ = nullptr;
    int columns_ = 0;
    BagTab tab_ = BagTab::ALL;
    std::vector<std::int64_t> entries_;  // item ids by place; 0: a gap
    std::int64_t chosen_ = 0;
};

#pragma once

#include "core/ui/TableView.h"
#include "modules/master/Bag.h"

class ItemGrid;

// The cells of one tab of the main bag, of which one is chosen. What goes leaves a gap, and what comes takes the first
// one, so that nothing moves under the player's finger. Only the lines in sight have nodes.
class BagCells {
public:
    explicit BagCells(Call<void()> onChosen) : onChosen_(std::move(onChosen)) {}
    void build(TableView& table, int columns);

    Call<void(ItemGrid&, const BagUnit&)> decorate;  // its owner's own marks on a cell
    bool showsNewMarks = true;
    Call<bool(const BagUnit&)> accepts = [](const BagUnit&) { return true; };  // of its tab only these are shown
    Call<void(const BagUnit&)> onTap;  // hears each tap; then nothing is chosen without one

    void show(BagTab tab);  // sorted anew, from the top, with the first one chosen
    void sortAgain();       // the chosen place stays, as far as there are so many
    void tellAnew();        // the whole bag has come again: the chosen one stays, and the place in the list
    void add(const std::vector<std::int64_t>& itemIds);
    void update(const std::vector<std::int64_t>& itemIds);
    void remove(const std::vector<std::int64_t>& itemIds);
    void playDiscard(std::int64_t itemId);  // if its cell is in sight

    BagTab tab() const { return tab_; }
    const BagUnit* chosen() const { return Bag::getBagUnitByItemId(chosen_); }

private:
    struct Slot;
    void readTab();
    void showLines(bool fromTheTop);
    void showSlot(Slot& slot, int place);
    void choose(std::int64_t itemId);
    int placeOf(std::int64_t itemId) const;  // from 0; -1: it has none
    std::int64_t nearestTo(int place) const;

    Call<void()> onChosen_;
    TableView* table_ = nullptr;
    int columns_ = 0;
    BagTab tab_ = BagTab::ALL;
    std::vector<std::int64_t> entries_;  // item ids by place; 0: a gap
    std::int64_t chosen_ = 0;
};

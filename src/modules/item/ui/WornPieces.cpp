/*
 * Binds a layout's equipment cells to the pieces a player wears. build() collects the cells and
 * has to come before show(), which matches each cell to a piece by position; a tap looks the piece
 * up at that moment.
 */
#include "modules/item/ui/WornPieces.h"

#include "config/ItemDefine.h"

void WornPieces::build(const Control& parent, Call<void(const BagUnit&, ItemGrid& cell)> onPiece) {
    for (int place = 1; place <= BagDefine::WORN_PLACES; ++place) {  // a ninth cell, for a ring, is left out
        ItemGrid* cell = &*parent.getChild<ItemGrid>("equip" + std::to_string(place));
        cells_.push_back(cell);
        cell->onTap = [this, cell, onPiece] {
            // The callback gets a copy, so its piece stays valid even if it calls show(), which
            // empties the map.
            if (auto* piece = findIn(pieces_, cell)) onPiece(BagUnit(*piece), *cell);
        };
    }
}

void WornPieces::show(const std::vector<BagUnit>& worn, bool showsZeroStrength) {
    pieces_.clear();
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        ItemGrid& cell = *cells_[i];
        // Places count from 1, so cells_[0] takes the piece with pos 1.
        auto* piece = findIn(worn, int(i) + 1, &BagUnit::pos);
        cell.clearGrid();
        if (!piece) continue;
        pieces_[&cell] = *piece;
        cell.setIcon(piece->itemTId);
        if (showsZeroStrength || piece->strength > 0) cell.setStep("+" + std::to_string(piece->strength), "step");
    }
}

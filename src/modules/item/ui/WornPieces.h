#pragma once

#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

// The cells equip1 to equip8 of a layout, with the pieces that a player wears in those places.
class WornPieces {
public:
    void build(const Control& parent, Call<void(const BagUnit&, ItemGrid& cell)> onPiece);
    void show(const std::vector<BagUnit>& worn, bool showsZeroStrength = true);
    const ItemCells& cells() const { return cells_; }

private:
    ItemCells cells_;
    std::map<ItemGrid*, BagUnit> pieces_;
};

#pragma once

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

// The icon, gems for the rune's step at the lower edge, and a star at the left for each good attribute. itemTId 0: an
// empty cell.
void showRune(ItemGrid& cell, int itemTId, const std::vector<RuneAttribute>& attributes);

// An attribute with a star, which is lit for a good one.
struct RuneLine : Bound {
    Child<Control> line{this, "."};
    Child<Image> starImg{this, "starImg"};
    Child<Label> propertykey{this, "propertykey"}, propertyvalue{this, "propertyvalue"};

    void show(const RuneAttribute& attribute);
};

// Fills the lines "attitem1", "attitem2" and so on, one per attribute. Also calls `more` for each.
void showRuneLines(Control& list, const std::vector<RuneAttribute>& attributes,
                   const Call<void(Control&, const RuneAttribute&)>& more = {});

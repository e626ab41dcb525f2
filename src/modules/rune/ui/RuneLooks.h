#pragma once
// How the rune screens show a rune and its attributes.

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

// Shows the icon, gems for the step along the lower edge, and a star for each good attribute at the left. 0: no rune.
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

#pragma once
// How the rune screens show a rune and its attributes.

#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "modules/item/ui/ItemGrid.h"
#include "protocol/BagProtocol.h"

// Its icon, the gems of its step along the lower edge, and a star for each good attribute down the left one. 0: none.
void showRune(ItemGrid& cell, int itemTId, const std::vector<RuneAttribute>& attributes);

// An attribute with its star, which is lit for a good one.
struct RuneLine : Bound {
    Child<Control> line{this, "."};
    Child<Image> starImg{this, "starImg"};
    Child<Label> propertykey{this, "propertykey"}, propertyvalue{this, "propertyvalue"};

    void show(const RuneAttribute& attribute);
};

// The lines "attitem1", "attitem2" ... of a node, as many as there are attributes. Each is also handed to `more`.
void showRuneLines(Control& list, const std::vector<RuneAttribute>& attributes,
                   const Call<void(Control&, const RuneAttribute&)>& more = {});

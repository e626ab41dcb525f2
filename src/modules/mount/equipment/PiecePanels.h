#pragma once
// Shared by both pages of the equipment window.

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountEquip.h"

// A piece's cell, which opens its tip, and its name.
struct PieceHolder : Bound {
    void show(const BagUnit* piece, BagType bagType);  // nullptr: an empty cell

    Child<ItemGrid> icon{this, "icon"};
    Child<RichText> name{this, "name"};
};

// A piece's main attribute and power. With `now`, also the differences to that piece.
struct PieceInfo : Bound {
    void show(const std::string& heading, const LinePieceView& view, BagType bagType, const BagUnit* now = nullptr);
    void showUnknown(const std::string& heading, const LinePieceView& view);

    Child<RichText> title{this, "title"};
    Child<Label> attrName{this, "attrName"}, attrValue{this, "attrValue"}, attrRise{this, "attrUp/value"};
    Child<Label> fightName{this, "fightName"}, fight{this, "fight"}, fightRise{this, "fightUp/value"};
    Child<DisplayObject> attrUp{this, "attrUp"}, fightUp{this, "fightUp"};
};

std::string waysOf(const ItemRow& item);  // the ways to get the piece, as text
void setVisible(std::initializer_list<DisplayObject*> nodes, bool on);

#pragma once
// What both pages of the equipment window show of a piece, as it is or as it would be.

#include "core/base/Panel.h"
#include "core/ui/Label.h"
#include "core/ui/RichText.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/mount/MountEquip.h"

// Its cell, which opens its tip, and its name.
struct PieceHolder : Bound {
    void show(const BagUnit* piece, BagType bagType);  // none: an empty cell

    Child<ItemGrid> icon{this, "icon"};
    Child<RichText> name{this, "name"};
};

// Its main attribute and its power; beside those of a piece to come, by how much they would rise.
struct PieceInfo : Bound {
    void show(const std::string& heading, const LinePieceView& view, BagType bagType, const BagUnit* now = nullptr);
    void showUnknown(const std::string& heading, const LinePieceView& view);

    Child<RichText> title{this, "title"};
    Child<Label> attrName{this, "attrName"}, attrValue{this, "attrValue"}, attrRise{this, "attrUp/value"};
    Child<Label> fightName{this, "fightName"}, fight{this, "fight"}, fightRise{this, "fightUp/value"};
    Child<DisplayObject> attrUp{this, "attrUp"}, fightUp{this, "fightUp"};
};

std::string waysOf(const ItemRow& item);  // where such a piece comes from, as one reads it
void setVisible(std::initializer_list<DisplayObject*> nodes, bool on);

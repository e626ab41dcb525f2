#pragma once

#include "modules/item/tips/TipRows.h"

namespace Tip {

TipHead headOf(const BagUnit& unit);                    // item_data must have the item
TipHead plainHeadOfLineEquip(const BagUnit& unit);      // the name is followed by step and strength
std::string requirementOfLine(int itemType, int step);  // the big step that a growth line needs for the piece

// With `rival` an arrow shows which of the two has the higher score.
TipRows runeRows(const BagUnit& rune, const BagUnit* rival = nullptr);

}

#pragma once
// The head of an item's card, and what is said there of runes.

#include "modules/item/tips/TipRows.h"

namespace Tip {

TipHead headOf(const BagUnit& unit);                    // its template has a row
TipHead plainHeadOfLineEquip(const BagUnit& unit);      // step and strength behind its name
std::string requirementOfLine(int itemType, int step);  // the big step that a line needs for such a piece

// With a rival, an arrow tells which of the two scores more.
TipRows runeRows(const BagUnit& rune, const BagUnit* rival = nullptr);

}

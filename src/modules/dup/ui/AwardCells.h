#pragma once
// Rows of award cells with equal gaps, and other parts that the lists of all dungeon screens share.

#include "config/DupRow.h"
#include "core/ui/ListView.h"
#include "protocol/DupProtocol.h"

constexpr int textFirstAward = 70119, textPassAward = 70304;

// Sets the number of items in a horizontal list. It scrolls only if they don't fit.
void spreadItems(ListView& list, int count);
void showAwardList(ListView& list, const Awards& awards);  // the list's items must be award cells

// Shows the first awards in the cells `name`1, `name`2 ... of a box, and hides the other cells.
void showAwardCells(Control& box, const std::string& name, const Awards& awards);

// While team dungeons pay double: doubles the counts. Titles and equipment are shown without a count.
Awards shownForTeam(Awards awards);

Awards giftOf(const DupBlockRow& block);  // for five waves of the experience dungeon; doubled while that pays double
// Shows the tower's highlighted award in the middle of `model`.
void showHighlighted(Control& model, const PressureShowRow& award);
std::string starText(const DupStar& star, const DupRow& row);  // the condition of an advance dungeon's star

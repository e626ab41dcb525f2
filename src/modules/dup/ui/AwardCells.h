#pragma once
// Rows of award cells with equal gaps, and what else the lists of all dungeon screens share.

#include "config/DupRow.h"
#include "core/ui/ListView.h"
#include "protocol/DupProtocol.h"

constexpr int textFirstAward = 70119, textPassAward = 70304;

// Gives a sideways list so many items. It scrolls only if they don't fit.
void spreadItems(ListView& list, int count);
void showAwardList(ListView& list, const Awards& awards);  // its items are cells

// The cells `name`1, `name`2 ... of a box show the first awards; those that are left over hide.
void showAwardCells(Control& box, const std::string& name, const Awards& awards);

// While team dungeons pay double: twice the counts, but none at all for titles and equipment.
Awards shownForTeam(Awards awards);

Awards giftOf(const DupBlockRow& block);  // for five waves of the experience dungeon, doubled while that pays double
void showOff(Control& model, const PressureShowRow& award);    // the tower's best, in the middle of that node
std::string starText(const DupStar& star, const DupRow& row);  // what an advance dungeon's star is given for

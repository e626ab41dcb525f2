#pragma once
// Marks and running numbers beside the festival's prizes.

#include "core/ui/Label.h"

namespace FestivalInterface {

// "Best", on the cell of a prize: so far from its left edge, and from its upper one.
void createBestMark(Control& node, float x = 2, float dy = -2);
void removeBestMark(Control& node);

// A number that runs from one value to another; it is rounded up on the way. For bars there is Progress::progressTo.
void playScrollNumAni(Label& label, double from, double to, double seconds, Call<void()> onTick = {});

}

#pragma once
// Marks and running numbers beside the festival's prizes.

#include "core/ui/Label.h"

namespace FestivalInterface {

// Puts the mark "best" on a prize's cell. The offsets are from the cell's left and upper edges.
void createBestMark(Control& node, float x = 2, float dy = -2);
void removeBestMark(Control& node);

// Counts a label from one value to another, rounded up. For bars there is Progress::progressTo.
void playScrollNumAni(Label& label, double from, double to, double seconds, Call<void()> onTick = {});

}

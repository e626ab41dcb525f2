#pragma once

#include "core/ui/Label.h"

namespace FestivalInterface {

// The offsets are from the cell's left and upper edges.
void createBestMark(Control& node, float x = 2, float dy = -2);
void removeBestMark(Control& node);

// Counts a label from one value to another, rounded up. For bars there is Progress::progressTo.
void playScrollNumAni(Label& label, double from, double to, double seconds, Call<void()> onTick = {});

}

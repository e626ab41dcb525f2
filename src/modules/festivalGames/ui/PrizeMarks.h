#pragma once

#include "core/base/Control.h"
#include "core/ui/Label.h"

namespace FestivalInterface {

// Marks the cell of a top prize. The offsets are from its left and upper edges.
void createBestMark(Control& node, float x = 2, float dy = -2);
void removeBestMark(Control& node);

// Animates a label's number, rounded up. For bars there is Progress::progressTo.
void playScrollNumAni(Label& label, double from, double to, double seconds, Call<void()> onTick = {});

}

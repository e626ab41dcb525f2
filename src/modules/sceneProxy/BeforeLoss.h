#pragma once
// What the main player did as the connection was lost: kept<BeforeLoss>(). The world stops him then, before others hear
// of it.

#include "core/Kept.h"

struct BeforeLoss {
    bool wasUnderWay = false;  // to a place, or at what auto-fight fights or gathers
};

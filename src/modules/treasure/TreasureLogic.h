#pragma once
// What the screens of digging share.

#include "platform/base/Call.h"

bool isTreasureTime();                     // awards are doubled now
void askWhetherAnyway(Call<void()> goOn);  // outside of that time

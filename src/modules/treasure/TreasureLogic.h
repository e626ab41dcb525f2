#pragma once
// What the parts of digging share.

#include "platform/base/Call.h"

void endDigging();  // and he goes back to what he was at before

bool isTreasureTime();                     // awards are doubled now
void askWhetherAnyway(Call<void()> goOn);  // outside of that time

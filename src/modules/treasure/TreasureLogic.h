#pragma once

#include "platform/base/Call.h"

void endDigging();  // auto-fight or quests go on afterwards

bool isTreasureTime();                     // awards are doubled now
void askWhetherAnyway(Call<void()> goOn);  // outside of the treasure time, the player must confirm first

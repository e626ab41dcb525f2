#pragma once

#include "platform/base/Call.h"

void endDigging();  // auto-fight or quests go on afterwards

bool isTreasureTime();                     // awards are doubled at this time
void askWhetherAnyway(Call<void()> goOn);  // asks the player first if awards aren't doubled at this time

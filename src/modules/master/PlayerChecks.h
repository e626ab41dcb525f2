#pragma once

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"

#include <optional>

namespace PlayerChecks {

int getDefaultDressId(int sex);
int getDefaultAvatrId(int sex);
int getPlayerNpcAvatar(int sex);  // the player's face in a guide

bool hasFlightLeft();    // to other maps: free ones, boots, or a VIP rank that flies freely
bool checkCanFly();      // within a map: free ones and the level for them, or such a VIP rank
bool isSpecialServer();  // one with dungeons of its own

}

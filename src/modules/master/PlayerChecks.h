#pragma once
// Small questions about the main player and his server that many features ask.

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"

#include <optional>

namespace PlayerChecks {

int getDefaultDressId(int sex);
int getDefaultAvatrId(int sex);
int getPlayerNpcAvatar(int sex);  // where he speaks in a guide

bool hasFlightLeft();    // free or bought; without one he goes to another map on foot
bool checkCanFly();      // has flights left and the level for them, or is a noble VIP
bool isSpecialServer();  // with dungeons of its own

}

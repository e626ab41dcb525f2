#pragma once

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"

#include <optional>

namespace PlayerChecks {

int getDefaultDressId(int sex);
int getDefaultAvatrId(int sex);
int getPlayerNpcAvatar(int sex);  // for his lines in a guide

bool hasFlightLeft();    // free or bought ones; without them he walks to other maps
bool checkCanFly();      // has flights and the level for them, or a VIP rank that flies freely
bool isSpecialServer();  // one with dungeons of its own

}

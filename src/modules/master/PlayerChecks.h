#pragma once

#include "config/FuncOpenDefine.h"
#include "modules/master/ClosedEntry.h"

#include <optional>

namespace PlayerChecks {

int getDefaultDressId(int sex);
int getDefaultAvatrId(int sex);
int getPlayerNpcAvatar(int sex);  // the player's face in a guide

bool hasFlightLeft();    // to other maps: with free flights, boots, or a VIP rank that needs neither
bool checkCanFly();      // within a map: with that VIP rank, or with free flights and a high enough level
bool isSpecialServer();  // its advance dungeons give awards of their own

}

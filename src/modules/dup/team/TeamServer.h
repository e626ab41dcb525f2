#pragma once
// The stamina of the stand-in's team runs.

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // always true for bots
void payStaminaForRun(Player&);
// isReturned: gives it back, as when the program is killed during the run
void endStaminaOfRun(Player&, bool isReturned);

}

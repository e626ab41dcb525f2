#pragma once

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // always true for bots
void payStaminaForRun(Player&);
// isRefunded: the player gets the stamina back, as when the program is killed during the run
void endStaminaOfRun(Player&, bool isRefunded);

}

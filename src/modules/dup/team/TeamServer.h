#pragma once

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // always true for bots
void payStaminaForRun(Player&);
void endStaminaOfRun(Player&, bool isRefunded);  // isRefunded: the player gets the stamina back

}

#pragma once

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // always true for bots
void payStaminaForRun(Player&);
void settleStaminaOfRun(Player&, bool isRefunded);  // isRefunded: the player gets the stamina back

}

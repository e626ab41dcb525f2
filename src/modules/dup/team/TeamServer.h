#pragma once

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // always true for bots
void payStaminaForRun(Player&);
void endStaminaOfRun(Player&);
void refundStaminaOfRun(Player&);  // if the player was in a run

}

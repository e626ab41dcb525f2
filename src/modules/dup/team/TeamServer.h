#pragma once
// What the stand-in's teams need of its stamina.

#include "server/Player.h"

namespace server {

bool hasStaminaForRun(Player&);  // bots always have
void payStaminaForRun(Player&);
void endStaminaOfRun(Player&, bool isReturned);  // else he has had his run; until then a killed program returns it

}

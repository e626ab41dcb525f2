#pragma once
// How the stand-in's players begin. For the stand-in's own use.

#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

PlayerData newCharacter(Game&, PlayerId);  // also what is left to one whose record was damaged
void placeAtStart(PlayerData&);            // at the first map's entry
SC_SYS_DATE dateOf(Game&);

}

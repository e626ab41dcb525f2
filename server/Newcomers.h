#pragma once
// Only for files in server/, not for the features' server.cpp.

#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

PlayerData newCharacter(Game&, PlayerId);  // for a new player, or in place of a damaged record
void placeAtStart(PlayerData&);            // at the first map's entry
int startLevelOf(const Player& bot);
SC_SYS_DATE dateOf(Game&);

}

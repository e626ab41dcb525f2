#pragma once

namespace server {
class Player;
void setGameMaster(Player&, bool is);  // off for new players; saved with the player
}

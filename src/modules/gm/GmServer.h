#pragma once

namespace server {
class Player;
void setGameMaster(Player&, bool is);  // new players aren't; saved with the player
}

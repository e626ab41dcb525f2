#pragma once

namespace server {
class Player;
void setGameMaster(Player&, bool is);  // nobody is one from the start; it is kept with the player
}

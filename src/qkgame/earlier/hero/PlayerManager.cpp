#include "qkgame/earlier/hero/PlayerManager.h"

namespace earlier::PlayerManager {

// He stands where the server puts him, and doesn't walk yet.
bool spanMapMove(int, Vec2, Journey) { return false; }
void playerRockerMove(Vec2) {}
void playerRockerStand() {}
void mazeJump(Vec2) {}

}

#pragma once
// Turns what the player wants into moves of the main player of the earlier world.

#include "qkgame/earlier/BattleInterface.h"

namespace earlier::PlayerManager {

bool spanMapMove(int mapId, Vec2 to, Journey journey);  // by the exits of the maps between, or with flying shoes
void playerRockerMove(Vec2 aim);                        // the point of the map at which the joystick points
void playerRockerStand();
void mazeJump(Vec2 to);

// ---- flying shoes. A refusal is said where `showMessage` asks for it.
bool isCanFlyMap(Vec2 to, std::optional<int> mapId = {}, bool showMessage = true, int npcId = 0);
bool isCanFlyMapPreCheck(int mapId, bool showMessage);  // from this map at all

}

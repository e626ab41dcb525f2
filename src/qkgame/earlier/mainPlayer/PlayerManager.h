#pragma once
// Turns what the player wants into moves of the main player of the earlier world.
//     PlayerManager.cpp  walks on this map; orders that wait until he is free
//     Journeys.cpp       ways to other maps, by their exits or with flying shoes
//     Rocker.cpp         the joystick
//     FlyPermission.cpp  may he fly?

#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/others/BattleInfo.h"

namespace earlier::PlayerManager {

// ---- the order that waits until he stands, at the latest until he leaves the map
void onPlayerStand();
void putOff(Call<void()> order);  // in place of any other
bool hasOrder();
void clearCommand();

// ---- on this map. The answer is the way that he has begun; empty: none.
struct Walk {
    float range = 0;  // pixels: so near to the point he has arrived
    Call<void()> callback = {};
    bool queueWhenBusy = false;
    bool isCanFastMove = false;  // the last stretch at a dash
    bool autoFind = false;       // a feature sends him
};
std::vector<Vec2> playerMove(Vec2 to, Walk walk);
void walkWhenFree(Vec2 to, Walk walk);
void playerFastMove(Vec2 to, Call<void()> callback);
void checkRoleRide(Vec2 to);  // he mounts before a long way

void playerRockerMove(Vec2 aim);  // the point of the map at which the joystick points
void playerRockerStand();
void playerDoJump();
void mazeJump(Vec2 to);

// ---- to any map, by the exits of those between, or with flying shoes. He goes on after each change of map.
bool spanMapMove(int mapId, Vec2 to, Journey journey);
void checkSpanMapMove(bool queueWhenBusy = false);  // the next part of the way
bool hasFurtherWay();                               // the next part waits for another map
bool awaitsNextMap();                               // the server has been asked for it
void clearSpanMapMove();
void endWayElsewhere(int mapId);  // he has been taken to that map, off his way

// ---- flying shoes. A refusal is said where `showMessage` asks for it.
bool isCanFlyMap(Vec2 to, std::optional<int> mapId = {}, bool showMessage = true, int npcId = 0);
bool isCanFlyMapPreCheck(int mapId, bool showMessage);  // from this map at all

}

#pragma once
// Turns the player's input into moves of the main player.
//     PlayerManager.cpp  walks on this map; orders that wait until he is free
//     Journeys.cpp       routes to other maps, through exits or with flying shoes
//     Rocker.cpp         the joystick
//     FlyPermission.cpp  whether he may fly

#include "qkgame/earlier/BattleInterface.h"
#include "qkgame/earlier/others/BattleInfo.h"

namespace earlier::PlayerManager {

// ---- the order that waits until the player stands. It is dropped when the map is left.
void onPlayerStand();
// Replaces an order that already waits. A player who jumps will stop at the landing point to follow the order.
void setWaitingOrder(Call<void()> order, bool isAttack = false);
bool hasOrder();
bool hasAttackOrder();  // an attack also starts while the joystick is held, other orders when it is released
void clearCommand();

// ---- walks on this map
struct Walk {
    float range = 0;  // pixels: the walk ends this near to the point
    Call<void()> callback = {};
    bool queueWhenBusy = false;
    bool isCanFastMove = false;  // dashes the last part
    bool autoFind = false;       // the walk comes from a quest, a link or a map
};
std::vector<Vec2> playerMove(Vec2 to, Walk walk);  // returns the way that was started; empty: none
void walkWhenFree(Vec2 to, Walk walk);
void playerFastMove(Vec2 to, Call<void()> callback);
void checkRoleRide(Vec2 to);  // mounts if that point is far away

void playerRockerMove(Vec2 aim);  // the point of the map at which the joystick points
void playerRockerStand();
void playerDoJump();
void mazeJump(Vec2 to);

// ---- routes to any map, through exits or with flying shoes. They continue after each change of map.
bool spanMapMove(int mapId, Vec2 to, Journey journey);
void checkSpanMapMove(bool queueWhenBusy = false);  // starts the next part of the route
bool hasFurtherRoute();                             // a part is still to begin, here or on another map
bool awaitsNextMap();                               // the server was asked to let the player onto the next map
void clearSpanMapMove();
void endRouteUnlessNext(int mapId);

// ---- flying shoes. A refusal is the number of a text, or 0 if it needs no message.
std::optional<int> whyNotFlyTo(Vec2 to, std::optional<int> mapId = {}, int npcId = 0);
std::optional<int> whyNotFly(int mapId);  // from here to that map; 0: to any

}

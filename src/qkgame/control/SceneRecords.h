#pragma once
// Keeps the scene model's records up to date, also for the earlier world. Packets and game events change a record here
// before they reach the world. How figures move, attack and die is up to the world.

#include "platform/base/Geometry.h"
#include "protocol/BattleProtocol.h"

class Client;

namespace SceneRecords {

void init(Client& client);  // call it before the world registers its handlers

struct Place {
    int mapId;
    Vec2 at;
};
Place placeAfterLogin();     // the capital, if the server names an unknown map
bool isKnownMap(int mapId);  // logs a warning if it isn't

// A login loads the map anew. The open windows stay, unless the player is on another map by now.
void leaveForLogin(Place next, bool isRelogin);

// Closes the open windows, as the map changes. Those opened on a journey stay if it leads from one common map to
// another.
void closeScreensOfMap();

// Sets the hit points of a hit's targets, which may kill them. The world shows the hit first.
void applyHitPoints(const std::vector<SkillResult>& results);

}

#pragma once
// Keeps the records of the scene model true, whichever world shows them: what the server sends and what the game tells
// changes a record here first, and only then reaches the world. How somebody moves, strikes and dies is the world's
// own.

#include "platform/base/Geometry.h"
#include "protocol/BattleProtocol.h"

class Client;

namespace SceneRecords {

void init(Client& client);  // before the world's own handlers

struct Place {
    int mapId;
    Vec2 at;
};
Place placeAfterLogin();     // the capital, if the server names a map that isn't there
bool isKnownMap(int mapId);  // warns of others

// A login begins the map anew. What he had open stays, unless he is on another map by now.
void leaveForLogin(Place next, bool isRelogin);

// Screens close with the map that they show over. On his way from one open map to the next he reads on in the windows
// that he has opened since he set out.
void closeScreensOfMap();

// What a hit leaves its targets, which may be their end. The world shows the hit first.
void takeHitPoints(const std::vector<SkillResult>& results);

}

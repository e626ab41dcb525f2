#pragma once
// What the rest of the client orders the main player of the earlier world to do. Features reach it through
// modules/sceneProxy, the world's own actors as it stands here. Outside the world orders do nothing.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace earlier {

// How he is sent somewhere.
struct Journey {
    float range = 0;         // pixels: so near to the point he has arrived
    bool needToFly = false;  // the last stretch with flying shoes, if he may
    Call<void()> callback = {};
    bool queueWhenBusy = false;  // waits until he has struck; else the order is dropped
    int desNpcId = 0;            // before whom a flight lands
    bool crossFly = false;       // to the target's map with flying shoes at once, if he may
    // By his finger or auto-fight: he doesn't go on with it after an interruption, and the screen doesn't speak of a way.
    bool unAutoPath = false;
    bool byAutoFight = false;
};

namespace BattleInterface {

// No map id means this map. True: he is on his way.
bool playerMoveTo(std::optional<int> mapId, Vec2 to, Journey journey = {});
void talkNpc(std::optional<int> mapId, int npcId, bool fly);
bool isInNpcTalk(int mapId, int npcId);  // he is near enough
void playerUpRide();
void playerDownRide();

}
}

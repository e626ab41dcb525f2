#pragma once
// Orders to the main player of the earlier world. Outside the world they do nothing. Features call them through
// modules/sceneProxy.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace earlier {

struct Journey {
    float range = 0;         // pixels: the player stops this near to the point
    bool needToFly = false;  // on the target's map, flies instead of walking, if possible
    Call<void()> callback = {};
    bool queueWhenBusy = false;  // waits until an attack has ended; false: the order is dropped
    int desNpcId = 0;            // the NPC in front of whom a flight lands
    bool crossFly = false;       // flies straight to the target's map with flying shoes, if possible
    bool unAutoPath = false;     // the walk isn't resumed after an interruption, and shows no "auto-walking" sign
    bool byAutoFight = false;
};

namespace BattleInterface {

// Sends the player to a point; without a map id, on this map. Returns whether he is on his way.
bool playerMoveTo(std::optional<int> mapId, Vec2 to, Journey journey = {});
void talkNpc(std::optional<int> mapId, int npcId, bool fly);
bool isInNpcTalk(int mapId, int npcId);  // the player is near enough to talk
void playerUpRide();                     // mounts; on the mount: stands up or sits down
void playerDownRide();

}
}

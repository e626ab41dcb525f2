#pragma once
// Orders to the main player. Outside the world they do nothing. Features call them through modules/sceneProxy.

#include "platform/base/Call.h"
#include "platform/base/Geometry.h"

#include <optional>

namespace earlier {

struct Journey {
    float range = 0;         // pixels: the player stops this near to the point
    bool needToFly = false;  // on the target's map, flies instead of walking, if possible
    Call<void()> callback = {};
    // During an attack or a jump the order waits; false: it is dropped. During a stun it always waits.
    bool queueWhenBusy = false;
    int desNpcId = 0;         // the NPC in front of whom a flight lands
    bool crossFly = false;    // flies straight to the target's map with flying shoes, if possible
    bool unAutoPath = false;  // the walk is resumed only after a stun, and shows no "auto-walking" sign
    bool byAutoFight = false;
};

namespace BattleInterface {

// Sends the player to a point; without a map id, on this map. Returns false if he can't or may not go to that map.
bool playerMoveTo(std::optional<int> mapId, Vec2 to, Journey journey = {});
void talkNpc(std::optional<int> mapId, int npcId, bool fly);
bool isInNpcTalk(int mapId, int npcId);  // the player is near enough to talk
void playerUpRide();                     // mounts; on the mount: stands up or sits down
void playerDownRide();

}
}

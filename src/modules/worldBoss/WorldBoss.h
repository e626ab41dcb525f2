#pragma once
// Bosses that a whole server fights.

#include "core/managers/UIManager.h"
#include "protocol/PlayerProtocol.h"

namespace Event {
struct WorldBossUIOpenStateRefresh {};
}

namespace WorldBoss {

// Least answer: no boss has come yet.
inline int getBossNum() { return 0; }  // elite bosses that the player has beaten today
inline bool isAllBossKilled() { return true; }

}

SCREEN(WorldBossTipsUI, SC_PLAYER_DEAD);  // for who falls on their maps

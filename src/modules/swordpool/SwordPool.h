#pragma once
// The sword pool, which grows with each day's plays. What can be taken there is the badge "pool".

#include "core/managers/UIManager.h"
#include "modules/task/PoolScreen.h"

namespace Event {
struct PoolActivityChange {};  // the day's activity, or its awards
struct SwordPoolRedIcon {};    // anything else that the server has told of it
}

namespace SwordPool {

// The dungeons of a kind that the pool recommends for the player's power, the easiest first.
std::vector<int> getDupsWithinPower(int dupType);

bool getAwardBoxState();  // a box of the day's activity can be taken
int getNextEquipment();   // the next thing to win by a level of the pool; 0: there is none

}

SCREEN(SPFindBackUI);
SCREEN(SPLevelupUI);

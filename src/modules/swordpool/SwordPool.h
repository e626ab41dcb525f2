#pragma once
// The sword pool, which daily activities fill. The badge "pool" shows if something can be taken there.

#include "core/managers/UIManager.h"
#include "modules/task/PoolScreen.h"

namespace Event {
struct PoolActivityChange {};  // the day's activity points or their awards have changed
struct SwordPoolRedIcon {};    // other data of the pool has changed
}

namespace SwordPool {

// The dungeons of that kind that are recommended for the player's power, the easiest first.
std::vector<int> getDupsWithinPower(int dupType);

bool getAwardBoxState();  // can a box for activity points be taken?
int getNextEquipment();   // the next item that a level of the pool gives; 0: no more

}

SCREEN(SPFindBackUI);
SCREEN(SPLevelupUI);

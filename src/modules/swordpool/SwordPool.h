#pragma once
// The sword pool. Daily activities fill it and raise its level. The badge "pool" is on while something can be taken
// there.

#include "core/managers/UIManager.h"
#include "modules/task/PoolScreen.h"

namespace Event {
struct PoolActivityChange {};  // the day's activity points or awards have changed
struct SwordPoolRedIcon {};    // other data of the pool has changed
}

namespace SwordPool {

// The dungeons of that kind that are recommended for the player's power, the easiest first.
std::vector<int> getDupsWithinPower(int dupType);

bool getAwardBoxState();  // can a box of the day's activity be taken?
int getNextEquipment();   // the item for the pool's next level with one; 0: none

}

SCREEN(SPFindBackUI);
SCREEN(SPLevelupUI);

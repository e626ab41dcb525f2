#pragma once
// The stand-in's bosses: whether each lives, and the fight in its lair.

#include "config/BossRow.h"
#include "protocol/BossProtocol.h"
#include "server/Game.h"

namespace server {

// Of any kind of boss. One of the timetable lives once in each of its activities; an elite one returns after a while.
WorldBossState stateOfBoss(Game&, const BossRow&);
int runningBossActivity(Game&, BossType);  // 0: none
void noteBossDeath(Game&, const BossRow&, const std::string& killer);

bool giveEliteBox(Player&, const BossRow&);  // false: he has had all of today's

void enterLair(Player&, const BossRow&);  // or he is told why not
void addLairs(Game&);

}

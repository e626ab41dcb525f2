#pragma once
// The stand-in's bosses: whether each lives, and the fight in its lair.

#include "config/BossRow.h"
#include "protocol/BossProtocol.h"
#include "server/Game.h"
#include "server/Monster.h"

namespace server {

constexpr int textNotThere = 50109004;

// Of any kind of boss. One of the timetable lives once in each of its activities; an elite one returns after a while.
WorldBossState stateOfBoss(Game&, const BossRow&);
int runningBossActivity(Game&, BossType);  // 0: none
void noteBossDeath(Game&, const BossRow&, const std::string& killer);

bool giveEliteBox(Player&, const BossRow&);  // false: he has had all of today's

// A fight against a boss, wherever it is: who has done how much, and the shield that the boss raises at half its life.
struct BossFight {
    std::vector<BossHurt> ranking;
    int remainHP = 0;  // like the shares, in hundredths of a percent
    std::int64_t shield = 0, shieldMax = 0;

    void rank(const Monster& boss);
    bool absorb(Actor& boss, std::int64_t& damage);  // true: the shield has just gone up
};

void enterLair(Player&, const BossRow&);  // or he is told why not
void addLairs(Game&);

}

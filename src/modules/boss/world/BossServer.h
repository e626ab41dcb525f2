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

struct BossFighter {
    PlayerId id{};
    std::int64_t hurt = 0;
    RECORD(id, hurt)
};

// A fight against a boss, wherever it is. It is saved, and outlasts an empty lair and the program: the boss stands as it
// was left. At half its life it raises a shield, once.
struct BossFight {
    std::vector<BossFighter> by;
    std::int64_t lost = 0;  // of its life: it may have healed since they hurt it
    std::int64_t shield = 0, shieldMax = 0;
    RECORD(by, lost, shield, shieldMax)

    bool absorb(Actor& boss, std::int64_t& damage);  // true: the shield has just gone up
    void note(const Monster& boss);                  // now and then, and as its lair is left
    void goOn(Monster& boss) const;                  // it has just come
};

BossFight& fightOf(Game&, const BossRow&);

struct BossRanking {
    std::vector<BossHurt> list;
    int remainHP = 0;  // like the shares, in hundredths of a percent
};
BossRanking rankingOf(const Monster& boss);

void enterLair(Player&, const BossRow&);  // or he is told why not
void addLairs(Game&);

}

#pragma once
// The bosses on the stand-in: whether each is alive, and the fight on its map.

#include "config/BossRow.h"
#include "protocol/BossProtocol.h"
#include "server/Game.h"
#include "server/Monster.h"

namespace server {

constexpr int textNotThere = 50109004;

// Elite bosses respawn some time after their death, all others with the next activity for their type.
WorldBossState stateOfBoss(Game&, const BossRow&);
int runningBossActivity(Game&, BossType);  // 0: none
void noteBossDeath(Game&, const BossRow&, const std::string& killer);

bool giveEliteBox(Player&, const BossRow&);  // false: the player has had all boxes of today

struct BossFighter {
    PlayerId id{};
    std::int64_t hurt = 0;
    RECORD(id, hurt)
};

// The fight is saved, so the boss keeps its damage while nobody is there, and after a restart.
struct BossFight {
    std::vector<BossFighter> by;
    std::int64_t lost = 0;  // life that the boss has lost; less than the damage in `by` if the boss has healed
    std::int64_t shield = 0, shieldMax = 0;
    RECORD(by, lost, shield, shieldMax)

    // For bosses whose shield goes up once, at half their life. True: it has gone up in this call.
    bool absorbOrRaiseShield(Actor& boss, std::int64_t& damage);
    void saveFrom(const Monster& boss);  // called regularly, and when the last player leaves
    void applyTo(Monster& boss) const;   // to the boss that has just spawned
};

BossFight& fightOf(Game&, const BossRow&);

struct BossRanking {
    std::vector<BossHurt> list;
    int remainHP = 0;  // in hundredths of a percent, like the players' shares of the damage
};
BossRanking rankingOf(const Monster& boss);

void enterLair(Player&, const BossRow&);  // or tells the player why he can't enter
void addLairs(Game&);

}

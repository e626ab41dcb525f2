#pragma once
// A monster, a gate, a herb: anything on a map that has a row in the table monster. A killed or removed one is soon
// deleted: keep its actorId, not its address.

#include "config/MonsterRow.h"
#include "server/Player.h"

namespace server {

class Scores {
public:
    void add(Player&, std::int64_t points);
    std::int64_t of(const Player&) const;
    std::vector<Player*> ranked() const;  // the best first; among equals, the one who scored first
    int rankOf(const Player&) const;      // from 1; 0: the player has no score

private:
    std::vector<std::pair<Player*, std::int64_t>> points_;
};

struct MonsterNumbers {  // a base class, so that the numbers exist before the Actor that refers to them
    PlayerData numbers_;
};

class Monster : MonsterNumbers, public Actor {
public:
    Monster(Game&, const MonsterRow&, ActorId);
    Monster* monster() override { return this; }

    const MonsterRow& row;
    const int tid;
    Play* play = nullptr;                // nullptr: a wild monster
    Scores hurtBy;                       // the damage by each player
    double respawn = 0;                  // seconds until it respawns; 0: never
    bool remainsAfterGathering = false;  // gathering doesn't use it up

    // Makes the monster as strong as its row would be at that level. Call this right after `spawn`.
    void setLevel(int level);

    void remove();  // without a kill
};

}

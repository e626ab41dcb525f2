#pragma once
// A monster, a gate, a herb: whatever stands on a map by a row of the table monster. It belongs to its place. One that
// was killed or removed is gone after the server's pass: keep its actorId, not its address.

#include "config/MonsterRow.h"
#include "server/Player.h"

namespace server {

// Points of players, in a battle or against a boss.
class Scores {
public:
    void add(Player&, std::int64_t points);
    std::int64_t of(const Player&) const;
    std::vector<Player*> ranked() const;  // the best first; of equals, who scored first
    int rankOf(const Player&) const;      // from 1; 0: he has no score

private:
    std::vector<std::pair<Player*, std::int64_t>> points_;
};

struct MonsterNumbers {  // they are there before the actor that refers to them
    PlayerData numbers_;
};

class Monster : MonsterNumbers, public Actor {
public:
    Monster(Game&, const MonsterRow&, ActorId);
    Monster* monster() override { return this; }

    const MonsterRow& row;
    const int tid;
    Play* play = nullptr;        // that has spawned it; nullptr: it is wild
    Scores hurtBy;               // the damage that each player has done
    double respawn = 0;          // seconds after which another takes its place; 0: never
    bool staysGathered = false;  // it remains for the next one

    // These two are for the moment after `spawn`, before anybody has seen it.
    void setLevel(int level);  // as strong as its row would be at that level

    void remove();  // it vanishes, and nobody has killed it
};

}

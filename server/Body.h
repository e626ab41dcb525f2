#pragma once
// What the world notes on an actor. Features have no business here. Times are those of the game's timers.

#include "protocol/SkillProtocol.h"
#include "server/Player.h"

#include <deque>

namespace server {

// By whom he has fallen. He is told again when he comes back, be it in another run of the server.
struct LastDeath {
    SC_PLAYER_DEAD told;
    RECORD(told)
};

struct Body {
    Place* place = nullptr;
    Vec2 at;               // his record has it in whole pixels
    std::deque<Vec2> way;  // the points that he is still to pass
    bool isShown = false;  // the others know of him; of a player with a client also: it has built the map

    // How he looks, beyond his record.
    std::vector<int> titles;
    std::map<AttrKey, std::int64_t> marks;  // attributes that have no field
    std::vector<BuffData> buffs;            // a monster's; players keep theirs in a record

    // The mind of a monster or a bot.
    Vec2 post;                   // he stays near it
    bool isSent = false;         // somebody has chosen that post for him
    bool isPeaceful = false;     // he only strikes back
    bool returnsToPost = false;  // lured away too far, he heeds nobody until he is there, and healed
    ActorId enemy{};
    double nextThought = 0, nextStroll = 0, nextHit = 0, nextErrand = 0;
    int blows = 0;
    int hitsAtPlayers = 0;  // in a row: none of them has hit a beast

    double attackedAt = -1000, diedAt = 0, jumpsUntil = 0;

    // A monster's.
    int group = 0;  // of those that were spawned together
    bool isGone = false;
    struct {  // the hit that it has announced, if any
        int skillId = 0;
        Vec2 aim;
        double at = 0;
    } announced;
    double respawnsAt = 0;               // another takes its place then; 0: nobody does
    std::map<ActorId, Vec2> bystanders;  // who stood there as it took another's place

    // A player's.
    Call<void()> arrived;
    ActorId gathers{};
    double gatheredAt = 0;
    bool isFlying = false;
    bool hasJustFlownIn = false;   // from another map: what he flies on is of the same journey
    std::map<int, double> castAt;  // by skill, when he last used it
    double sparedUntil = 0;        // who has just risen can look around before other players strike him again
};

}

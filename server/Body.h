#pragma once
// The state that the world keeps for each actor. Times are in seconds, as in game.timers.now().

#include "protocol/SkillProtocol.h"
#include "qkgame/define/DangerZone.h"
#include "server/Player.h"

#include <deque>

namespace server {

// The death of a player who hasn't come back to life. His client is told again at each login.
struct LastDeath {
    SC_PLAYER_DEAD told;
    RECORD(told)
};

struct Body {
    Place* place = nullptr;
    Vec2 at;               // exact; the actor's record has whole pixels
    std::deque<Vec2> way;  // the next points of its path
    bool isShown = false;  // other clients show it. A player is shown once his own client has built the map

    // Appearance that isn't in the record.
    std::vector<int> titles;
    std::map<AttrKey, std::int64_t> otherAttributes;  // attributes without a field in the record
    std::vector<BuffData> buffs;                      // a monster's buffs; those of players are saved (Buffs.cpp)

    // For the AI of a monster or a bot.
    Vec2 post;                   // the point that the actor stays near
    bool isSent = false;         // `post` was set by `sendTo`
    bool isPeaceful = false;     // it only fights back
    bool returnsToPost = false;  // after it was lured too far away, it ignores everybody until it is back and healed
    ActorId enemy{};
    double nextThought = 0, nextStroll = 0, nextHit = 0, nextErrand = 0;
    int attackCount = 0;
    int hitsAtPlayers = 0;  // attacks in a row that hit only players

    double lastHurtAt = -1000, diedAt = 0, jumpsUntil = 0;

    // Of a monster.
    int group = 0;        // monsters that were spawned together have the same number
    bool isGone = false;  // killed, gathered or removed
    struct {              // an announced attack, which hits at a later time
        int skillId = 0;
        DangerZone zone;
    } announced;
    double respawnsAt = 0;  // 0: never
    // the actors on the map when the monster respawned: it doesn't attack them until they move
    std::map<ActorId, Vec2> bystanders;

    // Of a player.
    Call<void()> arrived;  // runs when his client has built the map
    ActorId gatherTarget{};
    double gatherEnd = 0;
    double flightPaidUntil = 0;       // leaps that begin before then belong to a flight that is paid
    std::map<int, double> castAt;     // by skill
    double sparedUntil = 0;           // after a revival, other players can't attack him
    double nextStun = 0;              // until then, nobody can stun him
    std::int64_t jumpChargesDue = 0;  // charges that fell due from the server's start to the last recover()
};

}

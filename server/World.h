#pragma once
// All places and plays of the stand-in, and the functions that its parts share. Features use Play.h.

#include "protocol/BattleProtocol.h"
#include "server/Body.h"
#include "server/Place.h"

namespace server {

constexpr int minLevelToBeAttacked = 30;  // by other players

class World {
public:
    Place& place(Game&, int mapId, Play* asker);  // the common map, or the asker's own copy of it
    std::vector<Place*> places() const;
    void start(std::shared_ptr<Play>);
    std::vector<Play*> plays() const;  // also plays that have ended
    void pass(Game&, double seconds);
    void close(Game&);  // call it before the client and its data tables end

    ActorId newMonsterId() { return ActorId(++lastMonster_); }
    int newGroup() { return ++lastGroup_; }

private:
    void endPlays(Game&);
    void forget(Play&);

    std::vector<std::unique_ptr<Place>> places_;
    std::vector<std::shared_ptr<Play>> plays_;
    std::int64_t lastMonster_ = 1'000'000'000;  // above the ids of all players
    int lastGroup_ = 1000;                      // above the groups of auto-fight spots in the maps' rows
    double nextSecond_ = 0;
};

inline World& world(Game& game) { return game.unsaved<World>(); }

// ---- Travel.cpp
void returnToWorld(Player&);  // at each login: puts the player where he was, or at home
void hide(Player&);           // tells other clients that the player is gone

// ---- Mind.cpp
void moveTo(Actor&, Vec2);  // moves the actor at once; clients aren't told
void walk(Actor&, double seconds);
void showWay(Actor&);         // to the clients
void waitUntilDrawn(Actor&);  // delays the actor's AI until clients have loaded its figure
void think(Actor&);

// ---- Hits.cpp
bool isGatherable(const Monster&);  // nobody fights it
bool isBoss(const Monster&);
bool areEnemies(Actor&, Actor&);
bool areEnemiesByRule(Actor&, Actor&);  // the usual rule; a play may have another
bool isEitherSafe(Actor&, Actor&);      // both are players, and one of them is safe (Place::isSafe)
bool mayFight(const Place&);
bool isHunter(Actor&);  // a bot that hunts monsters, and fights players only if they attack him
bool isPlainHit(int skillId);
bool isAnnounced(int skillId);  // the ground shows a warning before the hit
void cast(Actor&, int skillId, Vec2 aim, const std::vector<Actor*>& targets);
void castByPet(Player&, int skillId, const std::vector<Actor*>& targets);
std::int64_t damageAfterOnHurt(Actor& victim, Actor& by, std::int64_t damage);
void handleDeath(Actor& dead, Actor& by);  // call it after clients were told of the hit

// ---- Life.cpp
void recover(Player&);  // called about once a second
void gather(Player&, Monster&);
void updateGathering(Player&);
void stopGathering(Player&);

// ---- Buffs.cpp
std::vector<BuffData>& buffsOf(Actor&);
void addBuffValues(Actor&, Attributes& sum);
void inflictBuffs(Actor& victim, Actor& by, int skillId);
void passBuffs(Actor&);  // called each second
void removeTemporaryBuffs(Actor&);
bool isStunned(Actor&);
std::int64_t buffValue(Actor&, AttrKey);

}

#pragma once
// One instance of a map, and the actors on it. Everybody sees the whole place. Nothing moves in a place that no client
// shows.

#include "core/game/MapGround.h"
#include "protocol/MapProtocol.h"
#include "server/Play.h"

namespace server {

class Place {
public:
    Place(Game&, const SceneRow&, Play* owner);

    Game& game;
    const SceneRow& row;
    Play* const owner;  // nullptr: a common map
    std::vector<Player*> players;

    template <Record Packet> void tellAll(const Packet& packet, const Actor* except = nullptr) {
        for (Player* player : watchers()) {
            if (player != except) player->send(packet);
        }
    }
    std::vector<Player*> watchers() const;  // players whose clients show the place
    std::vector<Actor*> actors() const;     // actors that clients show, including dead players
    std::vector<Monster*> monsters() const;
    Actor* find(ActorId) const;

    // ---- The ground

    // Points in tables and map texts count from the picture's lower left corner, all others from the grid's.
    Vec2 onGrid(Vec2 inPicture) const;
    Vec2 pointNamed(std::string_view name) const;
    Vec2 relivePoint(const Player&) const;
    Vec2 clampToMap(Vec2) const;
    bool canStandAt(Vec2) const;
    bool isSafe(Vec2) const;                          // on safe maps and ground: players can't attack each other
    bool isOnSafeGround(Vec2) const;                  // in a safe part of a map: auto-fight leaves it before it attacks
    Vec2 freePointNear(Vec2, float radius);           // a random point, reachable in a straight line
    std::deque<Vec2> wayBetween(Vec2 from, Vec2 to);  // the path without its start; empty: there is no path

    // ---- Only for the world's own use

    Monster& add(const MonsterRow&, Vec2 at);  // clients see it after showNewMonsters()
    void showNewMonsters();
    void showTo(Player&);   // sends all actors to a client that has just built the map
    void updateMonsters();  // deletes those that are gone, and respawns those that are due

private:
    MapGround& ground() const;
    void addWildMonsters();
    void showAutoFightSpots();

    std::vector<std::unique_ptr<Monster>> monsters_;
    std::map<int, SeenMonsterPoint> autoFightSpots_;  // by group, as sent to clients
    bool hasWildMonsters_ = false;
};

bool isCommon(const SceneRow&);
SeenPlayer seenPlayer(Player&);

}

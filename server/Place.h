#pragma once
// One copy of a map, and who is on it. Everybody sees his whole place; nothing moves in one that no client sees.

#include "core/game/MapGround.h"
#include "protocol/MapProtocol.h"
#include "server/Play.h"

namespace server {

class Place {
public:
    Place(Game&, const SceneRow&, Play* owner);

    Game& game;
    const SceneRow& row;
    Play* const owner;  // nullptr: it is common
    std::vector<Player*> players;

    template <Record Packet> void tellAll(const Packet& packet, const Actor* but = nullptr) {
        for (Player* player : watchers()) {
            if (player != but) player->send(packet);
        }
    }
    std::vector<Player*> watchers() const;  // whose clients show it
    std::vector<Actor*> actors() const;     // all who are shown and not gone, dead players too
    std::vector<Monster*> monsters() const;
    Actor* find(ActorId) const;

    // ---- The ground

    Vec2 onGrid(Vec2 inPicture) const;  // tables and map texts count from the picture's corner
    Vec2 pointNamed(std::string_view name) const;
    Vec2 relivePoint(const Player&) const;
    Vec2 inside(Vec2) const;
    bool canStandAt(Vec2) const;
    bool isSafe(Vec2) const;
    Vec2 freePointNear(Vec2, float radius);           // by the dice; one can walk there straight
    std::deque<Vec2> wayBetween(Vec2 from, Vec2 to);  // without its start; empty: there is none

    // ---- For the world's own use

    Monster& add(const MonsterRow&, Vec2 at);  // the clients hear of it at the next `show`
    void show();
    void showTo(Player&);  // all that is there, to one whose client has just built the map
    void sweep();          // forgets the monsters that are gone, and brings back those whose time has come

private:
    MapGround& ground() const;
    void addWildOnes();
    void showAutoFightSpots();

    std::vector<std::unique_ptr<Monster>> monsters_;
    std::map<int, SeenMonsterPoint> autoFightSpots_;  // as the clients know them, by group
    bool hasWildOnes_ = false;
};

bool isCommon(const SceneRow&);
SeenPlayer seen(Player&);

}

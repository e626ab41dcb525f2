#pragma once
// A player or a monster on a map

#include "platform/base/Geometry.h"
#include "protocol/PlayerProtocol.h"

#include <memory>

namespace server {

class Game;
class Monster;
class Place;
class Player;
struct Body;

// Points count from the lower left corner of the map's grid.
struct Spot {
    Place* place = nullptr;
    Vec2 at;
};

class Actor {
public:
    Actor(Game& game, PlayerData& data);
    virtual ~Actor();

    Game& game;
    PlayerData& data;  // also holds a monster's numbers. Change it through set and add, or clients aren't told

    ActorId actorId() const { return ActorId(data.playerId); }
    virtual Player* player() { return nullptr; }
    virtual Monster* monster() { return nullptr; }
    bool isDead() const { return data.hp <= 0; }
    Spot where() const;  // without a place while the actor is on no map

    // `set` and `add` notify the actor's own client, and others if they can see the change. Never set a player's
    // attributes for fighting: see Game::onAttributes.
    void set(AttrKey, std::int64_t value);
    void set(AttrKey, const std::string& value);
    void add(AttrKey key, std::int64_t more) { set(key, attribute(data, key) + more); }

    void addBuff(int buffId);  // an id in the table buff_data
    void removeBuff(int buffId);
    bool hasBuff(int buffId) const;

    void sendTo(Spot);            // makes a monster or bot go there and fight there
    void follow(Actor& leader);   // makes a bot stay with the leader, and only fight back; call it every second
    void setEnemy(Actor& enemy);  // even if another one is nearer

    const std::unique_ptr<Body> body;  // for the world's own code; features may only read isShown
};

}

#include "server/Actor.h"

#include "server/Body.h"
#include "server/Player.h"

namespace server {

Actor::Actor(Game& game, PlayerData& data) : game(game), data(data), body(std::make_unique<Body>()) {}
Actor::~Actor() = default;

Spot Actor::where() const { return {body->place, {float(data.x), float(data.y)}}; }

void Actor::set(AttrKey key, std::int64_t value) {
    setAttribute(data, key, value);
    if (player()) player()->send(SC_PLAYER_UPDATE_ATTR{{{key, value}}});
}

void Actor::set(AttrKey key, const std::string& value) {
    setAttribute(data, key, value);
    if (player()) player()->send(SC_PLAYER_UPDATE_ATTR_STRING{{{key, value}}});
}

}

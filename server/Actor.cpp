/*
 * Changes the attributes of players and monsters and passes each change on. Actor::set stores the
 * value first, then informs the actor's own client if it is a player, and finally lets tellOthers
 * inform the rest of the place if the actor is shown. Numbers are sent to others only for the keys
 * in isSeenByOthers, texts for every key.
 */
#include "server/World.h"

namespace server {

Actor::Actor(Game& game, PlayerData& data) : game(game), data(data), body(std::make_unique<Body>()) {}
Actor::~Actor() = default;

Spot Actor::where() const { return {body->place, body->at}; }

static bool isSeenByOthers(AttrKey key) {
    constexpr AttrKey seen[] = {UPDATE_HP,     UPDATE_MAX_HP,     UPDATE_LEVEL,           UPDATE_VIP,
                                UPDATE_FIGHT,  UPDATE_MOVE_SPEED, UPDATE_MOVE_SPEED_RATE, UPDATE_EVIL,
                                UPDATE_AVATER, UPDATE_BATTLE_PINK};
    // This relies on the order of AttrKey: a key inserted between these two is sent to others,
    // too.
    bool isOfLookOrSide = key >= UPDATE_SEX && key <= UPDATE_BF_TRI_TOP_3;
    return isOfLookOrSide || contains(seen, key);
}

static void tellOthers(Actor& actor, AttrKey key, const auto& update) {
    if (!actor.body->isShown) return;
    const PlayerData& data = actor.data;
    actor.body->place->tellAll(update, &actor);
    // A change to one guild field also sends all of them, read from the record. That is why set
    // has to store the value before it calls this.
    if (actor.player() && (key == UPDATE_GUILID_ID || key == UPDATE_GUILD_NAME || key == UPDATE_GUILD_POSITION)) {
        actor.body->place->tellAll(SC_MAP_UPDATEGUILD{.playerId = data.playerId,
                                                      .guildId = data.guildId,
                                                      .guildName = data.guildName,
                                                      .guildPosition = int(data.guildPosition)});
    }
}

void Actor::set(AttrKey key, std::int64_t value) {
    // A number without a field in the record is kept in the body instead.
    if (!setAttribute(data, key, value)) body->otherAttributes[key] = value;
    if (player()) player()->send(SC_PLAYER_UPDATE_ATTR{{{key, value}}});
    if (isSeenByOthers(key)) tellOthers(*this, key, SC_MAP_UPDATEATTR{actorId(), {{key, value}}});
}

void Actor::set(AttrKey key, const std::string& value) {
    setAttribute(data, key, value);
    if (player()) player()->send(SC_PLAYER_UPDATE_ATTR_STRING{{{key, value}}});
    tellOthers(*this, key, SC_MAP_UPDATEATTR_STRING{actorId(), {{key, value}}});
}

void showTitles(Player& player, std::vector<int> titles) {
    player.body->titles = std::move(titles);
    if (player.body->isShown) player.body->place->tellAll(SC_MAP_UPDATEATTR_TITLE{player.id, player.body->titles});
}

}

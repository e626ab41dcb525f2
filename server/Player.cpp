#include "server/Player.h"

#include "protocol/SystemProtocol.h"
#include "server/Game.h"

namespace server {

std::int64_t expOfLevel(std::int64_t level) { return 50 * level * level + 50 * level; }

Player::Player(Game& game, PlayerId id)
    : records_(game.store, std::int64_t(id)), game(game), id(id), data(records_.get<PlayerData>([](PlayerData&) {})) {}

int Player::today() const { return game.openDay(); }

void Player::sendBytes(std::string bytes) { game.sendBytes(*session, std::move(bytes)); }

void Player::sayError(int code, std::vector<std::string> args) { send(SC_SYS_ERROR{code, std::move(args)}); }

void Player::set(AttrKey key, std::int64_t value) {
    setAttribute(data, key, value);
    send(SC_PLAYER_UPDATE_ATTR{{{key, value}}});
}

void Player::set(AttrKey key, const std::string& value) {
    setAttribute(data, key, value);
    send(SC_PLAYER_UPDATE_ATTR_STRING{{{key, value}}});
}

bool Player::pay(AttrKey currency, std::int64_t price) {
    if (price < 0 || attribute(data, currency) < price) return false;
    add(currency, -price);
    return true;
}

void Player::gainExp(std::int64_t gain, int source) {
    data.exp += gain;
    bool rises = data.exp >= data.maxExp;
    while (data.exp >= data.maxExp) {
        data.exp -= data.maxExp;
        data.maxExp = expOfLevel(++data.level);
    }
    send(SC_PLAYER_EXP{source, data.exp, rises ? 0 : gain, gain, data.level, data.maxExp});
}

}

/*
 * Delivers packets to a player, takes his payments and raises his level. A packet goes to the
 * session if there is one; for a bot it goes to the handlers that features have registered for its
 * type. Requests made on the server's side take the same way as those of a client. Payments and
 * level changes are also reported as deeds.
 */
#include "server/Player.h"

#include "modules/friend/FriendServer.h"
#include "protocol/SystemProtocol.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/Newcomers.h"
#include "server/World.h"

namespace server {

constexpr double secondsUntilBotHears = 1;

// The experience of 50 monsters of that level. After the story, from level 61 on, each level needs more monsters than the
// one before.
std::int64_t expOfLevel(std::int64_t level) {
    // Up to level 60 this is 50; level 62 needs 70 monsters, each worth 62 * 63, which makes
    // 273420.
    std::int64_t monsters = 50 + 10 * std::max<std::int64_t>(0, level - 60);
    return monsters * level * (level + 1);
}

// Records must stay the first base class, since Actor is built with the character's data taken
// from it.
Player::Player(Game& game, PlayerId id)
    : Records(game.store, std::int64_t(id)),
      Actor(game, Records::get<PlayerData>([&](PlayerData& data) { data = newCharacter(game, id); })), id(id) {}

int Player::today() const { return game.today(); }

bool Player::hears(const PacketType& type) const {
    // For anybody else the answer is false, and sendOnce() doesn't even build the bytes.
    return session || (isBot() && game.hooks.botsHear.contains(type.id) && isOnline(*this));
}

void Player::sendBytes(const PacketType& type, std::string bytes) {
    if (session) return game.sendBytes(*session, std::move(bytes), !(type.kind & FREQUENT));
    auto [first, last] = game.hooks.botsHear.equal_range(type.id);
    for (; first != last; ++first) {
        // Each handler runs later, outside the code that sends, and so needs its own copy of the
        // bytes.
        game.timers.addTimer([this, bytes, hear = first->second] {
            Reader in(bytes);
            in.number();  // the packet's ID
            hear(*this, in);
        }, secondsUntilBotHears, 1);
    }
}

void Player::askBytes(const std::string& packet) {
    // This session lasts only for the call and isn't stored in the player, so answers to a bot
    // still reach his handlers.
    Session own{.player = this};
    game.answer(own, packet);
}

void Player::sayError(int code, std::vector<std::string> args) { send(SC_SYS_ERROR{code, std::move(args)}); }
void Player::tell(int code, std::vector<std::string> args) { send(SC_SYS_NEWS{code, std::move(args)}); }

bool Player::pay(AttrKey currency, std::int64_t price) {
    // A negative price would add money. A price of 0 succeeds, but doesn't count as spending.
    if (price < 0 || attribute(data, currency) < price) return false;
    add(currency, -price);
    if (price > 0) did(*this, {Did::spend, currency, price});
    return true;
}

bool Player::payBoundGoldFirst(std::int64_t price) {
    // The sum is checked before anything is taken, so a refusal costs nothing. With 30 bound and
    // 50 other gold, a price of 40 takes 30 and 10.
    if (price < 0 || data.bindGold + data.gold < price) return false;
    std::int64_t bound = std::min(data.bindGold, price);
    pay(UPDATE_BIND_GOLD, bound);
    return pay(UPDATE_GOLD, price - bound);
}

static void levelChanged(Player& player) {
    // Comes first, because the hit points are then filled up to the new maximum.
    refreshAttributes(player);
    if (!player.isDead()) player.set(UPDATE_HP, player.data.maxHp);
    did(player, {Did::level, 0, player.data.level});
}

void Player::gainExp(std::int64_t gain, int source) {
    std::int64_t before = data.level;
    data.exp += gain;
    // One gain can raise several levels: at level 1 with 0 of 100, a gain of 450 leads to level 3
    // with 50 of 600.
    while (data.exp >= data.maxExp && data.level < topLevel) {
        data.exp -= data.maxExp;
        data.maxExp = expOfLevel(++data.level);
    }
    // Matters at the top level, where the surplus is dropped and the bar stays full.
    data.exp = std::min(data.exp, data.maxExp);
    bool rises = data.level > before;
    send(SC_PLAYER_EXP{.source = source,
                       .exp = data.exp,
                       .gain = rises ? 0 : gain,
                       .baseGain = gain,
                       .level = data.level,
                       .maxExp = data.maxExp});
    if (!rises) return;
    // The player himself is left out, as the packet above has already told him his level.
    if (body->isShown) body->place->tellAll(SC_MAP_UPDATEATTR{actorId(), {{UPDATE_LEVEL, data.level}}}, this);
    levelChanged(*this);
}

void Player::setLevel(int level) {
    set(UPDATE_LEVEL, level);
    set(UPDATE_EXP, 0);
    set(UPDATE_MAX_EXP, expOfLevel(level));
    levelChanged(*this);
}

}

/*
 * Adds up a player's attributes and derives the fight power from them. refreshAttributes() starts
 * from the balanced set for the level, lets the hooks add to it, takes the fight power, and only
 * then adds buffs and temporary bonuses; values that differ go out through Player::set().
 * refreshAfter() holds this back while many changes are made. The same balanced set, with a
 * steeper attack, gives the expected values for a level.
 */
#include "server/Fight.h"

#include "platform/base/Change.h"
#include "server/Deeds.h"
#include "server/World.h"

namespace server {

// Only these keys are written back to the player by refreshAttributes(); what a hook adds under
// another key is lost.
static constexpr AttrKey summed[] = {UPDATE_MAX_HP,        UPDATE_ATTACK,          UPDATE_DEFENSE,
                                     UPDATE_HIT,           UPDATE_EVADE,           UPDATE_CRITICAL,
                                     UPDATE_TENACITY,      UPDATE_CRITICAL_DAMAGE, UPDATE_DEEPEN_DAMAGE,
                                     UPDATE_REDUCE_DAMAGE, UPDATE_MOVE_SPEED,      UPDATE_MOVE_SPEED_RATE};

bool isSummed(AttrKey key) { return contains(summed, key); }

static std::int64_t bareAttack(std::int64_t level) { return 100 + 20 * level; }

// At level 30 the bare attack of 700 times 60 / 30 gives 1400.
std::int64_t expectedAttack(int level) { return bareAttack(level) * (30 + level) / 30; }
std::int64_t expectedFight(int level) { return fightPowerOf(balancedAttributes(expectedAttack(level))); }

Attributes balancedAttributes(std::int64_t attack) {
    return {{UPDATE_ATTACK, attack},      {UPDATE_MAX_HP, 10 * attack}, {UPDATE_DEFENSE, attack / 2},
            {UPDATE_HIT, attack / 6},     {UPDATE_EVADE, attack / 6},   {UPDATE_CRITICAL, attack / 6},
            {UPDATE_TENACITY, attack / 6}};
}

void addTo(Attributes& sum, const Attributes& more) {
    for (auto [key, value] : more) sum[key] += value;
}

std::int64_t fightPowerOf(const Attributes& attributes) {
    auto of = [&](AttrKey key) { return valueIn(attributes, key); };
    std::int64_t skill = of(UPDATE_HIT) + of(UPDATE_EVADE) + of(UPDATE_CRITICAL) + of(UPDATE_TENACITY);
    // A balanced attack of 60 gives 5 * 90 + 600 / 2 + 15 * 40 = 1350.
    return 5 * (of(UPDATE_ATTACK) + of(UPDATE_DEFENSE)) + of(UPDATE_MAX_HP) / 2 + 15 * skill;
}

struct TemporaryAttributes {
    std::vector<void (*)(Player&, Attributes&)> all;
};

void onTemporaryAttributes(Game& game, void (*add)(Player&, Attributes&)) {
    game.unsaved<TemporaryAttributes>().all.push_back(add);
}

struct ManyChanges {
    bool areUnderWay = false;
};

void refreshAfter(Player& player, const std::function<void()>& change) {
    {
        // The block must end before refreshAttributes() is called, which would otherwise return at
        // once.
        Temporarily manyChanges(player.unsaved<ManyChanges>().areUnderWay, true);
        change();
    }
    refreshAttributes(player);
}

void refreshAttributes(Player& player) {
    if (player.unsaved<ManyChanges>().areUnderWay) return;
    const PlayerData& data = player.data;
    Attributes sum = balancedAttributes(bareAttack(data.level));
    sum[UPDATE_MOVE_SPEED] = PlayerData().moveSpeed;
    sum[UPDATE_MOVE_SPEED_RATE] = PlayerData().moveSpeedRate;
    for (auto* add : player.game.hooks.attributes) guarded("attributes", [&] { add(player, sum); });
    // A new maximum keeps the wounds, not the share of health: 700 of 1000 becomes 1200 of 1500.
    std::int64_t fight = fightPowerOf(sum), wounds = data.maxHp - data.hp;
    addBuffValues(player, sum);  // temporary, so they don't count for `fight`
    for (auto* add : player.game.unsaved<TemporaryAttributes>().all) guarded("attributes", [&] { add(player, sum); });

    auto change = [&](AttrKey key, std::int64_t value) {
        if (attribute(data, key) != value) player.set(key, value);
    };
    sum[UPDATE_MAX_HP] = std::max<std::int64_t>(1, sum[UPDATE_MAX_HP]);
    // This sets UPDATE_MAX_HP too, so it must come before the health is worked out from
    // data.maxHp.
    for (AttrKey key : summed) change(key, sum[key]);
    // Setting UPDATE_HP would revive a dead player.
    if (!player.isDead()) change(UPDATE_HP, std::max<std::int64_t>(1, data.maxHp - wounds));
    if (fight == data.fight) return;
    player.set(UPDATE_FIGHT, fight);
    did(player, {Did::power, 0, fight});
}

}

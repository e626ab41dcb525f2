// Buffs: the table buff_data has their duration, buff_effect what they do.

#include "config/BuffEffectRow.h"
#include "config/BuffRow.h"
#include "server/Fight.h"
#include "server/World.h"

namespace server {

// With this valueType, a value counts ten-thousandths of the attribute: 500 means 5%. Other types
// are added as they are.
constexpr int valuePer10000 = 2;

// Rounds up from milliseconds: 1500 become 2 seconds, and 1 becomes 1. 0 stays 0, which add()
// takes for a buff without an end.
static std::int64_t secondsOf(const BuffRow& row) { return (row.time + 999) / 1000; }

struct Buffs {
    std::vector<BuffData> list;
    RECORD(list)
};

// Gives the live list, not a copy. Whoever may remove buffs while going through it has to copy it
// first, as passBuffs() does.
std::vector<BuffData>& buffsOf(Actor& actor) {
    return actor.player() ? actor.player()->get<Buffs>().list : actor.body->buffs;
}

// Buffs without a row share one empty row, so callers need no check for null.
static const BuffEffectRow& effectOf(int buffId) {
    static const BuffEffectRow none;
    const BuffEffectRow* row = conf::buff_effect().find(buffId);
    return row ? *row : none;
}

// Shares are taken from the values before any buff, so the order of buffs doesn't matter: two
// buffs of 1000 turn an attack of 500 into 600, not 605.
void addBuffValues(Actor& actor, Attributes& sum) {
    Attributes plain = sum;
    for (const BuffData& buff : buffsOf(actor)) {
        for (BuffValue one : buff.valueList)
            sum[one.type] += one.valueType == valuePer10000 ? plain[one.type] * one.value / 10000 : one.value;
    }
}

// Begins at 100 so that shares have something to refer to: 2000 ten-thousandths give 20, just as a
// plain 20 does.
std::int64_t buffValue(Actor& actor, AttrKey key) {
    Attributes sum{{key, 100}};
    addBuffValues(actor, sum);
    return sum[key] - 100;
}

// Buffs change only one attribute of monsters: how much damage they take.
static void buffsChanged(Actor& actor) {
    if (actor.player()) return refreshAttributes(*actor.player());
    // Worked out anew from the whole list, not adjusted, so nothing is left over when a buff goes.
    actor.data.reduceDamage = buffValue(actor, UPDATE_REDUCE_DAMAGE);
}

static void tell(Actor& actor, const auto& own, const auto& others) {
    if (actor.player()) actor.player()->send(own);
    if (actor.body->isShown) actor.body->place->tellAll(others, &actor);
}

// Adds a buff or renews the one that is there, so a buffId is in the list only once.
static void add(Actor& actor, int buffId, ActorId giver) {
    const BuffEffectRow& effect = effectOf(buffId);
    const BuffRow& row = conf::buff_data().at(buffId);
    std::int64_t seconds = secondsOf(row), now = actor.game.now();
    if (effect.stuns && actor.player()) actor.body->way.clear();  // the client stops the player, too
    std::vector<BuffData>& buffs = buffsOf(actor);
    if (auto* had = findIn(buffs, buffId, &BuffData::buffId)) {
        // If a buff ends at 130 and gets 20 more seconds at 100, it ends at 150 with
        // TIME_OVERLYING, else at 120. The max is for one that ran out but is still listed: its
        // time counts from now.
        if (seconds > 0)
            had->activeTime = (row.overlying == TIME_OVERLYING ? std::max(now, had->activeTime) : now) + seconds;
        // Values and giver stay those of the first time, so the attributes need no refresh.
        return tell(actor, SC_PLAYER_UPDATE_BUFF{*had}, SC_MAP_UPDATEBUFF{actor.actorId(), *had});
    }
    BuffData buff{buffId, giver, seconds > 0 ? now + seconds : 0, effect.values};
    buffs.push_back(buff);
    tell(actor, SC_PLAYER_ADD_BUFF{buff}, SC_MAP_ADDBUF{actor.actorId(), buff});
    buffsChanged(actor);
}

void Actor::addBuff(int buffId) { server::add(*this, buffId, actorId()); }

void Actor::removeBuff(int buffId) {
    std::vector<BuffData>& buffs = buffsOf(*this);
    auto had = std::ranges::find(buffs, buffId, &BuffData::buffId);
    if (had == buffs.end()) return;
    // Read before erase(), which makes the iterator invalid.
    ActorId giver = had->attackerId;
    buffs.erase(had);
    tell(*this, SC_PLAYER_REMOVE_BUFF{buffId, giver}, SC_MAP_REMOVEBUFF{buffId, giver, actorId()});
    buffsChanged(*this);
}

bool Actor::hasBuff(int buffId) const {
    return contains(buffsOf(const_cast<Actor&>(*this)), buffId, &BuffData::buffId);
}

// A player who was stunned without a pause couldn't fight back.
static bool resistsStun(Actor& victim) {
    constexpr double secondsBetweenStuns = 8;
    if (victim.monster()) return isBoss(*victim.monster());
    double now = victim.game.timers.now();
    if (now < victim.body->nextStun) return true;
    // Saying no also starts the pause: a stun at second 20 blocks others until 28. So ask only
    // when the stun would otherwise take effect; inflictBuffs() rolls the dice first.
    victim.body->nextStun = now + secondsBetweenStuns;
    return false;
}

void inflictBuffs(Actor& victim, Actor& by, int skillId) {
    if (victim.hasBuff(immunityBuff)) return;
    for (const BuffEffectRow& effect : conf::buff_effect().rows()) {
        if (!contains(effect.skills, skillId) || !by.game.dice.chance(effect.chance)) continue;
        if (!effect.stuns || !resistsStun(victim)) add(victim, effect.id, by.actorId());
    }
}

static bool hasRunOut(Game& game, const BuffData& buff) {
    return buff.activeTime != 0 && buff.activeTime <= game.now();
}

// Called again and again to let buffs bleed and end. It goes through a copy because removeBuff()
// changes the list.
void passBuffs(Actor& actor) {
    for (const BuffData& buff : std::vector(buffsOf(actor))) {
        const BuffEffectRow& effect = effectOf(buff.buffId);
        Actor* giver =
            effect.bleed > 0 && mayFight(*actor.body->place) ? actor.body->place->find(buff.attackerId) : nullptr;
        // A buff that has run out no longer hurts. Bleeding takes a percentage of maxHp, rounded
        // up, but at most the giver's attack: 1% of 1050 is 11, or 8 if the attack is 8. Without a
        // giver in this place, nothing bleeds.
        if (hasRunOut(actor.game, buff)) actor.removeBuff(buff.buffId);
        else if (giver)
            hurt(actor, *giver,
                 std::min(giver->data.attack, std::lround(std::ceil(double(actor.data.maxHp) * effect.bleed / 100))));
        // The damage may have taken the actor out of the place; the rest of the copy then no
        // longer matters.
        if (!actor.body->isShown || actor.body->isGone) return;
    }
}

void removeTemporaryBuffs(Actor& actor) {
    for (const BuffData& buff : std::vector(buffsOf(actor))) {
        if (!effectOf(buff.buffId).lasting) actor.removeBuff(buff.buffId);
    }
}

bool isStunned(Actor& actor) {
    return std::ranges::any_of(buffsOf(actor), [](const BuffData& buff) { return effectOf(buff.buffId).stuns; });
}

static const Feature buffs("buffs", [](Game& game) {
    // The whole list goes out once on entering; after that, tell() sends single changes.
    game.onEnter([](Player& player) { player.send(SC_PLAYER_BUFF_DATA{buffsOf(player)}); });
    game.addCommand("buff", [](Player& player, const CommandArgs& id) { player.addBuff(id.whole()); });
});

}

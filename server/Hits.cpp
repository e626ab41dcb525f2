/*
 * Decides who may fight whom, computes damage, and carries out deaths and rewards. An attack
 * request is checked, its targets are filtered by areEnemies, and cast() hands them to hitAll,
 * which lowers hit points, shows the results to the place and only then handles buffs and deaths.
 * hurt() takes a shorter way, with a given damage and no roll. A play can step in along the way:
 * it answers who is an enemy, hears of damage and is told of deaths. Cooldowns, protection and the
 * enemy to fight back at are kept in each actor's Body, timed by the game's timers.
 */
#include "config/SkillRow.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountServer.h"
#include "protocol/NoticeProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/FightDefine.h"
#include "server/Awards.h"
#include "server/Deeds.h"
#include "server/Fight.h"
#include "server/World.h"

namespace server {

using namespace BattleDefine;

constexpr int plainPercent = 100, skillPercent = 200, heavyPercent = 400, ragePercent = 500, companionPercent = 60;
constexpr int percentPerLevel = 4;
constexpr int longestPlainCooling = 1500;  // milliseconds; a skill with a longer cooldown is no plain attack
constexpr int angerPerHit = 10, evilPerKill = 10;

bool isGatherable(const Monster& monster) {
    return monster.row.type == MONSTER_TYPE_COLLECT || monster.row.type == MONSTER_TYPE_COLLECT_JYBOSS;
}

bool isBoss(const Monster& monster) {
    constexpr int bosses[] = {MONSTER_TYPE_BOSS, MONSTER_TYPE_CITY_BOSS, MONSTER_TYPE_ACTIVITY_BOSS,
                              MONSTER_TYPE_UNION_BOSS, MONSTER_TYPE_NIANSHOU_BOSS};
    return contains(bosses, monster.row.type);
}

// ---- enemies

static Play* rulingPlay(Actor& actor) {
    // The owner of the place comes before the monster's own play. A play that has ended counts as
    // none, so the common rules apply again.
    Play* play = actor.body->place ? actor.body->place->owner : nullptr;
    if (!play && actor.monster()) play = actor.monster()->play;
    return play && !play->isOver() ? play : nullptr;
}

// If the two actors are ruled by different plays, that of the first one decides.
static Play* rulingPlay(Actor& one, Actor& other) { return rulingPlay(one) ? rulingPlay(one) : rulingPlay(other); }

bool mayFight(const Place& place) { return !place.owner || place.owner->fighting; }

static bool areEnemiesByMode(const PlayerData& own, const PlayerData& other) {
    switch (own.pkMode) {
    case PK_MODE_ALL: return true;
    case PK_MODE_GUILD: return own.guildId != other.guildId;
    case PK_MODE_EVIL: return other.evil > RED_NAME_EVIL;
    // A player without a union attacks nobody in this mode, but one with a union may attack those
    // without.
    case PK_MODE_UNION: return own.unionId != UNION_NIL && own.unionId != other.unionId;
    default: return false;
    }
}

bool isEitherSafe(Actor& one, Actor& other) {
    const Place& place = *one.body->place;
    return one.player() && other.player() && (place.isSafe(one.body->at) || place.isSafe(other.body->at));
}

// Camps come first: different camps are enemies, the same camp isn't. After that, two monsters
// fight only if exactly one has a camp, while a monster and a player are enemies. Between two
// players only the mode of `one` counts, so A may be able to attack B while B can't attack A.
bool areEnemiesByRule(Actor& one, Actor& other) {
    bool oneHasCamp = one.data.camp > CAMP_NIL, otherHasCamp = other.data.camp > CAMP_NIL;
    if (oneHasCamp && otherHasCamp) return one.data.camp != other.data.camp;
    if (one.monster() && other.monster()) return oneHasCamp || otherHasCamp;
    if (one.monster() || other.monster()) return true;
    bool isSpared = other.data.level < minLevelToBeAttacked || isEitherSafe(one, other);
    return !isSpared && areEnemiesByMode(one.data, other.data);
}

// The checks before the play hold inside plays too: nobody attacks himself or a thing to gather,
// and a player can't attack someone who is still spared, or a monster that isn't for his sex.
// Monsters ignore the sparing.
bool areEnemies(Actor& one, Actor& other) {
    if (&one == &other || (other.monster() && isGatherable(*other.monster()))) return false;
    if (one.player() && one.game.timers.now() < other.body->sparedUntil) return false;
    if (one.player() && other.monster() && !other.monster()->row.isFor(one.data.sex)) return false;
    Play* play = rulingPlay(one, other);
    return play ? play->areEnemies(one, other) : areEnemiesByRule(one, other);
}

// ---- death

// A monster that is more than 12 levels weaker than the player brings a tenth less for each further level, but never less
// than a tenth.
static std::int64_t expOfKill(const Player& player, const Monster& monster) {
    // Level 50 against a monster of level 30 is 50 - 30 - 12 = 8 levels too weak. With an exp_rate
    // of 100, the full 30 * 31 = 930 shrinks to 2 tenths, 186.
    std::int64_t level = monster.data.level, tooWeakBy = std::clamp<std::int64_t>(player.data.level - level - 12, 0, 9);
    return level * (level + 1) * monster.row.exp_rate / 100 * (10 - tooWeakBy) / 10;
}

static void reward(Player& player, Monster& monster) {
    if (player.isBot()) return;
    std::int64_t exp = expOfKill(player, monster);
    // Both extras are taken from the plain experience, not from each other: with 1000, a buff of
    // 50 (per hundred) and an attribute of 1000 (per ten thousand) add 500 and 100, which makes
    // 1600.
    exp += exp * buffValue(player, UPDATE_WORLD_LV_EXTRA_EXP) / 100 + exp * specialAttributeOf(player, TYPE_FQ) / 10000;
    if (exp > 0) {
        player.gainExp(exp, ExpSourceType::killMonster);
        did(player, {Did::hunt, monster.tid, exp});
    }
    Awards drops = awardsOf(player.game, monster.row.drop);
    // drops have daily limits, but not those of bosses that don't respawn
    bool isLimited = !isBoss(monster) || monster.respawn > 0;
    BagSource source = isLimited ? BagSource::DROP : BagSource::SOURCE_JG_DROP;
    grant(player, drops, source, {monster.data.mapId, monster.data.x, monster.data.y});

    did(player, {isGatherable(monster) ? Did::gather : Did::kill, monster.tid});
    // Elites and bosses are reported in addition to the plain kill, so whoever counts kills in
    // general hears of them as well.
    if (monster.row.type == MONSTER_TYPE_ELITE) did(player, {Did::killElite, monster.tid});
    if (isBoss(monster)) did(player, {Did::killBoss, monster.tid});
}

// Every player who has hurt the monster and is still there gets the kill. Clients show the death when the hit points
// are 0.
static void monsterDies(Monster& monster, Actor& by) {
    // The thing isn't marked as gone, so it can be gathered again. `by` must be a player here.
    if (isGatherable(monster) && monster.remainsAfterGathering) return reward(*by.player(), monster);
    if (isGatherable(monster)) monster.remove();
    // Keeps hurt() and reportDamage() from letting the same monster die twice.
    monster.body->isGone = true;
    if (monster.respawn > 0) monster.body->respawnsAt = monster.game.timers.now() + monster.respawn;
    for (Player* player : monster.hurtBy.ranked()) {
        if (player->body->place == monster.body->place) reward(*player, monster);
    }
}

static void playerDies(Player& player, Actor& by) {
    Body& body = *player.body;
    body.diedAt = player.game.timers.now();
    stopGathering(player);
    SC_PLAYER_DEAD& death = player.get<LastDeath>().told;
    // `death` refers to the LastDeath record, so this also stores what the player is told. A
    // weaker killer gives a difference of 0: fight 900 against 1000 gives 0, but 1200 gives 200.
    death = {.killerName = by.data.playerName,
             .fightDiff = std::max<std::int64_t>(0, by.data.fight - player.data.fight)};
    player.send(death);
    did(player, {.what = Did::die, .other = &by == &player ? nullptr : by.player()});
    // The rest is about the killer, so it is skipped for monsters and for a player who killed
    // himself.
    if (!by.player() || &by == &player) return;
    // Killing is evil only if the victim was outside plays, had no pink time left and wasn't above
    // RED_NAME_EVIL. Killers in union mode are excused below.
    bool wasHarmless =
        !player.currentPlay() && player.data.pinkTime < player.game.now() && player.data.evil <= RED_NAME_EVIL;
    if (wasHarmless && by.data.pkMode != PK_MODE_UNION) by.add(UPDATE_EVIL, evilPerKill);
    did(*by.player(), {Did::killPlayer});
}

void handleDeath(Actor& dead, Actor& by) {
    Play* play = rulingPlay(dead);  // on a common map, a play isn't told of players whom its monsters kill
    dead.body->way.clear();
    if (dead.monster()) monsterDies(*dead.monster(), by);
    else playerDies(*dead.player(), by);
    // Asked again, because the death itself may have ended the play since it was looked up.
    if (play && !play->isOver()) play->onKill(dead, by);
}

// ---- hits

std::int64_t damageAfterOnHurt(Actor& victim, Actor& by, std::int64_t damage) {
    if (Play* play = rulingPlay(victim)) play->onHurt(victim, by, damage);
    return std::max<std::int64_t>(0, damage);
}

// Succeeds with a chance of own / (own + against): 100 against 900 gives 10 percent. A value of 0
// or less never succeeds, and then no random number is used up.
static bool rollAgainst(Dice& dice, std::int64_t own, std::int64_t against) {
    return own > 0 && dice.fraction() * double(own + against) < double(own);
}

static Hurt rollHit(Actor& by, Actor& victim, int percent) {
    Dice& dice = by.game.dice;
    const PlayerData &own = by.data, &other = victim.data;
    // A jump avoids the hit for certain, but costs one flash. Without flash left, jumping doesn't
    // help and the usual rolls follow.
    if (by.game.timers.now() < victim.body->jumpsUntil && other.flash > 0) {
        victim.add(UPDATE_FLASH, -1);
        return {BATTLE_HURT_TYPE_JUMP_DODGE, 0};
    }
    // With equal evade and hit the chance is 1 in 10. A victim whose speed is 0 can't dodge.
    if (other.moveSpeed > 0 && rollAgainst(dice, other.evade, 9 * own.hit)) return {BATTLE_HURT_TYPE_DODGE, 0};
    // Defense weakens a hit but never cancels it: attack 1000 against defense 1000 does 500,
    // against 3000 it does 250. The minimum of 1 avoids a division by zero.
    double attack = double(own.attack), damage = attack * attack / std::max(1.0, attack + double(other.defense));
    // The difference counts in ten-thousandths: 2000 more deepenDamage than reduceDamage means 1.2
    // times the damage, so a skill of 200 percent does 2.4 times. However large the reduction, a
    // fifth remains.
    damage *= percent / 100.0 * std::max(0.2, 1 + double(own.deepenDamage - other.reduceDamage) / 10000);
    damage *= 0.9 + 0.2 * dice.fraction();
    // Equal critic and tenaci give a chance of 1 in 5. A critical hit does at least one and a half
    // times the damage if criticalDamage isn't negative; 2000 there makes it 1.7 times.
    bool isCritical = rollAgainst(dice, own.critic, 4 * other.tenaci);
    if (isCritical) damage *= 1.5 + double(own.criticalDamage) / 10000;
    return {isCritical ? BATTLE_HURT_TYPE_CRIT : BATTLE_HURT_TYPE_NORMAL, std::max(1L, std::lround(damage))};
}

// Inside a play, the play decides whether its bots hunt; elsewhere a bot hunts unless it was sent.
// Such bots don't fight back at once, see hitAll.
bool isHunter(Actor& actor) {
    Player* bot = actor.player();
    if (!bot || !bot->isBot()) return false;
    return bot->currentPlay() ? bot->currentPlay()->isHunt : !actor.body->isSent;
}

// The first attacker stays the enemy: later ones don't replace him while the field is set.
static void startFightingBack(Actor& victim, Actor& by) {
    if (victim.body->enemy == ActorId::None && &by != &victim) victim.body->enemy = by.actorId();
}

// Reduces the hit points; clients aren't told yet.
static SkillResult takeDamage(Actor& victim, Actor& by, Hurt hurt) {
    Body& body = *victim.body;
    // A dodged hit has the value 0 and isn't reported to the play, so it keeps its own hurt type
    // instead of being shown as absorbed.
    std::int64_t passed = hurt.hurtValue > 0 ? damageAfterOnHurt(victim, by, hurt.hurtValue) : 0;
    // hurtValue stays, so that clients show how much was absorbed.
    if (hurt.hurtValue > 0 && passed == 0) hurt.hurtType = BATTLE_HURT_TYPE_SHIELD_ABSORB;
    else hurt.hurtValue = passed;
    // Only hit points that were really there count for the ranking: 100 damage to a monster with
    // 30 left adds 30, though clients still see 100.
    std::int64_t taken = std::min(passed, victim.data.hp);
    victim.data.hp -= taken;
    if (victim.monster() && by.player()) victim.monster()->hurtBy.add(*by.player(), taken);
    body.lastHurtAt = victim.game.timers.now();
    return {.targetId = victim.actorId(),
            .hp = victim.data.hp,
            .nowPosX = int(victim.data.x),
            .nowPosY = int(victim.data.y),
            .hurtList = {hurt}};
}

// Call it after clients were told of the hit.
static void reportDamage(Actor& victim, Actor& by) {
    if (Player* player = victim.player()) player->send(SC_PLAYER_UPDATE_ATTR{{{UPDATE_HP, victim.data.hp}}});
    if (victim.isDead() && !victim.body->isGone) handleDeath(victim, by);
}

// For damage whose amount is already known: it can't be dodged or become critical. Someone who is
// dead or gone is left alone, so callers may pass a list in which earlier deaths have changed
// others.
void hurt(Actor& victim, Actor& by, std::int64_t damage) {
    if (victim.isDead() || victim.body->isGone) return;
    SkillResult result = takeDamage(victim, by, {BATTLE_HURT_TYPE_BLOOD, damage});
    if (!isHunter(victim)) startFightingBack(victim, by);
    if (Place* place = victim.body->place) {
        // Comes before the packets, which name the victim: it may be a monster that clients
        // haven't been shown yet.
        place->showNewMonsters();
        place->tellAll(SC_BATTLE_SEEHURT{result.targetId, result.hurtList});
        place->tellAll(SC_BATTLE_SKILLRESULT{
            .actorId = result.targetId, .x = result.nowPosX, .y = result.nowPosY, .hp = result.hp});
    }
    reportDamage(victim, by);
}

static void markAggressor(Actor& by, Actor& victim) {
    bool isBrawl =
        by.player() && victim.player() && !by.player()->currentPlay() && victim.data.pinkTime < by.game.now();
    // The time is renewed only when less than half of it is left, so a series of hits doesn't set
    // the attribute each time.
    if (isBrawl && by.data.pinkTime < by.game.now() + pinkSeconds / 2)
        by.set(UPDATE_BATTLE_PINK, by.game.now() + pinkSeconds);
}

// How many attacks in a row have hit only players.
static int countHitsAtPlayers(Actor& by, const std::vector<Actor*>& targets) {
    // One monster among the targets, or no target at all, sets the count back to 0.
    bool hitsPlayersAlone = !targets.empty() && std::ranges::all_of(targets, [](Actor* one) { return one->player(); });
    return by.body->hitsAtPlayers = hitsPlayersAlone ? by.body->hitsAtPlayers + 1 : 0;
}

// `show` sends the results to the clients.
static void hitAll(Actor& by, int skillId, int percent, const std::vector<Actor*>& targets, const auto& show) {
    std::vector<SkillResult> results;
    const SkillRow* row = conf::skill().find(skillId);
    // Bots that hunt ignore hits that may have been aimed at a monster.
    constexpr int hitsThatProveIt = 5;
    // From the fifth such attack in a row, hunting bots fight back as well. An attack that
    // includes a monster starts the count anew.
    bool isAimedAtPlayers = countHitsAtPlayers(by, targets) >= hitsThatProveIt, isOwnSkill = row && row->pos != 0;
    int halo = by.player() && isOwnSkill ? haloOf(*by.player()) : 0;
    for (Actor* victim : targets) {
        markAggressor(by, *victim);
        results.push_back(takeDamage(*victim, by, rollHit(by, *victim, percent)));
        if (isAimedAtPlayers || !isHunter(*victim)) startFightingBack(*victim, by);
    }
    show(std::move(results));
    // A second loop, because the results of all victims travel in one packet: it must be sent
    // before the first death is handled. Victims killed by the hit get no buffs.
    for (Actor* victim : targets) {
        for (int cause : {skillId, halo}) {
            if (!victim->isDead() && !victim->body->isGone) inflictBuffs(*victim, by, cause);
        }
        reportDamage(*victim, by);
    }
}

bool isPlainHit(int skillId) {
    return skillId != ICE_SKY_SKILL_ID && conf::skill().at(skillId).cd <= longestPlainCooling;
}

bool isAnnounced(int skillId) {
    const SkillRow* row = conf::skill().find(skillId);
    return row && row->sing_time > 0 && skillId != COLLECT_SKILL_ID;
}

static int warEnergyOf(int skillId) {
    const SkillRow* row = conf::skill().find(skillId);
    return row && row->cost_type == WARSKILL_COST_TYPE_ITTO ? row->cost_value : 0;
}

// Heavy attacks have a fixed percentage, whatever the skill's level. For others, each level after
// the first adds 4 for a player: a skill with a long cooldown at level 6 has 200 + 5 * 4 = 220.
static int percentOf(Actor& by, int skillId) {
    if (isAnnounced(skillId) || warEnergyOf(skillId) > 0) return heavyPercent;
    int percent = skillId == ICE_SKY_SKILL_ID ? ragePercent : isPlainHit(skillId) ? plainPercent : skillPercent;
    if (!by.player()) return percent;
    for (const SkillData& skill : skillsOf(*by.player())) {
        if (skill.skillId == skillId) percent += percentPerLevel * (skill.skillLevel - 1);
    }
    return percent;
}

// For an announced attack, the packet names the plain one: clients have already shown the effect.
void cast(Actor& by, int skillId, Vec2 aim, const std::vector<Actor*>& targets) {
    constexpr int plainHit = 1;
    int shown = isAnnounced(skillId) ? plainHit : skillId;
    MapPoint from = MapPoint::of(by.body->at), to = MapPoint::of(aim);
    ActorId first = targets.empty() ? ActorId::None : targets[0]->actorId();
    // The place is noted before the hits, so the packet goes to where the attack was made. It is
    // sent even without targets, since others should see a blow that misses everyone.
    hitAll(by, skillId, percentOf(by, skillId), targets, [&, place = by.body->place](std::vector<SkillResult> results) {
        place->tellAll(SC_BATTLE_SEESKILL{.attackerId = by.actorId(),
                                          .x = from.posX,
                                          .y = from.posY,
                                          .aimX = to.posX,
                                          .aimY = to.posY,
                                          .skillId = shown,
                                          .results = std::move(results),
                                          .targetId = first});
    });
}

// The owner counts as the attacker: his attributes, his rank in hurtBy and his pink time are used,
// with a lower percentage. Without a target there is no direction to show, so nothing happens.
template <class Packet> static void castByCompanion(Player& owner, int skillId, const std::vector<Actor*>& targets) {
    if (targets.empty()) return;
    MapPoint from = MapPoint::of(owner.body->at), to = MapPoint::of(targets[0]->body->at);
    hitAll(owner, skillId, companionPercent, targets, [&, place = owner.body->place](std::vector<SkillResult> results) {
        place->tellAll(
            Packet{{owner.actorId(), from.posX, from.posY, to.posX, to.posY, 0, skillId, std::move(results)}});
    });
}

void castByPet(Player& owner, int skillId, const std::vector<Actor*>& targets) {
    castByCompanion<SC_BATTLE_SEEPETSKILL>(owner, skillId, targets);
}

// ---- what clients ask

int cooldownLeft(Player& player, const SkillRow& skill) {
    auto* cast = findIn(player.body->castAt, skill.id);
    if (!cast) return 0;
    // Times are in seconds, cooldowns in milliseconds: a skill of 1500 cast 0.4 seconds ago has
    // 1100 left.
    return std::max(0, int((*cast - player.game.timers.now()) * 1000) + skill.cd);
}

// A skill with a button is the player's own, and must be learnt. Others are lent to him, or belong to his companions.
static bool isHisAndReady(Player& player, const SkillRow& skill) {
    // milliseconds: delays may bring two packets closer together than the player's casts were
    constexpr int maxBunching = 1000;
    // A cooldown of 1500 thus lets the next cast through after 500 milliseconds.
    return (skill.pos == 0 || skillLevel(player, skill.id) > 0) && cooldownLeft(player, skill) <= maxBunching;
}

static bool canAttack(Player& player, int skillId) {
    const SkillRow* skill = conf::skill().find(skillId);
    return player.body->isShown && !player.isDead() && !isStunned(player) && skill && isHisAndReady(player, *skill);
}

// Call it only once the attack is accepted; otherwise a refused one would start the cooldown.
static void noteCast(Player& player, int skillId) { player.body->castAt[skillId] = player.game.timers.now(); }

// The client's targets are trusted if they are enemies.
static std::vector<Actor*> enemiesAmong(Player& player, const std::vector<ActorId>& ids) {
    std::vector<Actor*> enemies;
    if (!mayFight(*player.body->place)) return enemies;
    for (ActorId id : ids) {
        Actor* actor = player.body->place->find(id);
        // An id that is named twice counts once, so a request can't hit the same enemy repeatedly.
        // The order stays, because cast() reports the first one as the target.
        if (actor && !actor->isDead() && !contains(enemies, actor) && areEnemies(player, *actor))
            enemies.push_back(actor);
    }
    return enemies;
}

static void gatherFirstTarget(Player& player, const std::vector<ActorId>& targets) {
    Actor* thing = targets.empty() ? nullptr : player.body->place->find(targets[0]);
    if (thing && thing->monster() && isGatherable(*thing->monster())) gather(player, *thing->monster());
}

// The rage skill takes all anger. Other attacks on enemies add some, once the player has learnt that skill.
static void changeAnger(Player& player, bool isRage, bool hasEnemies) {
    bool grows = hasEnemies && skillLevel(player, ICE_SKY_SKILL_ID) > 0;
    // Anger stops at the full value, and an unchanged value isn't set again. The rage skill
    // empties it even if it hit nobody.
    std::int64_t grown = std::min<std::int64_t>(ICE_SKY_FULL_ANGER, player.data.anger + (grows ? angerPerHit : 0));
    std::int64_t anger = isRage ? 0 : grown;
    if (anger != player.data.anger) player.set(UPDATE_ANGER, anger);
}

static void onCSBattleUseSkill(Player& player, const CS_BATTLE_USESKILL& request) {
    Body& body = *player.body;
    if (!body.isShown || player.isDead()) return;
    body.way.clear();
    // The attack starts from where the client says the player stands, limited to the map. This
    // comes before the checks of the skill, so he is moved even if the attack is then refused.
    moveTo(player, body.place->clampToMap({float(request.x), float(request.y)}));
    if (request.skillId == COLLECT_SKILL_ID) return gatherFirstTarget(player, request.targets);
    bool isRage = request.skillId == ICE_SKY_SKILL_ID;
    if (!canAttack(player, request.skillId) || (isRage && player.data.anger < ICE_SKY_FULL_ANGER)) return;
    // Paid after the other checks, so a refused attack costs nothing, and before noteCast, so an
    // unpaid one starts no cooldown.
    if (int energy = warEnergyOf(request.skillId)) {
        if (!player.pay(UPDATE_ITTO, energy)) return;
    }
    noteCast(player, request.skillId);
    stopGathering(player);
    std::vector<Actor*> enemies = enemiesAmong(player, request.targets);
    // Whoever attacks an enemy gives up his own protection; a blow at nobody keeps it.
    if (!enemies.empty()) body.sparedUntil = 0;
    changeAnger(player, isRage, !enemies.empty());
    cast(player, request.skillId, {float(request.aimX), float(request.aimY)}, enemies);
}

static void onCSBattlePetSkill(Player& player, const CS_BATTLE_PETSKILL& request) {
    // Needs a visible pet. Unlike the player's own attack, this neither moves him nor changes his
    // anger.
    if (!canAttack(player, request.skillId) || player.data.petFigure == 0) return;
    noteCast(player, request.skillId);
    castByPet(player, request.skillId, enemiesAmong(player, request.targets));
}

static void onCSBattleFbSkill(Player& player, const CS_BATTLE_FBSKILL& request) {
    if (!canAttack(player, request.skillId) || player.data.extkungFigure == 0) return;
    noteCast(player, request.skillId);
    castByCompanion<SC_BATTLE_SEEFBSKILL>(player, request.skillId, enemiesAmong(player, request.targets));
}

static void onCSPlayerChangePkMode(Player& player, const CS_PLAYER_CHANGE_PK_MODE& request) {
    // Checked before the number becomes a PkMode. A valid request is answered even if the mode
    // stays the same.
    if (request.mode < PK_MODE_PEACE || request.mode > PK_MODE_UNION) return;
    if (player.data.pkMode != request.mode) player.set(UPDATE_PK_MODE, request.mode);
    player.send(SC_PLAYER_CHANGE_PK_MODE{0, PkMode(request.mode)});
}

// The command "slay [COUNT]": kills the player's enemies, the nearest first.
static void slay(Player& player, const CommandArgs& words) {
    Place& place = *player.body->place;
    place.showNewMonsters();
    std::vector<Actor*> enemies = place.actors();
    std::erase_if(enemies, [&](Actor* other) { return other->isDead() || !areEnemies(player, *other); });
    std::ranges::stable_sort(enemies, {}, [&](Actor* enemy) { return (enemy->body->at - player.body->at).length(); });
    // "slay 3" keeps the three nearest, and a larger number than there are enemies keeps them all,
    // as does the command without a number.
    if (!words.all.empty()) enemies.resize(std::min(enemies.size(), std::size_t(words.whole())));
    for (Actor* enemy : enemies) hurt(*enemy, player, enemy->data.hp);
}

static void die(Player& player, const CommandArgs&) {
    // The killer is a quarter stronger, so that the message of death has a difference to show:
    // fight 1000 gives 1250, and a fightDiff of 250.
    PlayerData numbers{.playerName = "无名刺客", .fight = player.data.fight * 5 / 4};
    Actor assassin(player.game, numbers);
    hurt(player, assassin, player.data.hp);
}

static const Feature hits("hits", [](Game& game) {
    game.on(onCSBattleUseSkill);
    game.on(onCSPlayerChangePkMode);
    game.on(onCSBattlePetSkill);
    game.on(onCSBattleFbSkill);
    game.addCommand("slay", slay);
    game.addCommand("die", die);
});

}

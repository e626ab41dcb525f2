// The AI of monsters and bots: each strolls near its post, chases the nearest enemy, attacks it, and returns.

#include "config/FigureRow.h"
#include "config/SkillRow.h"
#include "modules/master/SkillServer.h"
#include "protocol/DupProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "server/World.h"

#include <numbers>

namespace server {

constexpr double secondsPerThought = 0.25, secondsPerMonsterHit = 1.6, secondsPerBotHit = 0.8, secondsDead = 5;
constexpr float armsLength = 70, strollRadius = 110, nearPost = 2 * strollRadius, skillRadius = 200;
constexpr float sightInAPlay = 500, sightOfBots = 500, wholePlace = 1e5;
// Monsters on a common map chase nobody farther than this from their post, so that they don't reach the next village.
constexpr float leash = 500;
constexpr float mountDistance = 500;
constexpr int hitsPerSkill = 5, hitsPerPetHit = 3, maxTargets = 5, plainHit = 1;

static float distance(const Actor& one, const Actor& other) { return (one.body->at - other.body->at).length(); }

// ---- walking

void moveTo(Actor& actor, Vec2 at) {
    actor.body->at = at;
    actor.data.x = std::lround(at.x);
    actor.data.y = std::lround(at.y);
}

void walk(Actor& actor, double seconds) {
    Body& body = *actor.body;
    if (body.way.empty() || isStunned(actor)) return;
    float left = float(seconds * double(actor.data.moveSpeed * actor.data.moveSpeedRate) / 100);
    while (!body.way.empty() && left > 0) {
        Vec2 step = body.way.front() - body.at;
        float length = step.length();
        moveTo(actor, length > left ? body.at + step * (left / length) : body.way.front());
        if (length <= left) body.way.pop_front();
        left -= length;
    }
}

void showWay(Actor& actor) {
    const Body& body = *actor.body;
    std::vector<MapPoint> path;
    for (Vec2 point : body.way) path.push_back(MapPoint::of(point));
    if (path.empty()) path.push_back(MapPoint::of(body.at));
    if (actor.monster()) body.place->tellAll(SC_MAP_MONSTERMOVE{{.monId = actor.actorId(), .path = path}});
    else body.place->tellAll(SC_MAP_PLAYERMOVE{.playerId = actor.data.playerId, .path = path}, &actor);
}

static void stopWalking(Actor& actor) {
    if (actor.body->way.empty()) return;
    actor.body->way.clear();
    showWay(actor);
}

static void ride(Actor& actor, BattleDefine::RideState state) {
    if (actor.data.rideFigure == 0) state = BattleDefine::ROLE_RIDE_STATE_DOWN;
    if (actor.data.isRide != state) actor.set(UPDATE_IS_RIDE, state);
}

// False: there is no path, or the actor can't move.
static bool setOut(Actor& actor, Vec2 goal) {
    Body& body = *actor.body;
    if (actor.data.moveSpeed == 0) return false;
    if (!body.way.empty() && (body.way.back() - goal).length() < armsLength) return true;
    std::deque<Vec2> way = body.place->wayBetween(body.at, goal);
    if (way.empty()) return false;
    body.way = std::move(way);
    if ((goal - body.at).length() > mountDistance) ride(actor, BattleDefine::ROLE_RIDE_STATE_UP);
    showWay(actor);
    return true;
}

void Actor::sendTo(Spot spot) {
    if (player() && !player()->isBot()) return;
    if (player() && body->place != spot.place) travel(*player(), spot);
    if (body->place != spot.place) return;
    body->post = spot.at;
    body->isSent = true;
    body->isPeaceful = false;
    body->way.clear();
}

void Actor::follow(Actor& leader) {
    sendTo(leader.where());
    body->isPeaceful = true;
    bool isFree = body->enemy == ActorId::None && !isDead();
    if (isFree && distance(*this, leader) > strollRadius) setOut(*this, body->post + Vec2{0, armsLength});
}

void Actor::setEnemy(Actor& enemy) { body->enemy = enemy.actorId(); }

static void stroll(Actor& actor) {
    Body& body = *actor.body;
    Game& game = actor.game;
    if (!body.way.empty()) return;
    bool isAway = (body.post - body.at).length() > nearPost;
    if (!isAway && body.returnsToPost) {
        body.returnsToPost = false;
        heal(actor, actor.data.maxHp);
    }
    if (!isAway && game.timers.now() < body.nextStroll) return;
    bool isNew = std::exchange(body.nextStroll, game.timers.now() + 3 + 7 * game.dice.fraction()) == 0;
    if (isNew && !isAway) return;  // new actors wait a little, so that they don't all start at the same moment
    if (!setOut(actor, body.place->freePointNear(body.post, strollRadius)) && isAway) body.post = body.at;
}

// ---- fighting

static float sightOf(Actor& actor) {
    const Body& body = *actor.body;
    if (Monster* monster = actor.monster()) {
        return monster->row.sight > 0 ? float(monster->row.sight) : body.place->owner ? sightInAPlay : 0;
    }
    if (body.isPeaceful || actor.data.convoyLevel > 0) return 0;  // an escort doesn't look for fights
    return body.place->owner && !body.isSent ? wholePlace : sightOfBots;
}

// A beginner's first quests need monsters: bots leave them to him.
static bool isInSightOfABeginner(const Actor& target) {
    constexpr int lastLevel = 15;
    constexpr float sight = 700;
    return std::ranges::any_of(target.body->place->watchers(), [&](const Player* player) {
        return player->data.level <= lastLevel && distance(*player, target) < sight;
    });
}

// On a common map, bots that roam don't attack a monster that a player may want.
static bool isAnothersTarget(Actor& hunter, Actor& target) {
    if (!hunter.player() || !target.monster() || hunter.body->isSent || hunter.body->place->owner) return false;
    return isBoss(*target.monster()) || isInSightOfABeginner(target) ||
           !std::ranges::all_of(target.monster()->hurtBy.ranked(), &Player::isBot);
}

// On a common map, a respawned monster spares a bystander until he moves: he may be reading.
static bool isBystander(const Actor& hunter, const Actor& other) {
    const Body& body = *hunter.body;
    auto* found = findIn(body.bystanders, other.actorId());
    return !body.place->owner && found && *found == other.body->at;
}

static bool sparesRealPlayers(Actor& hunter, Actor& other) {
    return isHunter(hunter) && other.player() && !other.player()->isBot();
}

static std::vector<Actor*> enemiesWithin(Actor& actor, float radius) {
    std::vector<Actor*> enemies;
    if (radius <= 0) return enemies;
    for (Actor* other : actor.body->place->actors()) {
        if (distance(actor, *other) > radius || other->isDead()) continue;
        if (isBystander(actor, *other) || sparesRealPlayers(actor, *other)) continue;
        if (areEnemies(actor, *other) && !isAnothersTarget(actor, *other)) enemies.push_back(other);
    }
    std::ranges::stable_sort(enemies, {}, [&](Actor* enemy) { return distance(actor, *enemy); });
    return enemies;
}

static float reachBetween(Actor& one, Actor& other) {
    constexpr float volumeOfPlayer = 25;  // a player's radius with his wings: fighting players don't overlap
    bool areBothPlayers = one.player() && other.player();
    auto volume = [=](Actor& actor) {
        return actor.monster() ? float(actor.monster()->row.volume) : areBothPlayers ? volumeOfPlayer : 0;
    };
    bool isTower = one.monster() && one.data.moveSpeed == 0;  // a tower's attack reaches as far as its sight
    return std::max(armsLength + volume(one) + volume(other), isTower ? float(one.monster()->row.sight) : 0);
}

static bool neverAttacks(Actor& actor) { return actor.monster() && actor.monster()->row.bite == 0; }

static Actor* livingEnemy(Actor& actor) {
    Actor* enemy = actor.body->place->find(actor.body->enemy);
    return enemy && !enemy->isDead() ? enemy : nullptr;
}

static bool isLuredAway(Actor& actor) {
    const Body& body = *actor.body;
    bool keepsToPost = actor.monster() && !neverAttacks(actor) && !body.place->owner;
    return keepsToPost && livingEnemy(actor) && (body.at - body.post).length() > leash;
}

// Bots that can choose don't all attack the same real player.
static bool hasEnoughAttackers(const Actor& hunter, Actor& target) {
    constexpr int enough = 1;
    if (!target.player() || target.player()->isBot()) return false;
    auto hunts = [&](Actor* other) {
        return other != &hunter && other->player() && other->body->enemy == target.actorId() && !other->isDead();
    };
    return std::ranges::count_if(target.body->place->actors(), hunts) >= enough;
}

static Actor* chooseEnemy(Actor& actor) {
    const Body& body = *actor.body;
    if (body.returnsToPost || neverAttacks(actor)) return nullptr;
    Actor* enemy = livingEnemy(actor);
    // On a common map, a fight ends when one of the players reaches a safe area.
    if (enemy && !body.place->owner && isEitherSafe(actor, *enemy)) enemy = nullptr;
    // In a guild war, players may change sides during a fight.
    if (enemy && actor.data.camp > BattleDefine::CAMP_NIL && actor.data.camp == enemy->data.camp) enemy = nullptr;
    if (enemy && (body.place->owner || distance(actor, *enemy) < leash)) return enemy;
    std::vector<Actor*> enemies = enemiesWithin(actor, sightOf(actor));
    if (enemies.empty()) return nullptr;
    auto* free = findIf(enemies, [&](Actor* one) { return !actor.player() || !hasEnoughAttackers(actor, *one); });
    return free ? free : enemies.front();
}

static std::vector<int> skillsToCast(Actor& actor, bool plain) {
    if (actor.monster()) return plain ? std::vector<int>() : actor.monster()->row.skill;
    std::vector<int> found;
    for (const SkillData& skill : skillsOf(*actor.player())) {
        bool isOrdinary =
            skill.skillId < BattleDefine::COLLECT_SKILL_ID && skill.skillId != BattleDefine::ICE_SKY_SKILL_ID;
        if (isOrdinary && isPlainHit(skill.skillId) == plain) found.push_back(skill.skillId);
    }
    return found;
}

// A boss marks the ground under an enemy, and hits that spot a moment later.
static void announce(Actor& boss, int skillId, Vec2 aim) {
    Body& body = *boss.body;
    body.announced = {skillId, DangerZone::of(conf::skill().at(skillId), aim, boss.game.timers.now())};
    body.nextThought = body.announced.zone.until;
    MapPoint at = MapPoint::of(aim);
    body.place->tellAll(
        SC_BATTLE_TRAP_SKILL{.actorId = boss.actorId(), .skillId = skillId, .x = at.posX, .y = at.posY});
}

static void hitMarkedGround(Actor& boss) {
    auto [skillId, zone] = std::exchange(boss.body->announced, {});
    std::vector<Actor*> targets = enemiesWithin(boss, wholePlace);
    std::erase_if(targets, [&](Actor* enemy) { return !zone.contains(enemy->body->at); });
    boss.body->nextHit = zone.until + secondsPerMonsterHit;
    cast(boss, skillId, zone.middle, targets);
}

// Before a boss first marks ground, warns all players in the place, or on a common map only its enemy.
static void warnOfFirst(Actor& boss, Actor& enemy) {
    constexpr int textWatchMyHit = 105173;
    const std::vector<int>& skills = boss.monster()->row.skill;
    bool isNext = boss.body->attackCount == hitsPerSkill - 1 && std::ranges::any_of(skills, isAnnounced);
    if (!isNext) return;
    SC_DUP_MONSTER_TIP warning{boss.actorId(), textWatchMyHit};
    if (boss.body->place->owner) boss.body->place->tellAll(warning);
    else if (Player* player = enemy.player()) player->send(warning);
}

// An area attack makes a whole group fight back. On a common map each then hits less often, so that one player can win.
static double secondsPerHit(Actor& actor, Actor& enemy) {
    constexpr double attackAtOnce = 2;
    if (!actor.monster()) return secondsPerBotHit;
    if (actor.body->place->owner) return secondsPerMonsterHit;
    auto bites = [&](Actor* other) { return other->monster() && other->body->enemy == enemy.actorId(); };
    auto pack = double(std::ranges::count_if(actor.body->place->actors(), bites));
    return secondsPerMonsterHit * std::max(1.0, pack / attackAtOnce);
}

static void attack(Actor& actor, Actor& enemy) {
    Body& body = *actor.body;
    body.nextHit = actor.game.timers.now() + secondsPerHit(actor, enemy);
    bool isPlain = ++body.attackCount % hitsPerSkill != 0;
    std::vector<int> skills = skillsToCast(actor, isPlain);
    int skillId = skills.empty() ? plainHit : actor.game.dice.pick(skills);
    if (isAnnounced(skillId)) return announce(actor, skillId, enemy.body->at);
    if (actor.monster()) warnOfFirst(actor, enemy);
    std::vector<Actor*> targets{&enemy};
    for (Actor* other : enemiesWithin(actor, isPlain || skills.empty() ? 0 : skillRadius)) {
        if (other != &enemy && std::ssize(targets) < maxTargets) targets.push_back(other);
    }
    ride(actor, BattleDefine::ROLE_RIDE_STATE_DOWN);
    bool hasPet = actor.player() && actor.data.petFigure != 0 &&
                  !contains(BattleDefine::NO_PET_EXTKUNG_MAP_TYPE, body.place->row.maptype);
    bool petAttacks = hasPet && body.attackCount % hitsPerPetHit == 0;
    cast(actor, skillId, enemy.body->at, targets);
    if (!petAttacks || enemy.isDead() || enemy.body->place != body.place) return;
    const std::vector<int>& petSkills = conf::steps("pet_armour_data").rows().at(0).skill;
    if (!petSkills.empty()) castByPet(*actor.player(), petSkills[0], {&enemy});
}

// The map is seen from above at a slant, so a circle appears flattened.
static Vec2 pointAround(Vec2 at, float degrees, float distance) {
    constexpr float flatness = 0.7f;
    float angle = degrees * std::numbers::pi_v<float> / 180;
    return at + Vec2{std::cos(angle), std::sin(angle) * flatness} * distance;
}

// Bots stand around a boss, and leave its front to the player.
static Vec2 placeInRing(const Actor& actor, const Actor& boss, float reach) {
    constexpr float degrees[] = {25, 155, 65, 115, -15, 195, 90}, share = 0.8f;
    std::size_t before = 0;
    for (Actor* other : boss.body->place->actors()) {
        if (other == &actor) break;
        before += other->player() && other->player()->isBot() ? 1 : 0;
    }
    return pointAround(boss.body->at, degrees[before % std::size(degrees)], share * reach);
}

static bool goToPlaceInRing(Actor& actor, Actor& enemy, float reach) {
    constexpr float nearEnough = 0.4f;
    if (!actor.player() || !enemy.monster() || !isBoss(*enemy.monster())) return false;
    Vec2 place = placeInRing(actor, enemy, reach);
    bool isFar = (place - actor.body->at).length() > nearEnough * reach;
    return isFar && actor.body->place->canStandAt(place) && setOut(actor, place);
}

static bool stepBeside(Actor& boss, const Actor& player, bool leftFirst, float distance) {
    std::array sides{30.f, 150.f};  // in degrees: at the right, at the left
    if (leftFirst) std::ranges::reverse(sides);
    return std::ranges::any_of(sides, [&](float side) {
        Vec2 place = pointAround(player.body->at, side, distance);
        return boss.body->place->canStandAt(place) && setOut(boss, place);
    });
}

// If a boss and a player stand one behind the other, the boss steps aside until both are visible.
static bool stepAside(Actor& boss) {
    constexpr float aside = 0.45f, beyond = 0.9f;
    if (!boss.monster() || !isBoss(*boss.monster()) || boss.data.moveSpeed == 0) return false;
    Body& body = *boss.body;
    for (Actor* other : body.place->actors()) {
        if (!other->player() || other->player()->isBot() || other->isDead()) continue;
        float reach = reachBetween(boss, *other);
        if (distance(boss, *other) > reach) continue;
        bool isWalking = !body.way.empty();
        float right = (isWalking ? body.way.back() : body.at).x - other->body->at.x;
        bool isSeenThere = std::abs(right) > aside * reach;
        if (isSeenThere && !isWalking) continue;
        if (isSeenThere || stepBeside(boss, *other, right < 0, beyond * reach)) return true;
    }
    return false;
}

static bool isTaken(const Actor& actor, const Actor& enemy, Vec2 place) {
    constexpr float room = 45;
    return std::ranges::any_of(actor.body->place->actors(), [&](Actor* other) {
        if (other == &actor || other == &enemy || other->isDead()) return false;
        Vec2 stands = other->body->way.empty() ? other->body->at : other->body->way.back();
        return (stands - place).length() < room;
    });
}

// Several attackers of one enemy surround it.
static Vec2 placeBeside(const Actor& actor, const Actor& enemy, float distance) {
    constexpr float turns[] = {0, 40, -40, 80, -80, 120, -120, 160};
    Vec2 from = actor.body->at - enemy.body->at;
    float straight = std::atan2(from.y, from.x) * 180 / std::numbers::pi_v<float>;
    for (float turn : turns) {
        Vec2 place = pointAround(enemy.body->at, straight + turn, distance);
        if (actor.body->place->canStandAt(place) && !isTaken(actor, enemy, place)) return place;
    }
    return enemy.body->at;
}

static void fight(Actor& actor, Actor& enemy) {
    Body& body = *actor.body;
    float reach = reachBetween(actor, enemy);
    if (stepAside(actor)) return;
    if (goToPlaceInRing(actor, enemy, reach)) return;
    if (distance(actor, enemy) > reach) {
        if (!setOut(actor, placeBeside(actor, enemy, 0.7f * reach))) body.enemy = ActorId::None;
        return;
    }
    // Bots hit a running player in passing: otherwise nobody could intercept him.
    bool runsPast = actor.player() && enemy.player() && !enemy.body->way.empty();
    bool isOnHisWay = !body.way.empty() && (body.way.back() - enemy.body->at).length() < reach;
    if (isOnHisWay && !runsPast) return;
    stopWalking(actor);
    if (actor.game.timers.now() >= body.nextHit) attack(actor, enemy);
}

static void reliveBot(Player& bot) {
    Place* place = bot.body->place;
    if (bot.game.timers.now() < bot.body->diedAt + secondsDead) return;
    if (!place->owner) relive(bot, {place, place->relivePoint(bot)});
    else if (!place->owner->isOver()) relive(bot, place->owner->reliveAt(bot));
}

// Delays that differ, so that actors that appear together don't all think in one frame.
static double shareOfPause(const Actor& actor) {
    constexpr int turns = 8;
    return double(std::int64_t(actor.actorId()) % turns + 1) / turns;
}

// A client loads new actors one by one. One that walked at once would first be seen at the end of its way.
void waitUntilDrawn(Actor& actor) {
    constexpr double secondsToDraw = 1.5;
    double drawn = actor.game.timers.now() + secondsToDraw + secondsPerThought * shareOfPause(actor);
    actor.body->nextThought = std::max(actor.body->nextThought, drawn);
}

void think(Actor& actor) {
    Body& body = *actor.body;
    double now = actor.game.timers.now();
    if (!body.isShown || now < body.nextThought || (actor.monster() && isGatherable(*actor.monster()))) return;
    body.nextThought = now + secondsPerThought * (body.nextThought == 0 ? shareOfPause(actor) : 1);
    if (actor.isDead()) return actor.player() ? reliveBot(*actor.player()) : void();
    if (body.announced.skillId != 0 && mayFight(*body.place)) return hitMarkedGround(actor);
    if (isStunned(actor) || !mayFight(*body.place)) return stopWalking(actor);

    if (isLuredAway(actor)) body.returnsToPost = true;
    Actor* enemy = chooseEnemy(actor);
    bool hadEnemy = std::exchange(body.enemy, enemy ? enemy->actorId() : ActorId::None) != ActorId::None;
    if (enemy) return fight(actor, *enemy);
    if (hadEnemy) stopWalking(actor);
    stroll(actor);
}

}

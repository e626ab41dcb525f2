/*
 * Runs the faction war from its first player to the payment afterwards. admit starts the battle
 * with the first real player, and begin sets the timers that drive attacks, captures, calls and
 * the pass of eachSecond. onEnter prepares each map for a real player, and onKill sends each death
 * to the matching code for players, bosses or banners. Points go through reward into warriors_ for
 * this battle and into WarPay for the payment, which settle makes once. The handlers at the end
 * check requests before they reach the war.
 */
#include "config/UnionRow.h"
#include "core/game/FindPath.h"
#include "core/utils/SharedTexts.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/playHall/PlayHallDefine.h"
#include "modules/union/UnionWarServer.h"
#include "protocol/MapProtocol.h"
#include "server/Deeds.h"

namespace server {

using namespace Union;

constexpr int warSeconds = 600, secondsBetweenCaptures = 30, secondsBetweenCalls = 60, secondsToFirstAttack = 75,
              secondsBetweenAttacks = 200, secondsBetweenTasks = 180;
constexpr int damageDivisor = 16;  // for hits between players
constexpr int pointsOfKill = 10;
// Both are paid from the same points by whole division: 75 points earn 37 merits and 37 prestige.
constexpr int pointsPerMerit = 2, pointsPerPrestige = 2;  // score points that earn one merit, and one prestige
constexpr int textNotOpen = 134114, textNoFaction = 100912, textEnemysHome = 50160027, textCityTaken = 50160028,
              textNoGold = 50160032, textNobodyFree = 50160069;

// Score points for which the player hasn't been paid yet.
struct WarPay {
    // Kept with the player and not in the war, so that settleLastWar can still pay it after a stop
    // of the server.
    std::int64_t points = 0;
    RECORD(points)
};
static void settle(Player& one);

UnionWar::UnionWar(Game& game) : Battle(game, warSeconds) {}

// ---- coming and going

void UnionWar::admit(Player& player) {
    // level_ is 0 until begin sets it, so the battle starts once, and never because of a bot.
    if (level_ == 0 && !player.isBot()) begin(player);
    // The camp tells friend from foe in the war; factionOf derives the winner of a banner from it.
    player.set(UPDATE_ATTRIB_CAMP, campOf(int(player.data.unionId)));
    tellLand(player);
    travel(player, atHome(player));
    if (!player.isBot()) did(player, {Did::join, ACTIVITY_ID::UNION_BATTLE});
}

void UnionWar::onEnter(Player& one) {
    Battle::onEnter(one);
    // Bots stop here. Otherwise each one that accompany brings would load cities and call for
    // company of his own.
    if (one.isBot()) return;
    one.send(SC_GVG_MAIN_CAMP{ownersOf(game)});
    if (isOver()) return;
    // Has to come before tellCity, which sends nothing for a city that isn't loaded.
    loadCity(mapOf(one));
    tellCity(one);
    tellOwn(one);
    one.send(SC_GVG_CALL_UP_LIST{callsFor(one)});
    one.send(attackInfo());
    sendToFight(one);
    accompany(one);
}

void UnionWar::onExit(Player& player, const SceneExit& exit) {
    if (isOver()) return;  // a change of map would close the result window
    // A home can be entered only by its own faction.
    bool isEnemysHome = isHome(exit.sid) && exit.sid != homeOf(player);
    if (isEnemysHome) return player.sayError(textEnemysHome);
    tellLand(player);
    Battle::onExit(player, exit);
}

void UnionWar::release(Player& one) {
    // If going home also leads to onLeave, the second settle finds nothing left to pay.
    settle(one);
    goHome(one);
}

void UnionWar::onLeave(Player& one) {
    Battle::onLeave(one);
    settle(one);
}

static void showBest(SC_GVG_RESULT& result, const PlayerData& best) {
    result.unionId = int(best.unionId);
    result.name = best.playerName;
    result.wingFigure = best.wingFigure;
    result.dressId = best.dressId;
    result.armsFigure = best.armsFigure;
}

// Players see the result where they stand. They can leave at once, and are sent home after 60 s.
void UnionWar::onDecided() {
    reviveDeadPlayers();
    decideCampTasks(game);
    // Taken once for all players, so everybody sees the same ranking.
    std::vector<GvgRankRow> today = rankingOf(game, GvgRanking::today), week = rankingOf(game, GvgRanking::week);
    for (Player* one : players()) {
        if (one->isBot()) continue;
        // Someone without a row in a ranking gets 0 for his place there.
        const GvgRankRow *own = rankRowOf(today, *one), *ofWeek = rankRowOf(week, *one);
        settle(*one);
        const Warrior& warrior = warriors_[one];
        SC_GVG_RESULT result{.score = warrior.score,
                             .rank = own ? own->num : 0,
                             .weekScore = ofWeek ? ofWeek->score : 0,
                             .weekRank = ofWeek ? ofWeek->num : 0,
                             .killCnt = warrior.kills,
                             .deadCnt = warrior.deaths,
                             .cityCnt = cityCountOf(game, int(one->data.unionId)),
                             .hasAward = 1};
        if (!today.empty()) showBest(result, game.find(today[0].id)->data);
        tellResult(*one, result);
    }
}

void UnionWar::onEnd() { dropOpenCampTasks(game); }

Spot UnionWar::reliveAt(Player& one) {
    // Real players start again from home, while bots return on their faction's side of the same
    // map, so a fight there doesn't run out of them.
    if (!one.isBot()) return atHome(one);
    return spot(mapOf(one), one.data.unionId == UNION_JUSTIC ? "west" : "east");
}

// ---- who is where

int UnionWar::homeOf(const Player& player) {
    int home = player.data.unionId == UNION_JUSTIC ? UNION_POS_JUSTIC : UNION_POS_EVIL;
    // The table needs a row for both home positions, as the result of the search is used
    // unchecked.
    return std::ranges::find(conf::gvg_cfg().rows(), home, &GvgMapRow::pos_id)->id;
}

Spot UnionWar::atHome(Player& player) {
    Place* home = spot(homeOf(player), "entry").place;
    return {home, home->relivePoint(player)};
}

std::vector<Player*> UnionWar::realPlayers() {
    std::vector<Player*> found = players();
    std::erase_if(found, [](Player* one) { return one->isBot(); });
    return found;
}

bool UnionWar::isSeen(int mapId) {
    // The map where a player died counts as seen, too, until he is back there or dies elsewhere.
    // So the city stays loaded with its boss's wounds and its banners while he returns from home,
    // and its bots aren't taken away.
    return std::ranges::any_of(realPlayers(),
                               [&](Player* hero) { return mapOf(*hero) == mapId || warriors_[hero].diedIn == mapId; });
}

void UnionWar::announceToAll(const Announcement& news) {
    for (Player* hero : realPlayers()) announce(*hero, news);
}

// ---- the battle

// The imperial city is free again at the beginning of each battle. Otherwise its boss would appear only once.
void UnionWar::begin(const Player& first) {
    // The first real player sets the measure for the whole battle: his level becomes that of
    // bosses and banners, and reserves prefers bots near his strength.
    level_ = int(first.data.level);
    power_ = first.data.fight;
    for (const GvgMapRow& map : conf::gvg_cfg().rows()) {
        if (map.pos_id == UNION_MAP_IMPERIAL_CITY_POS) setOwner(game, map.id, UNION_NONE);
    }
    dropOpenCampTasks(game);  // the server may have stopped during the last battle
    renewCampTasks(game);
    every(secondsBetweenTasks, [this] { renewCampTasks(game); });
    every(1, [this] { eachSecond(); });
    every(secondsBetweenCaptures, [this] { captureRandomCity(); });
    every(secondsBetweenCalls, [this] {
        for (Player* hero : realPlayers()) letBotCall(*hero);
    });
    // An attack lasts 120 seconds at most, so this one is over at about 195 and doesn't block the
    // one at 200. startAttack does nothing while another is running.
    after(secondsToFirstAttack, [this] { startAttack(); });
    every(secondsBetweenAttacks, [this] { startAttack(); });
}

void UnionWar::eachSecond() {
    for (Player* hero : realPlayers()) {
        directBots(*hero);
        tellCity(*hero);
    }
    // Removing a call also lets its bot call again, see letBotCall.
    std::erase_if(calls_, [&](const GvgCall& call) { return call.time.seconds <= game.now(); });
    if (attack_.boss != ActorId::None && attack_.data.endTime.seconds <= game.now()) endAttack();
    // unloadCity erases the current entry, so the loop goes on from the iterator it returns and
    // must not advance by itself.
    for (auto city = cities_.begin(); city != cities_.end();) {
        if (isSeen(city->first)) ++city;
        else city = unloadCity(city->first);
    }
}

void UnionWar::onHurt(Actor& victim, Actor& by, std::int64_t& damage) {
    // Only hits between two players are weakened; bosses and banners deal and take full damage.
    if (victim.player() && by.player()) weaken(victim, damage, damageDivisor);
}

void UnionWar::onKill(Actor& dead, Actor& by) {
    if (Player* fallen = dead.player()) return countDeath(*fallen, by);
    Monster& monster = *dead.monster();
    City& city = cities_[mapOf(dead)];
    // The attacker may stand in a city with banners. Its death ends the attack, but leaves the
    // city with its owner.
    if (monster.actorId() == attack_.boss) return endBeatenAttack(monster);
    if (monster.actorId() == city.boss) return captureFromBoss(monster, city);
    for (Banner& banner : city.banners) {
        // This doesn't disturb the loop: replaceBanner changes the entry in place, and the new
        // banner is raised later by a timer.
        if (banner.standing == monster.actorId()) replaceBanner(mapOf(dead), banner, by);
    }
}

// A city that the faction can attack from one of its own. Cities near a real player are left for him.
int UnionWar::cityToCapture(int faction) {
    std::vector<int> fronts = warMaps();
    std::erase_if(fronts, [&](int map) {
        std::vector<int> around = neighboursOf(map);
        // A city qualifies only if it borders on a map of the faction, so fronts move step by
        // step.
        bool touchesOurs = std::ranges::any_of(around, [&](int next) { return ownerOf(game, next) == faction; });
        bool isNearAPlayer = isSeen(map) || std::ranges::any_of(around, [&](int next) { return isSeen(next); });
        return isHome(map) || isNearAPlayer || ownerOf(game, map) == faction || !touchesOurs;
    });
    // 0 stands for no city, and the callers check for it.
    return fronts.empty() ? 0 : game.dice.pick(fronts);
}

// A random city changes hands, mostly to the faction that has fewer cities.
void UnionWar::captureRandomCity() {
    bool justiceHasFewer = cityCountOf(game, UNION_JUSTIC) < cityCountOf(game, UNION_EVIL);
    // If the roll succeeds, the faction with fewer cities wins, else the other one. With 3 cities
    // for Justice and 5 for Evil, success means Justice. With 4 each, justiceHasFewer is false and
    // success means Evil.
    int winner = game.dice.chance(65) == justiceHasFewer ? UNION_JUSTIC : UNION_EVIL;
    int city = cityToCapture(winner);
    if (city == 0) return;
    // Goes past reward, so these bots gain points as a deed but nothing in warriors_.
    for (Player* one : reserves(winner)) did(*one, {Did::warScore, 0, game.dice.between(5, pointsOfCity)});
    changeOwner(city, winner);
}

void UnionWar::changeOwner(int mapId, int faction) {
    setOwner(game, mapId, faction);
    tellRealPlayers(SC_GVG_MAIN_CAMP{ownersOf(game)});
    Announcement news{textCityTaken, {param::of(ChatParamType::campName, faction), param::text(cityName(mapId))}};
    for (Player* hero : realPlayers()) {
        bool isConqueror = mapOf(*hero) == mapId && hero->data.unionId == faction;  // his client celebrates there
        // Set for each player anew, as the same news object serves all of them.
        news.show = isConqueror ? SHOW_IN_SYSTEM : SHOW_IN_SYSTEM | SHOW_IN_MARQUEE;
        announce(*hero, news);
    }
    advance(game, faction, CAMP_TASK_TAKE_CITY, mapId);
}

// ---- what a player has done

void UnionWar::countDeath(Player& fallen, Actor& by) {
    ++warriors_[&fallen].deaths;
    // Keeps the city loaded through isSeen and lets sendToFight lead the player back.
    warriors_[&fallen].diedIn = mapOf(fallen);
    did(fallen, {Did::warDeath});
    if (!fallen.isBot()) tellOwn(fallen);
    Player* killer = by.player();
    // The death counts in any case. A kill needs another player who is still in the war, not a
    // monster or the fallen himself.
    if (!killer || killer == &fallen || killer->currentPlay() != this) return;
    ++warriors_[killer].kills;
    did(*killer, {Did::warKill});
    reward(*killer, pointsOfKill);
    advance(*killer, TASK_ENEMY);
    advance(game, int(killer->data.unionId), CAMP_TASK_ENEMIES);
}

// No way leads through a home, as the enemy isn't let in.
static std::vector<int> wayTo(int city, int from) {
    FindPath::Graph ways;
    for (int map : warMaps()) {
        // A step into a home costs 2 instead of 1. From one city to another by way of a home costs
        // 3, by way of a third city 2, so the latter is chosen.
        for (int next : neighboursOf(map)) ways[map][next] = isHome(next) ? 2 : 1;
    }
    return FindPath::dijkstra(ways, from, city);
}

int UnionWar::nearestCityToCapture(Player& one) {
    std::vector<int> cities = warMaps();
    std::erase_if(cities, [&](int map) { return isHome(map) || ownerOf(game, map) == one.data.unionId; });
    // Counts the maps on the way, including the one where the player stands. Among equally near
    // cities, the first in warMaps wins.
    auto distance = [&](int city) { return wayTo(city, mapOf(one)).size(); };
    return cities.empty() ? 0 : *std::ranges::min_element(cities, {}, distance);
}

// Sends auto-fight to the exit towards the city where the player died. If he hasn't died, and is in a home or in his
// faction's city, sends it to the exit towards the nearest city that can be taken.
void UnionWar::sendToFight(Player& one) {
    int here = mapOf(one);
    // A reference, so that the reset below also reaches warriors_ and isSeen.
    int& diedIn = warriors_[&one].diedIn;
    // He is back where he died, so from now on his position decides.
    if (diedIn == here) diedIn = 0;
    bool isAtPeace = isHome(here) || ownerOf(game, here) == one.data.unionId;
    // Stays 0 if he hasn't died and is in a city that isn't his faction's: the fight is right
    // here, and no exit is shown.
    int city = diedIn == 0 && isAtPeace ? nearestCityToCapture(one) : diedIn;
    if (city == 0) return;
    std::vector<int> maps = wayTo(city, here);
    // The way begins with the current map, so maps[1] is the next one. With fewer than two there
    // is no exit to head for.
    if (maps.size() < 2) return;
    const Place& place = *one.where().place;
    const SceneExit& exit = *std::ranges::find(place.row.exits, maps[1], &SceneExit::sid);
    MapPoint at = MapPoint::of(place.onGrid({exit.posx, exit.posy}));
    // hangId names the city at the end of the way, while the position is that of the first exit.
    one.send(SC_MAP_ADD_MONSTERPOINT{{{.hangId = city, .posX = at.posX, .posY = at.posY}}});
}

void UnionWar::reward(Player& one, int points) {
    // Bots have a score as well, but only real players collect points for payment.
    warriors_[&one].score += points;
    did(one, {Did::warScore, 0, points});
    if (one.isBot()) return;
    one.get<WarPay>().points += points;
    tellOwn(one);
    updateScoreAwards(one);
}

void UnionWar::tellOwn(Player& one) {
    const Warrior& own = warriors_[&one];
    one.send(
        SC_GVG_PLAYER_INFO{.killCnt = own.kills, .deadCnt = own.deaths, .seizeCnt = own.cities, .score = own.score});
    tellScores(one);
}

static void settle(Player& one) {
    // Sets the points to 0 while reading them, so a second call pays nothing.
    std::int64_t unpaid = one.isBot() ? 0 : std::exchange(one.get<WarPay>().points, 0);
    if (unpaid == 0) return;
    one.add(UPDATE_JUNGONG, unpaid / pointsPerMerit);
    one.add(UPDATE_PRESTIGE, unpaid / pointsPerPrestige);
}

// Pays for a battle during which the server was stopped.
static void settleLastWar(Player& player) {
    // Whoever is in the war now still gathers points, and is paid when he leaves or the battle is
    // decided.
    if (!player.in<UnionWar>()) settle(player);
}

// ---- requests

static void onCSGvgApplyEnter(Player& player, const CS_GVG_APPLY_ENTER& request) {
    // Inside the war the only valid request is to answer a call. Any other falls through to the
    // check of currentPlay below and is refused.
    if (auto* own = player.in<UnionWar>(); own && request.type == GvgEntry::call) {
        bool mayGo = !own->isOver() && !player.isDead();
        return mayGo ? own->answer(player, request.callId) : player.sayError(texts::cannotGoFromHere);
    }
    UnionWar* war = player.game.running<UnionWar>();
    if (!war || !isOpen(player, UNION)) return player.sayError(textNotOpen);
    if (player.data.unionId == UNION_NONE) return player.sayError(textNoFaction);
    if (request.type != GvgEntry::war || player.currentPlay() || player.isDead())
        return player.sayError(texts::cannotGoFromHere);
    war->admit(player);
}

static void onCSGvgLeaveMap(Player& player, const CS_GVG_LEAVE_MAP&) {
    if (auto* war = player.in<UnionWar>()) war->release(player);
}

// True if the call may be made. Free calls are used up first, as many as the player's post grants,
// and none without a post.
static bool payCall(Player& player) {
    CallsOfToday& calls = player.get<CallsOfToday>();
    const GvgPositionRow* post = conf::gvg_position_cfg().find(rowOfPost(postOf(player), int(player.data.unionId)));
    if (post && calls.free < post->together_num) return ++calls.free;
    const std::vector<GvgTogetherRow>& prices = conf::gvg_together_cfg().rows();
    // The price depends on the calls already paid and stays at the last row: with three rows, the
    // fourth paid call costs as much as the third. The table must not be empty. The count rises
    // only if the payment succeeds.
    if (!player.pay(UPDATE_GOLD, prices[std::min(prices.size() - 1, std::size_t(calls.paid))].gold)) return false;
    return ++calls.paid;
}

static void onCSGvgCallUp(Player& player, const CS_GVG_CALL_UP&) {
    auto* war = player.in<UnionWar>();
    if (!war || war->isOver()) return player.sayError(textNotOpen);
    // Checked before payCall, so that nobody pays for a call that no bot could answer.
    if (war->reserves(int(player.data.unionId)).empty()) return player.sayError(textNobodyFree);
    if (!payCall(player)) return player.sayError(textNoGold);
    war->call(player);
    tellScores(player);
}

static void onCSGvgCallUpList(Player& player, const CS_GVG_CALL_UP_LIST&) {
    // In the war, onEnter has already sent the real list; elsewhere there are no calls to show.
    if (!player.in<UnionWar>()) player.send(SC_GVG_CALL_UP_LIST{});
}

static const Feature unionWar("unionWar", [](Game& game) {
    game.on(onCSGvgApplyEnter);
    game.on(onCSGvgLeaveMap);
    game.on(onCSGvgCallUp);
    game.on(onCSGvgCallUpList);
    // Runs when a player enters the game, which is when points left from an interrupted battle are
    // found.
    game.onEnter(settleLastWar);
    game.schedule<UnionWar>({ACTIVITY_ID::UNION_BATTLE});
    // Makes a bot call at once instead of waiting for the timer of secondsBetweenCalls.
    game.addCommand("war call", [](Player& player, const CommandArgs&) {
        if (auto* war = player.in<UnionWar>()) war->letBotCall(player);
    });
});

}

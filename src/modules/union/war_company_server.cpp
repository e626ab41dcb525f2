/*
 * Gives real players company in the war by moving bots around, and handles the calls to arms.
 * reserves picks the bots that may be moved, join takes them into the war if needed, and then they
 * are sent to a player or to a goal in a city. accompany does this when a player enters a map, and
 * directBots keeps the bots of his map busy afterwards. Calls live in calls_ until their time is
 * over; real players and bots accept them through the same answer.
 */
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/guild/GuildServer.h"
#include "modules/union/UnionWarServer.h"

namespace server {

using namespace Union;

constexpr int comradeCount = 4, enemyCount = 4;
constexpr double secondsToEnemies = 6;
constexpr float besideHim = 160, maxDistanceToPlayer = 330;
constexpr int callSeconds = 60, answersOfBots = 3;
constexpr int textCalls = 50160029, textCallIsOver = 134111;

// ---- bots beside the players

// The faction's free bots: first those in the war that no real player sees, then those outside any Play.
std::vector<Player*> UnionWar::reserves(int faction) {
    std::vector<Player*> free;
    for (Player* one : game.bots()) {
        bool isEscorting = one->data.convoyLevel > 0;  // the war would take the bot away from his lady
        // A bot in this war is free only on a map that isn't seen, so none vanishes before a
        // player's eyes. A bot in another Play is never free.
        bool isFree = one->currentPlay() ? one->in<UnionWar>() == this && !isSeen(mapOf(*one)) : !isEscorting;
        bool canCome = one->currentPlay() || !one->isDead();  // the way to another map of the war revives him
        if (isFree && canCome && !isAwayBot(*one) && one->data.unionId == faction && isOpen(*one, UNION))
            free.push_back(one);
    }
    // The bots closest in strength to power_ come first.
    std::ranges::stable_sort(free, {}, [&](Player* one) { return std::abs(one->data.fight - power_); });
    // Being stable, this keeps the order by strength within both groups. With a power_ of 1000, a
    // bot of 1300 in the war comes before one of 900 outside, although the latter is closer.
    std::ranges::stable_partition(free, [&](Player* one) { return one->currentPlay() == this; });
    return free;
}

// Bots already in the war aren't admitted again, as admit would send them home first.
Player& UnionWar::join(Player& bot) {
    if (bot.currentPlay() != this) admit(bot);
    return bot;
}

int UnionWar::countPlayers(int faction, int mapId) {
    return int(std::ranges::count_if(
        players(), [&](Player* one) { return one->data.unionId == faction && mapOf(*one) == mapId; }));
}

// Places bots of the player's faction beside him, and in a city some enemies, too.
void UnionWar::accompany(Player& hero) {
    Spot here = hero.where();
    int map = mapOf(hero), faction = int(hero.data.unionId), enemy = enemyOf(faction);
    for (Player* one : reserves(faction)) {
        // The count includes the player himself, hence > and not >=: it stops at five, which is he
        // and four others. Other real players of his faction take the place of bots.
        if (countPlayers(faction, map) > comradeCount) break;
        join(*one).sendTo({here.place, here.place->freePointNear(here.at, besideHim)});
    }
    // Only the map and the faction are kept for later, as the player may have moved on by then.
    if (!isHome(map)) after(secondsToEnemies, [this, map, enemy] { bringEnemies(map, enemy); });
}

void UnionWar::bringEnemies(int map, int enemy) {
    // The city may have been unloaded during the delay, and goalOf would create an empty entry for
    // it.
    if (!cities_.contains(map)) return;
    for (Player* one : reserves(enemy)) {
        if (countPlayers(enemy, map) >= enemyCount) break;
        // Each faction comes from its own side, the same one where reliveAt revives its bots.
        travel(join(*one), spot(map, enemy == UNION_JUSTIC ? "west" : "east"));
        one->sendTo(goalOf(map, enemy));
    }
}

// Where a faction's bots go in a city: to its boss, else to a banner that isn't theirs, else to guard one of their own.
Spot UnionWar::goalOf(int map, int faction) {
    std::vector<const char*> goals;
    for (const Banner& banner : cities_[map].banners) {
        if (banner.owner != faction) goals.push_back(banner.spot);
    }
    // A living boss outweighs all banners. Between its death and the first banners the city has
    // neither, and then all spots are possible goals, so there is always something to pick from.
    if (cities_[map].boss != ActorId::None) goals = {"boss"};
    else if (goals.empty()) goals.assign(std::begin(bannerSpots), std::end(bannerSpots));
    return spot(map, game.dice.pick(goals));
}

void UnionWar::directBots(Player& hero) {
    Spot here = hero.where();
    int map = mapOf(hero);
    for (Player* one : here.place->players) {
        if (!one->isBot() || one->isDead()) continue;
        bool isComrade = one->data.unionId == hero.data.unionId;
        // A comrade may stray up to 330 before he is fetched back to within 160. The gap between
        // the two keeps him from being sent again at once.
        bool isLeftBehind = (one->where().at - here.at).length() > maxDistanceToPlayer;
        // Enemies get a new goal only when the roll succeeds. As goalOf picks at random, choosing
        // on each pass would keep them turning around.
        if (isComrade && isLeftBehind) one->sendTo({here.place, here.place->freePointNear(here.at, besideHim)});
        else if (!isComrade && cities_.contains(map) && game.dice.chance(12))
            one->sendTo(goalOf(map, int(one->data.unionId)));
    }
}

// ---- calls to arms

void UnionWar::answer(Player& player, std::int64_t callId) {
    auto* call = findIn(calls_, callId, &GvgCall::callId);
    // A call can't be answered by its own caller, after its end or once it has enough answers.
    bool isOpen = call && call->time.seconds > game.now() && call->callerId != player.id &&
                  std::ssize(call->answerPlayerIdList) < maxAnswers();
    Player* caller = isOpen ? game.find(call->callerId) : nullptr;
    if (!caller || caller->data.unionId != player.data.unionId) return player.sayError(textCallIsOver);
    // A second answer to the same call brings the player there again, but counts neither for the
    // list nor for his task.
    if (!contains(call->answerPlayerIdList, player.id)) {
        call->answerPlayerIdList.push_back(player.id);
        advance(player, TASK_ANSWER);
    }
    tellFaction(int(player.data.unionId), SC_GVG_ADD_CALL_UP{*call});
    tellLand(player);
    // If the caller has left the map of his call, the way leads to the middle point "boss" of that
    // map instead of to him.
    Spot there = caller->in<UnionWar>() == this && mapOf(*caller) == call->sceneId ? caller->where()
                                                                                   : spot(call->sceneId, "boss");
    travel(player, {there.place, there.place->freePointNear(there.at, besideHim)});
}

void UnionWar::call(Player& caller) {
    GvgCall call{.callId = ++lastCall_,
                 .time = {game.now() + callSeconds},
                 .sceneId = mapOf(caller),
                 .callerId = caller.id,
                 .callerName = caller.data.playerName,
                 .callerJob = postOf(caller)};
    calls_.push_back(call);
    int faction = int(caller.data.unionId);
    tellFaction(faction, SC_GVG_ADD_CALL_UP{call});
    Vec2 at = caller.where().at;
    announceToFaction(game, faction,
                      {textCalls,
                       {param::of(ChatParamType::unionJob, 0, call.callerJob), param::player(caller),
                        param::of(ChatParamType::unionCall, call.callId, call.sceneId, int(at.x), int(at.y))}});
    // The rest is for real players: the task counts for them, and bots answer only their calls.
    if (caller.isBot()) return;
    advance(caller, TASK_CALL);
    for (int i = 1; i <= answersOfBots; ++i) {
        // Answers come after about 2, 4 and 6 seconds, each shifted by a random fraction. The
        // timer keeps the id, as calls_ may have changed by then, and answer checks again whether
        // the call is still open.
        after(2 * i + game.dice.fraction(), [this, id = call.callId, faction] {
            std::vector<Player*> free = reserves(faction);
            if (!free.empty()) answer(join(*free.front()), id);
        });
    }
}

// A bot calls the player to a city that can be attacked, or else to one that his faction holds.
void UnionWar::letBotCall(Player& hero) {
    int faction = int(hero.data.unionId), city = cityToCapture(faction);
    std::vector<int> held = warMaps();
    // Maps that a real player sees are left out, so the call leads somewhere new.
    std::erase_if(held, [&](int map) { return isHome(map) || isSeen(map) || ownerOf(game, map) != faction; });
    if (city == 0 && !held.empty()) city = game.dice.pick(held);
    std::vector<Player*> free = reserves(faction);
    // A bot whose last call is still in calls_ doesn't call again.
    std::erase_if(free, [&](Player* one) { return contains(calls_, one->id, &GvgCall::callerId); });
    if (free.empty() || city == 0) return;
    Player& caller = join(*free.front());
    // The bot has to be in the city first, since call takes the map and the position from where he
    // stands.
    travel(caller, spot(city, "boss"));
    call(caller);
}

std::vector<GvgCall> UnionWar::callsFor(const Player& one) {
    // A copy, as calls_ holds the calls of both factions and must stay whole.
    std::vector<GvgCall> calls = calls_;
    std::erase_if(calls,
                  [&](const GvgCall& call) { return game.find(call.callerId)->data.unionId != one.data.unionId; });
    return calls;
}

}

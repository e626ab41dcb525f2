// In a lively server, bots that aren't in a Play hunt on a map of their level, or ride around the capital and the first
// village.

#include "modules/guild/GuildServer.h"
#include "server/World.h"

namespace server {

constexpr int firstVillage = 101, town = 103;
constexpr int everyNthInTown = 4, everyNthInVillage = 9;
constexpr float aroundAGoal = 320, elbowRoom = 190;

// The capital is open to all levels, but the monsters around it would kill beginners.
static bool isHuntingGround(const SceneRow& map) {
    return isCommon(map) && map.lowlevel > 0 && !map.monsterpoint.empty();
}

// One of the two highest hunting maps that the bot may enter.
static int huntingGroundOf(const Player& bot, int role) {
    std::vector<const SceneRow*> maps;
    for (const SceneRow& map : conf::scene().rows()) {
        if (isHuntingGround(map) && map.lowlevel <= bot.data.level) maps.push_back(&map);
    }
    std::ranges::stable_sort(maps, std::greater(), &SceneRow::lowlevel);
    return maps.at(std::min(maps.size() - 1, std::size_t(role) % 2))->id;
}

// Bots keep away from NPCs, where players come to talk, and from the entry, where newcomers arrive.
static bool isInTheWay(const Place& place, Vec2 point) {
    auto isNear = [&](Vec2 other) { return (other - point).length() < elbowRoom; };
    auto blocks = [&](const SceneNpc& npc) { return isNear(place.onGrid({npc.posx, npc.posy})); };
    return isNear(place.pointNamed("entry")) || std::ranges::any_of(place.row.npc, blocks);
}

static Vec2 nextGoal(Place& place, bool hunts) {
    std::vector<Vec2> goals;
    for (const ScenePoint& point : place.row.monsterpoint) {
        if (hunts) goals.push_back(place.onGrid({point.posx, point.posy}));
    }
    for (const SceneNpc& npc : place.row.npc) {
        if (!hunts) goals.push_back(place.onGrid({npc.posx, npc.posy}) - Vec2{0, 130});  // not on top of the NPC
    }
    std::erase_if(goals, [&](Vec2 goal) { return !place.canStandAt(goal); });
    Vec2 goal = goals.empty() ? place.pointNamed("entry") : place.game.dice.pick(goals), found;
    int tries = 8;
    do found = place.freePointNear(goal, aroundAGoal);
    while (isInTheWay(place, found) && --tries > 0);
    return found;
}

// Decides on which map the bot is. Each bot changes its role every 100 minutes, one after the other, so that a player
// meets others at the same place later.
static int roleOf(const Game& game, int number) {
    constexpr int roles = everyNthInTown * everyNthInVillage, secondsPerRole = 6000;
    return number + int((game.now() + number * secondsPerRole / roles) / secondsPerRole % roles);
}

static void roam(Player& bot, int number) {
    Game& game = bot.game;
    Body& body = *bot.body;
    if (!body.place) goHome(bot);  // the bot may have been in a play when the server last ended
    if (bot.currentPlay() || body.isSent || bot.isDead()) return;
    int role = roleOf(game, number);
    bool strolls = role % everyNthInTown == 0 || role % everyNthInVillage == 1;
    int mapId = !strolls ? huntingGroundOf(bot, role) : role % everyNthInTown == 0 ? town : firstVillage;
    if (!body.place || body.place->row.id != mapId) {
        Place& place = world(game).place(game, mapId, nullptr);
        travel(bot, {&place, nextGoal(place, !strolls)});
        body.nextErrand = game.timers.now() + 15 * game.dice.fraction();
    }
    body.isPeaceful = strolls;
    if (game.timers.now() < body.nextErrand || body.place->watchers().empty()) return;
    body.nextErrand = game.timers.now() + (strolls ? 10 : 40) + 15 * game.dice.fraction();
    body.post = nextGoal(*body.place, !strolls);
}

static void roamAll(Game& game) {
    if (!game.lively || game.online().empty()) return;
    int number = 0;
    for (Player* bot : game.bots()) {
        if (!isAwayBot(*bot)) roam(*bot, number);
        else if (bot->where().place) goHome(*bot);  // leaves the map
        ++number;
    }
}

static const Feature roaming("roaming", [](Game& game) {
    game.onClock(1, roamAll);
    game.addCommand("lively", [](Player& player, const CommandArgs& off) { player.game.lively = off.all.empty(); });
    game.addCommand("skip", [](Player& player, const CommandArgs& seconds) { player.game.skip(seconds.whole()); });
    game.addCommand("go", [](Player& player, const CommandArgs& to) {  // go MAP [X Y]
        Spot spot = commonSpot(player.game, to.whole(0));
        if (to.all.size() > 1) spot.at = {float(to.number(1)), float(to.number(2))};
        travel(player, spot);
    });
});

}

#include "config/ItemDefine.h"
#include "config/SystemParamRow.h"
#include "config/VipRow.h"
#include "core/game/MapConsts.h"
#include "core/utils/SharedTexts.h"
#include "modules/bag/BagServer.h"
#include "server/Deeds.h"
#include "server/Exits.h"
#include "server/Newcomers.h"
#include "server/World.h"

namespace server {

constexpr int textLevelTooLow = 50101063, textNoWayThere = 50101064, textNoFlightLeft = 50101065;
constexpr double jumpSeconds = 0.7, maxSecondsBetweenLeaps = 1, maxSecondsToFlyOn = 5;
constexpr float maxMoveWhileGathering = 60;  // in pixels: a player who moves further stops gathering

// Where the player last was on a common map, and his PK mode there.
struct Home {
    std::int64_t mapId = 0, x = 0, y = 0, pkMode = PK_MODE_PEACE;
    RECORD(mapId, x, y, pkMode)
};

static bool isCommonMap(std::int64_t mapId) {
    const SceneRow* row = conf::scene().find(mapId);
    return row && isCommon(*row);
}

static Spot homeOf(Player& player) {
    Home home = player.get<Home>();
    if (!isCommonMap(home.mapId)) {
        PlayerData start;
        placeAtStart(start);
        home = {start.mapId, start.x, start.y, home.pkMode};
    }
    return commonSpot(player.game, int(home.mapId), Vec2{float(home.x), float(home.y)});
}

// ---- coming and going

// Monsters and bots forget the player, so that they don't attack him at once when he returns from a dungeon.
static void removeFromEnemies(Player& player) {
    if (!player.body->place) return;
    for (Actor* other : player.body->place->actors()) {
        if (other->body->enemy == player.actorId()) other->body->enemy = ActorId::None;
    }
}

void hide(Player& player) {
    Body& body = *player.body;
    removeFromEnemies(player);
    body.way.clear();
    body.gatherTarget = body.enemy = ActorId::None;
    if (std::exchange(body.isShown, false)) body.place->tellAll(SC_MAP_REMOVEPLAYER{player.id});
}

static void appear(Player& player) {
    player.body->isShown = true;
    player.body->place->tellAll(SC_MAP_SEEPLAYER{seenPlayer(player)}, &player);
}

// A spot without a place takes the player off the map.
static void put(Player& player, Spot spot) {
    Body& body = *player.body;
    hide(player);
    if (body.place) std::erase(body.place->players, &player);
    body.place = spot.place;
    if (!spot.place) return;
    spot.place->players.push_back(&player);
    player.data.mapId = spot.place->row.id;
    body.post = spot.at;
    body.isSent = body.isPeaceful = false;
    moveTo(player, spot.at);
}

static void leavePlay(Play& play, Player& player) {
    guarded("leaving a play", [&] { play.onLeave(player); });
    if (!player.isBot() && std::ranges::all_of(play.players(), &Player::isBot)) play.breakOff();
}

struct NewsOfBattle {
    std::string packet;
    RECORD(packet)
};

void tellAtHome(Player& player, std::string packet) { player.get<NewsOfBattle>().packet = std::move(packet); }

static void deliverNewsOfBattle(Player& player) {
    std::string packet = std::exchange(player.get<NewsOfBattle>().packet, {});
    if (!packet.empty()) player.deliver(std::move(packet));
}

// After an arrival or an interruption, a paid flight can be continued only for a short time.
static void limitPaidFlight(Player& player) {
    double& paidUntil = player.body->flightPaidUntil;
    paidUntil = std::min(paidUntil, player.game.timers.now() + maxSecondsToFlyOn);
}

static void arrive(Player& player) {
    Body& body = *player.body;
    limitPaidFlight(player);
    appear(player);
    if (player.session) player.deliverAgain();
    if (Play* play = player.currentPlay()) play->onEnter(player);
    else if (player.session) deliverNewsOfBattle(player);
    std::exchange(body.arrived, {})();
}

// The factions' map has a PK mode of its own. The client switches it on and off. It may be closed before it switches
// the mode off, so the server does that, too.
static void resetFactionMode(Player& player, Spot to) {
    int next = to.place->row.id;
    bool leaves = player.body->place && player.data.mapId == MapConsts::ZhongNanShanID &&
                  next != MapConsts::ZhongNanShanID && isCommonMap(next);
    if (leaves && player.data.pkMode != PK_MODE_PEACE) player.set(UPDATE_PK_MODE, PK_MODE_PEACE);
}

void travel(Player& player, Spot spot) {
    Place* from = player.body->place;
    Play* left = player.currentPlay();
    bool isNearby = from == spot.place && player.body->isShown;
    if (from && !left) player.get<Home>() = {player.data.mapId, player.data.x, player.data.y, player.data.pkMode};
    if (player.isDead() && from) relive(player, player.where());
    resetFactionMode(player, spot);
    put(player, spot);
    MapPoint at = MapPoint::of(spot.at);
    if (isNearby) {
        player.send(SC_MAP_RESETPLAYERPOS{at.posX, at.posY});
        return appear(player);
    }
    player.send(SC_MAP_LEAVE{spot.place->row.id, at.posX, at.posY});
    if (left && left != player.currentPlay()) leavePlay(*left, player);
    if (player.isBot() && !player.body->isShown && player.body->place) arrive(player);
}

static void removeWhatPlaysGave(Player& player) {
    if (player.data.itto != 0) player.set(UPDATE_ITTO, 0);
    if (player.data.camp != 0) player.set(UPDATE_ATTRIB_CAMP, 0);
    for (auto [key, value] : std::map(player.body->otherAttributes)) {
        if (value != 0 && (key == UPDATE_FIGURE || key == UPDATE_BF_TRI_TOP_3)) player.set(key, 0);
    }
    removeTemporaryBuffs(player);
}

// A war changes the PK mode. The player's client resets it when he leaves; this is for a player without a client.
static void restorePkMode(Player& player) {
    std::int64_t before = player.isBot() ? PK_MODE_PEACE : player.get<Home>().pkMode;
    if (player.data.pkMode != before) player.set(UPDATE_PK_MODE, before);
}

void goHome(Player& player, Call<void()> arrived) {
    if (!player.session) restorePkMode(player);
    if (player.isDead() && player.body->place) relive(player, player.where());
    removeWhatPlaysGave(player);
    player.set(UPDATE_HP, player.data.maxHp);
    Play* left = player.currentPlay();
    if (left && !player.isBot()) {
        player.body->arrived = std::move(arrived);
        return travel(player, homeOf(player));
    }
    if (player.isBot()) put(player, {});  // a bot returns by himself
    if (left) leavePlay(*left, player);
    bool isStillComing = player.session && !player.body->isShown;  // the player's client still builds the map
    if (isStillComing) player.body->arrived = std::move(arrived);
    else arrived();
}

void returnToWorld(Player& player) {
    const PlayerData& data = player.data;
    hide(player);
    if (player.currentPlay() && player.currentPlay()->isOver()) goHome(player);
    if (player.body->place) {
        player.data.mapId = player.body->place->row.id;
        moveTo(player, player.body->at);
    } else if (isCommonMap(data.mapId)) {
        put(player, commonSpot(player.game, int(data.mapId), Vec2{float(data.x), float(data.y)}));
    } else {  // the server ended while the player was in a play
        restorePkMode(player);
        goHome(player);
        put(player, homeOf(player));
    }
}

static void onCSMapEnter(Player& player, const CS_MAP_ENTER&) {
    Body& body = *player.body;
    hide(player);
    body.place->showTo(player);
    if (player.data.camp != 0) player.set(UPDATE_ATTRIB_CAMP, player.data.camp);
    if (!body.titles.empty()) player.send(SC_MAP_UPDATEATTR_TITLE{player.id, body.titles});
    if (player.isDead()) player.send(player.get<LastDeath>().told);
    arrive(player);
    for (Actor* actor : body.place->actors()) {
        if (actor == &player) continue;
        if (!actor->body->way.empty()) showWay(*actor);
        // in a play's own place, the actors wait until a client has come
        if (body.place->owner) waitUntilDrawn(*actor);
    }
    did(player, {Did::enterMap, int(player.data.mapId)});
}

// ---- exits and flights

struct WaysIntoPlays {
    std::map<int, void (*)(Player&, const SceneExit&)> byMapType;
};

void onExitInto(Game& game, int mapType, void (*enter)(Player&, const SceneExit&)) {
    game.unsaved<WaysIntoPlays>().byMapType[mapType] = enter;
}

static void onCSMapLeave(Player& player, const CS_MAP_LEAVE& request) {
    const SceneExit* exit = findIn(player.body->place->row.exits, request.exitId, &SceneExit::id);
    if (!exit || !player.body->isShown || player.isDead()) return;
    if (Play* play = player.currentPlay()) return play->onExit(player, *exit);
    const SceneRow& there = conf::scene().at(exit->sid);
    if (auto* enter = findIn(player.game.unsaved<WaysIntoPlays>().byMapType, there.maptype))
        return enter(player, *exit);
    if (!isCommon(there)) return player.sayError(textNoWayThere);
    if (player.data.level < there.lowlevel) return player.sayError(textLevelTooLow, {std::to_string(there.lowlevel)});
    Place* place = commonSpot(player.game, there.id, Vec2{}).place;
    travel(player, {place, place->onGrid({exit->tx, exit->ty})});
}

struct FlightsGiven {
    int day = 0;
    RECORD(day)
};

static void giveFlights(Player& player) {
    int today = player.game.today();
    if (player.get<FlightsGiven>().day == today) return;
    player.get<FlightsGiven>().day = today;
    player.set(UPDATE_FLY_LEFT_COUNT, conf::systemParam(paramFreeFlights));
}

// takeItem() is only for SPENDS requests. CS_MAP_FLYMAP is none, as automatic quests send it, too.
static bool takeBoots(Player& player) {
    auto* boots = findIn(unitsOf(player, BagType::BAG), ItemTId::Boot, &BagUnit::itemTId);
    if (!boots) return false;
    return takeUnit(player, boots->itemId);
}

static bool payFlight(Player& player) {
    const VipRow* vip = conf::vip_data().find(player.data.vip);
    if (vip && vip->is_free_fly) return true;
    if (player.data.flyLeftCount <= 0) return takeBoots(player);
    player.add(UPDATE_FLY_LEFT_COUNT, -1);
    return true;
}

static bool isReachableOnFoot(int mapId) {
    auto leadsThere = [mapId](const SceneRow& from) {
        return isCommon(from) && contains(from.exits, mapId, &SceneExit::sid);
    };
    return std::ranges::any_of(conf::scene().rows(), leadsThere);
}

static void onCSMapFlymap(Player& player, const CS_MAP_FLYMAP& request) {
    // A refused flight has no destination.
    auto answer = [&](int result) {
        MapPoint to = result == 0 ? MapPoint{request.x, request.y} : MapPoint{};
        player.send(SC_MAP_FLYMAP{.result = result, .x = to.posX, .y = to.posY, .mapId = request.mapId});
    };
    if (player.data.convoyLevel != 0) return answer(texts::notWhileEscorting);
    const SceneRow* there = conf::scene().find(request.mapId);
    const auto& ways = player.game.unsaved<WaysIntoPlays>().byMapType;
    if (there && ways.contains(there->maptype) && !player.currentPlay() && !player.isDead()) {
        ways.at(there->maptype)(player, SceneExit{.sid = request.mapId});
        return answer(player.currentPlay() ? 0 : textNoWayThere);
    }
    if (!isCommonMap(request.mapId) || player.currentPlay() || player.isDead()) return answer(textNoWayThere);
    if (player.data.level < conf::scene().at(request.mapId).lowlevel) return answer(textNoWayThere);
    bool isFree = !isReachableOnFoot(request.mapId);  // there is no other way to such a map
    if (!isFree && !payFlight(player)) return answer(textNoFlightLeft);
    answer(0);
    Place* place = commonSpot(player.game, request.mapId, Vec2{}).place;
    Vec2 wanted{float(request.x), float(request.y)};
    travel(player, {place, place->canStandAt(wanted) ? wanted : place->pointNamed("entry")});
    player.body->flightPaidUntil = std::numeric_limits<double>::max();  // until arrive()
}

// A flight within a map is a chain of leaps, and is paid once. It is free if it continues a flight from another map, or
// one that was interrupted in the air, such as by a lost connection.
static void payLeap(Player& player, BattleDefine::FlyState state) {
    double now = player.game.timers.now();
    double& paidUntil = player.body->flightPaidUntil;
    if (now > paidUntil) payFlight(player);
    bool isInTheAir = state == BattleDefine::ROLE_FLY_STATE_FLY;
    paidUntil = isInTheAir ? std::numeric_limits<double>::max() : now + maxSecondsBetweenLeaps;
}

// ---- moving: the client's positions are trusted, but ignored if they were sent before it knew of a new map

static void onCSMapPlayerMove(Player& player, const CS_MAP_PLAYERMOVE& move) {
    Body& body = *player.body;
    if (!body.isShown || player.isDead() || move.path.empty()) return;
    body.place->tellAll(
        SC_MAP_PLAYERMOVE{
            .playerId = player.id, .moveType = move.moveType, .flyState = move.flyState, .path = move.path},
        &player);
    body.way.clear();
    for (MapPoint point : move.path) body.way.push_back(body.place->clampToMap(point.point()));
    if ((body.way.back() - body.at).length() > maxMoveWhileGathering) stopGathering(player);

    if (move.moveType == BattleDefine::ROLE_MOVE_TYPE_FLY) payLeap(player, move.flyState);
    else limitPaidFlight(player);
    if (move.moveType == BattleDefine::ROLE_MOVE_TYPE_NORMAL) return;
    if (move.moveType != BattleDefine::ROLE_MOVE_TYPE_FAST) body.jumpsUntil = player.game.timers.now() + jumpSeconds;
    // A long flight may touch down anywhere, even over a pond. So the player's position stays the last one where he can
    // stand.
    if (body.place->canStandAt(body.way.back())) moveTo(player, body.way.back());
    body.way.clear();
}

static void onCSMapPlayerMoveStep(Player& player, const CS_MAP_PLAYERMOVESTEP& step) {
    Body& body = *player.body;
    if (!body.isShown || player.isDead()) return;
    Vec2 at = body.place->clampToMap({float(step.x), float(step.y)});
    // Steps of a jump over blocked ground are ignored: a lost connection mustn't leave the player on a roof.
    if (step.moveType != BattleDefine::ROLE_MOVE_TYPE_NORMAL && !body.place->canStandAt(at)) return;
    moveTo(player, at);
    auto isReached = [&](Vec2 point) { return (point - body.at).length() < BattleDefine::GRID_LENGTH; };
    if (auto reached = std::ranges::find_if(body.way, isReached); reached != body.way.end()) {
        body.way.erase(body.way.begin(), reached + 1);
    }
}

static void onCSAdvancedState(Player& player, const CS_ADVANCED_STATE& request) {
    bool isKnown =
        request.state >= BattleDefine::ROLE_RIDE_STATE_UP && request.state <= BattleDefine::ROLE_RIDE_STATE_STAND;
    if (!isKnown || (request.state != BattleDefine::ROLE_RIDE_STATE_DOWN && player.data.rideFigure == 0)) return;
    player.data.isRide = request.state;
    player.body->place->tellAll(SC_MAP_UPDATEATTR{player.actorId(), {{UPDATE_IS_RIDE, request.state}}});
}

static const Feature travelling("travel", [](Game& game) {
    game.on(onCSMapEnter);
    game.on(onCSMapLeave);
    game.on(onCSMapFlymap);
    game.on(onCSMapPlayerMove);
    game.on(onCSMapPlayerMoveStep);
    game.on(onCSAdvancedState);
    game.onEnter(giveFlights);
    game.onNewDay(giveFlights);
    game.onLeave(hide);
});

}

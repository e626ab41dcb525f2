/*
 * Keeps the players and monsters of one map, answers where one can stand and walk, and tells
 * clients what comes into view. A monster enters through add, is announced by showNewMonsters, and
 * after Monster::remove stays in monsters_ as gone until updateMonsters replaces or erases it.
 * Lookups therefore filter by the body's flags isShown and isGone.
 */
#include "server/Place.h"

#include "core/game/MapUtil.h"
#include "server/World.h"

#include <numbers>

namespace server {

constexpr double usualRespawn = 5, bossRespawn = 20;  // seconds

bool isCommon(const SceneRow& row) {
    return row.maptype == BattleDefine::MAP_TYPE_SAFE || row.maptype == BattleDefine::MAP_TYPE_NORMAL;
}

Place::Place(Game& game, const SceneRow& row, Play* owner) : game(game), row(row), owner(owner) {}

std::vector<Player*> Place::watchers() const {
    std::vector<Player*> found;
    for (Player* player : players) {
        if (player->session && player->body->isShown) found.push_back(player);
    }
    return found;
}

// Includes monsters not shown yet, unlike actors() and find(); showNewMonsters depends on that.
// The pointers hold only until updateMonsters erases gone monsters.
std::vector<Monster*> Place::monsters() const {
    std::vector<Monster*> found;
    for (auto& monster : monsters_) {
        if (!monster->body->isGone) found.push_back(monster.get());
    }
    return found;
}

std::vector<Actor*> Place::actors() const {
    std::vector<Actor*> found;
    for (Player* player : players) {
        if (player->body->isShown) found.push_back(player);
    }
    for (auto& monster : monsters_) {
        if (monster->body->isShown && !monster->body->isGone) found.push_back(monster.get());
    }
    return found;
}

Actor* Place::find(ActorId id) const {
    if (id == ActorId::None) return nullptr;
    for (Player* player : players) {
        // Ends the search even if the player isn't shown: a hidden actor counts as not found.
        if (player->actorId() == id) return player->body->isShown ? player : nullptr;
    }
    for (auto& monster : monsters_) {
        if (monster->actorId() == id) return monster->body->isShown && !monster->body->isGone ? monster.get() : nullptr;
    }
    return nullptr;
}

// ---- the ground

MapGround& Place::ground() const { return mapGround(row.resid); }

// Converts a point of the map picture to the coordinates used on the grid. With a gridOffsetY of
// 40, (300, 500) becomes (300, 460).
Vec2 Place::onGrid(Vec2 inPicture) const { return {inPicture.x, inPicture.y - float(ground().gridOffsetY())}; }

// A place of kind "spot" is matched by its name, others by their kind, and the first match wins. A
// map without "relive" uses its "entry"; any other unknown name ends in fail.
Vec2 Place::pointNamed(std::string_view name) const {
    for (const MapPlace& place : ground().map().places) {
        if (place.kind == "spot" ? place.name == name : place.kind == name) return onGrid(place.at);
    }
    if (name == "relive") return pointNamed("entry");
    fail("map " + std::to_string(row.id) + " has no spot " + std::string(name));
}

Vec2 Place::relivePoint(const Player& player) const {
    if (row.relivepoint.empty()) return pointNamed("entry");
    // The last point is for UNION_EVIL, the first for everybody else. A row with a single point
    // serves both.
    const ScenePoint& point =
        player.data.unionId == BattleDefine::UNION_EVIL ? row.relivepoint.back() : row.relivepoint.front();
    return onGrid({point.posx, point.posy});
}

Vec2 Place::clampToMap(Vec2 point) const {
    const MapRecord& map = ground().map();
    return {std::clamp(point.x, 0.f, float(map.width)), std::clamp(point.y, 0.f, float(map.height))};
}

bool Place::canStandAt(Vec2 point) const { return ground().isPixelAttainable(point); }

bool Place::isSafe(Vec2 point) const {
    return row.is_safe || row.maptype == BattleDefine::MAP_TYPE_SAFE || isOnSafeGround(point);
}

bool Place::isOnSafeGround(Vec2 point) const {
    return ground().getGridMaskData(ground().getGridByPixel(point)) & groundSafe;
}

Vec2 Place::freePointNear(Vec2 point, float radius) {
    float angle = float(game.dice.fraction() * 2 * std::numbers::pi);
    // The square root spreads the points evenly over the area instead of crowding them at the
    // centre, and the 0.1 keeps them off it. With radius 100, the fractions 0, 0.5 and 1 give
    // distances of about 32, 74 and 100, before the slant shortens the vertical part.
    float far = radius * float(std::sqrt(0.1 + 0.9 * game.dice.fraction()));
    Vec2 wanted = point + Vec2{std::cos(angle), 0.7f * std::sin(angle)} * far;  // the ground is seen at a slant
    // Takes the point that the straight walk from `point` arrives at, which need not be `wanted`
    // if the way there is blocked.
    return ground().paths().pathFindDirection(point, wanted, 0, BattleDefine::ROLE_CHECK_STEP_LENGTH / 2).point;
}

// Returns the points to walk to in turn, without `from`'s own position when the way is straight.
// An empty result means that there is no path.
std::deque<Vec2> Place::wayBetween(Vec2 from, Vec2 to) {
    MapGround& map = ground();
    auto isStraight = [&](Vec2 a, Vec2 b) {
        return map.paths().pathFindDirection(a, b, 0, BattleDefine::ROLE_CHECK_STEP_LENGTH / 2).reached;
    };
    if (isStraight(from, to)) return {to};
    auto cells = map.paths().pathFind(map.getGridByPixel(from), map.getGridByPixel(to), 1);
    if (!cells) return {};
    std::deque<Vec2> way;  // only the corners of the path
    Vec2 last = from;
    for (GridCell cell : *cells) {
        Vec2 next = map.getPixelByGrid(cell);
        // Once the next cell can't be reached straight from the latest corner, the cell before it
        // becomes a corner. If `from` sees cells 1 to 4 but not 5, cell 4 is added, and the
        // following cells are tested from there.
        if (!isStraight(way.empty() ? from : way.back(), next)) way.push_back(last);
        last = next;
    }
    // The way ends at the pixel of the last cell, which may differ slightly from `to`.
    way.push_back(last);
    return way;
}

// ---- monsters come and go

Monster& Place::add(const MonsterRow& monsterRow, Vec2 at) {
    Monster& monster = *monsters_.emplace_back(std::make_unique<Monster>(game, monsterRow, world(game).newMonsterId()));
    monster.body->place = this;
    // The successor appears at this post, wherever the monster has wandered by then.
    monster.body->post = at;
    monster.data.mapId = row.id;
    moveTo(monster, at);
    return monster;
}

// Several maps may share a *.map file. Its monsters live only on the map whose row has a `monsterpoint`.
void Place::addWildMonsters() {
    // The flag is set on the first call even if the row has no `monsterpoint`, so repeated calls
    // from showTo add nothing twice. A map with an owner gets no wild monsters.
    if (owner || std::exchange(hasWildMonsters_, true) || row.monsterpoint.empty()) return;
    for (const MapPlace& place : ground().map().places) {
        if (place.kind != "monster" && place.kind != "gather") continue;
        // For these two kinds, the place's name is the id of the monster's row, written as a
        // number.
        Monster& monster = add(conf::monster().at(std::stoi(place.name)), onGrid(place.at));
        double usual = isBoss(monster) ? bossRespawn : usualRespawn;
        monster.respawn = monster.row.respawn > 0 ? monster.row.respawn : usual;
    }
}

void Place::updateMonsters() {
    // Goes by index because add() appends to monsters_, which may move its storage. The reference
    // `gone` stays valid, as it refers to the Monster and not to the vector's element.
    for (std::size_t i = 0; i < monsters_.size(); ++i) {
        Monster& gone = *monsters_[i];
        Body& body = *gone.body;
        // Once the play is over, a pending respawn is cancelled.
        if (gone.play && gone.play->isOver()) body.respawnsAt = 0;
        if (body.respawnsAt == 0 || body.respawnsAt > game.timers.now()) continue;
        // 0 means that no respawn is pending, which lets the erase below delete the old monster.
        body.respawnsAt = 0;
        Monster& next = add(gone.row, body.post);
        next.play = gone.play;
        next.respawn = gone.respawn;
        // add() has built the monster at its row's level, so a level changed since then must be
        // carried over.
        next.setLevel(int(gone.data.level));
        next.data.camp = gone.data.camp;
        next.body->group = body.group;
        for (Actor* other : actors()) next.body->bystanders[other->actorId()] = other->body->at;
    }
    // Gone monsters with a pending respawn are kept, because their successor takes its post,
    // level, camp and group from them.
    std::erase_if(monsters_, [](auto& monster) { return monster->body->isGone && monster->body->respawnsAt == 0; });
}

// ---- data for clients

static SeenActor seenActor(Actor& actor) {
    SeenActor seen = convertPlayerInfoToSceneData(actor.data).actor;
    seen.titleList = actor.body->titles;
    seen.buffList = buffsOf(actor);
    return seen;
}

SeenPlayer seenPlayer(Player& player) {
    SeenPlayer seen = convertPlayerInfoToSceneData(player.data);
    seen.actor = seenActor(player);
    seen.figrueId = int(player.body->otherAttributes[UPDATE_FIGURE]);
    seen.tripleChop = int(player.body->otherAttributes[UPDATE_BF_TRI_TOP_3]);
    return seen;
}

static SeenMonster seenMonster(Monster& monster) {
    using namespace BattleDefine;
    const PlayerData& data = monster.data;
    // The direction follows from the id, so all clients see the same one: id 9 looks left, 10 and
    // 11 look right.
    SeenMonster seen{.monId = monster.actorId(),
                     .monTid = monster.tid,
                     .name = data.playerName,
                     .type = MonsterType(monster.row.type),
                     .actor = seenActor(monster),
                     .dir = std::int64_t(data.playerId) % 3 == 0 ? DIRECTION_LEFT_DOWN : DIRECTION_RIGHT_DOWN,
                     .creatTime = data.createTime * 1000,
                     .guildId = data.guildId,
                     .guildName = data.guildName};
    if (seen.type != MONSTER_TYPE_ROBOT) return seen;
    for (AttrKey key :
         {UPDATE_DRESS, UPDATE_WING_FIGURE, UPDATE_ARMS_FIGURE, UPDATE_FIGHT, UPDATE_SEX, UPDATE_AVATER}) {
        seen.humanFigure.push_back({key, attribute(data, key)});
    }
    return seen;
}

// Auto-fight goes to these spots when it sees no monster, or stands on safe ground. Those of wild monsters are in the
// map's row already.
void Place::showAutoFightSpots() {
    // One spot for each group: insert keeps the first suitable monster and ignores the rest of its
    // group.
    std::map<int, SeenMonsterPoint> points;
    for (Monster* monster : monsters()) {
        const Body& body = *monster->body;
        MapPoint at = MapPoint::of(body.post);
        if (body.group != 0 && !isGatherable(*monster) && !isOnSafeGround(body.post))
            points.insert({body.group, {body.group, monster->tid, at.posX, at.posY}});
    }
    // Sends only the changes. If the groups were 1 and 2 and are now 2 and 3, clients are told to
    // remove 1 and add 3; nothing is sent for 2, even if its point differs.
    for (auto [group, point] : autoFightSpots_) {
        if (!points.contains(group)) tellAll(SC_MAP_RM_MONSTERPOINT{group});
    }
    for (auto [group, point] : points) {
        if (!autoFightSpots_.contains(group)) tellAll(SC_MAP_ADD_MONSTERPOINT{{point}});
    }
    autoFightSpots_ = std::move(points);
}

void Place::showNewMonsters() {
    SC_MAP_SEEMONSTERLIST come;
    for (Monster* monster : monsters()) {
        if (!monster->body->isShown) {
            // Set before seenMonster is sent, and it keeps the next call from announcing the
            // monster again.
            monster->body->isShown = true;
            come.list.push_back(seenMonster(*monster));
        }
    }
    if (!come.list.empty()) tellAll(come);
    showAutoFightSpots();
}

void Place::showTo(Player& player) {
    addWildMonsters();
    // Must run before actors() is read below, which leaves out monsters not marked as shown, such
    // as the wild ones just added.
    showNewMonsters();
    SC_MAP_SEEPLAYERLIST others;
    SC_MAP_SEEMONSTERLIST creatures;
    for (Actor* actor : actors()) {
        if (actor->monster()) creatures.list.push_back(seenMonster(*actor->monster()));
        else if (actor != &player) others.list.push_back(seenPlayer(*actor->player()));
    }
    player.send(others);
    player.send(creatures);
    // tellAll reports only changes, so a player who arrives later needs the whole current set.
    for (auto [group, point] : autoFightSpots_) player.send(SC_MAP_ADD_MONSTERPOINT{{point}});
}

}

// The server's packets about walks, revivals and speech.

#include "config/LanguageRow.h"
#include "core/utils/Math.h"
#include "qkgame/control/ScenePacketRouter.h"
#include "qkgame/earlier/mainPlayer/Flights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/earlier/others/SceneManager.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/util/FindPathUtil.h"

namespace earlier::SceneManager {

static constexpr float quiteNear = BattleDefine::GRID_LENGTH;

static Role* roleOf(ActorId id) { return battleScene() ? battleScene()->getRoleByRoleId(id) : nullptr; }

// An actor that isn't shown yet will appear at the end of its way.
static void roleMovePath(ActorId id, BattleDefine::RoleMoveType type, std::span<const MapPoint> path) {
    using namespace BattleDefine;
    if (path.empty()) return;
    Vec2 end = path.back().point();
    Role* role = roleOf(id);
    if (!role) {
        ActorVo* record = sceneModel().getActor(id);
        if (record && !record->isMainPlayer()) record->setPosition(end);
        return;
    }
    bool obeys = !role->isDiedState() && role->getState() != ROLE_STATE_DIZZY;
    bool isOnHisWayThere = !role->getTargetPoint().reached && role->getTargetPoint().at == end;
    if (!obeys || isOnHisWayThere) return;
    bool isUnseen =
        role->isMonsterType() && !battleScene()->isInScreen(role->getPosition()) && !battleScene()->isInScreen(end);
    if (isUnseen) {
        role->getVo().setPosition(end);
        role->putAt(end);
        return role->resetToStand();
    }
    if (type == ROLE_MOVE_TYPE_FLY) type = ROLE_MOVE_TYPE_JUMP;
    bool isLeap = type == ROLE_MOVE_TYPE_JUMP || type == ROLE_MOVE_TYPE_DOUBLE_JUMP;
    if (!isLeap && path.size() == 1 && Math::distance(role->getPosition(), end) <= quiteNear)
        return role->resetToStand();
    std::vector<MovePoint> way;
    if (role->getIsFlyMap() && role->getState() == ROLE_STATE_JUMP) {  // the role continues from its landing point
        way = role->getMovePointList();
        way.push_back({.at = end, .type = type});
        return role->setMovePointList(way);
    }
    for (const MapPoint& point : path) way.push_back({.at = point.point(), .type = type});
    role->walk(way);
}

static void handlePlayerMove(const SC_MAP_PLAYERMOVE& move) {
    ActorId id = actorId(move.playerId);
    if (PlayerVo* player = sceneModel().getPlayer(id)) player->setFlyState(move.flyState);
    roleMovePath(id, move.moveType, move.path);
}

static void handleMonsterMove(const SC_MAP_MONSTERMOVE& packet) {
    roleMovePath(packet.move.monId, packet.move.moveType, packet.move.path);
}

static void handleMonsterMoveList(const SC_MAP_MONSTERMOVELIST& packet) {
    for (const MonsterMove& move : packet.list) roleMovePath(move.monId, move.moveType, move.path);
}

static void handleFlyTarget(const SC_MAP_FLYTARGET& flight) {
    ActorId id = actorId(flight.playerId);
    Vec2 to{float(flight.x), float(flight.y)};
    Role* role = roleOf(id);
    if (!role) return;
    if (role->isMainPlayerType()) {
        Flights::flyAcross(to);
        return;
    }
    std::vector<MovePoint> way;
    for (Vec2 leap : findPathUtil().getFlyPath(role->getPosition(), to))
        way.push_back({.at = leap, .type = BattleDefine::ROLE_MOVE_TYPE_JUMP});
    role->resetToStand();
    if (PlayerVo* player = sceneModel().getPlayer(id)) player->setFlyState(BattleDefine::ROLE_FLY_STATE_FLY);
    role->walk(way);
}

static void handlePlayerRelive(const SC_MAP_PLAYER_RELIVE& relive) {
    ActorId id = actorId(relive.playerId);
    Vec2 at{float(relive.x), float(relive.y)};
    Role* role = roleOf(id);
    if (auto* he = dynamic_cast<Player*>(role)) return he->playerRelive(sceneModel().getStandingPlace(at), relive.hp);
    PlayerVo* record = sceneModel().getPlayer(id);
    if (!record) return;
    record->setPosition(at);
    record->setHp(relive.hp);
    if (!role) return;
    role->setState(BattleDefine::ROLE_STATE_WAIT);
    role->putAt(at);
    role->resetToStand();
}

static void handleMonsterSay(const SC_MAP_MONSTERSAY& speech) {
    if (!conf::language().find(speech.textId))
        return warnOnce("no text " + std::to_string(speech.textId) + " for a monster");
    Role* monster = roleOf(speech.monId);
    if (monster && monster->isMonsterType()) monster->say(speech.textId);
}

void routeMoves() {
    ScenePacketRouter& router = scenePacketRouter();
    router.route(handlePlayerMove);
    router.route(handleMonsterMove);
    router.route(handleMonsterMoveList);
    router.route(handleFlyTarget);
    router.route(handlePlayerRelive);
    router.route(handleMonsterSay);
}

}

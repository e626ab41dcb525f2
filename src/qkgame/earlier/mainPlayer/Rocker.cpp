// The joystick: the player runs where it points, and slides along obstacles.

#include "core/Client.h"
#include "core/utils/Math.h"
#include "qkgame/Pursuits.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/mainPlayer/PlayerManager.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/util/FindPathUtil.h"

#include <numbers>

using namespace BattleDefine;

namespace earlier::PlayerManager {

// While this holds, the joystick neither moves nor stops him.
static bool isInFlight(const Player& player) { return player.getIsChangeMapIng() || player.getIsFlyMap(); }

using Ways = std::vector<Direction>;  // up, down, left or right; the first free one is taken

// `slope`: degrees from the vertical, positive towards the upper right or lower left.
static Ways slideDirections(Direction facing, float slope) {
    // Facing up with the aim 20 to the left and 100 up, the slope is about -11 and he slides left.
    // Within 10 degrees he tries straight on.
    auto upright = [slope](Direction left, Direction on, Direction right) -> Ways {
        return {slope <= -10 ? left : slope >= 10 ? right : on};
    };
    // Facing right with the aim 100 to the right and 50 up, the slope is about 63 and he slides
    // up. Beyond 80 the aim is nearly level, so he tries straight on.
    auto level = [slope](Direction atPositiveSlope, Direction on, Direction atNegativeSlope) -> Ways {
        return {slope >= 45 && slope <= 80 ? atPositiveSlope : slope <= -45 && slope >= -80 ? atNegativeSlope : on};
    };
    auto slanting = [slope](Direction steep, Direction flat) -> Ways {
        // The nearer axis comes first: at 30 degrees towards the upper right, up is tried before
        // right. Between 40 and 50 neither is clearly nearer, and the empty list means no slide.
        if (std::abs(slope) <= 40) return {steep, flat};
        if (std::abs(slope) >= 50) return {flat, steep};
        return {};
    };
    switch (facing) {
    case DIRECTION_UP: return upright(DIRECTION_LEFT, DIRECTION_UP, DIRECTION_RIGHT);
    case DIRECTION_DOWN: return upright(DIRECTION_RIGHT, DIRECTION_DOWN, DIRECTION_LEFT);
    case DIRECTION_RIGHT: return level(DIRECTION_UP, DIRECTION_RIGHT, DIRECTION_DOWN);
    case DIRECTION_LEFT: return level(DIRECTION_DOWN, DIRECTION_LEFT, DIRECTION_UP);
    case DIRECTION_RIGHT_UP: return slanting(DIRECTION_UP, DIRECTION_RIGHT);
    case DIRECTION_RIGHT_DOWN: return slanting(DIRECTION_DOWN, DIRECTION_RIGHT);
    case DIRECTION_LEFT_DOWN: return slanting(DIRECTION_DOWN, DIRECTION_LEFT);
    case DIRECTION_LEFT_UP: return slanting(DIRECTION_UP, DIRECTION_LEFT);
    default: return {};
    }
}

// Expects one of the four straight directions, as slideDirections() gives them; y grows upwards.
static Vec2 stepOf(Direction direction) {
    switch (direction) {
    case DIRECTION_UP: return {0, 1};
    case DIRECTION_DOWN: return {0, -1};
    case DIRECTION_LEFT: return {-1, 0};
    default: return {1, 0};
    }
}

static std::optional<Vec2> slidePoint(const Player& player, Vec2 aim) {
    constexpr float aside = 15, ahead = 80, shortlyAhead = 30;
    Vec2 at = player.getPosition(), way = aim - at;
    // A level aim would make the slope divide by zero, so it gives no slide.
    if (way.y == 0) return {};
    float slope = std::atan(way.x / way.y) * 180 / std::numbers::pi_v<float>;
    for (Direction direction : slideDirections(Math::getDirectionByPoint(at, aim), slope)) {
        Vec2 step = stepOf(direction), to = at + step * aside;
        // To the side he moves by 15. In the direction he faces he goes 80, or 30 if something on
        // that line is in the way.
        if (direction == player.getDirection()) {
            to = at + step * ahead;
            if (findPathUtil().findNotValidPoint(at, to)) to = at + step * shortlyAhead;
        }
        if (battleScene()->getMap().isPixelAttainable(to)) return to;
    }
    return {};
}

// For a player who walks against an obstacle.
static void walkInPlace(Player& player) {
    // Ends the present walk first. MOVE is then set without a new way, so he runs on the spot.
    if (player.getState() != ROLE_STATE_WAIT) player.resetToStand();
    player.setState(ROLE_STATE_MOVE);
    player.setDirty();
}

static std::optional<Vec2> destinationOf(const Player& player, Vec2 aim) {
    Vec2 at = player.getPosition();
    bool isFree = battleScene()->getMap().isPixelAttainable(aim) && !findPathUtil().findNotValidPoint(at, aim);
    if (isFree) return aim;
    // He goes as far along the blocked line as it is free. Once he is at the obstacle, that point
    // is his own place and he slides instead.
    std::optional<Vec2> last = findPathUtil().findLastValidPoint(at, aim);
    return last && *last != at ? last : slidePoint(player, aim);
}

void playerRockerMove(Vec2 aim) {
    Player* player = mainPlayer();
    if (!player || isInFlight(*player)) return;
    if (!player->getIsCanMove()) return player->setRockerCacheDirection(aim);
    // A waiting attack goes before the walk. It is used up here, so a later call can move him
    // again.
    if (hasAttackOrder()) return onPlayerStand();
    // Pursuit, route and auto-path are ended once, at the first call of a push; later calls find
    // the flag set.
    if (!std::exchange(player->isRockerMove, true)) {
        pursuits().onManualControl();
        clearSpanMapMove();
        player->stopAutoFindPath();
        eventBus().dispatch(Event::CloseTreasureGuide{});
    }
    player->setTargetObj(nullptr);
    // Otherwise the callback of an earlier walk could still run when this one ends.
    player->setMoveOverHandleData({});
    Size map = battleScene()->getMap().getMapSize();
    aim = {std::clamp(aim.x, 0.0f, map.width), std::clamp(aim.y, 0.0f, map.height)};
    // He turns before the distance is checked, so an aim too near to walk to still changes where
    // he looks.
    player->turnTo(aim);
    if (Math::distance(player->getPosition(), aim) < ROLE_CHECK_STEP_LENGTH) return;

    std::optional<Vec2> to = destinationOf(*player, aim);
    if (!to) return walkInPlace(*player);
    std::vector<MovePoint> way{{.at = *to}};
    player->synchronizePlayerMove(way);
    player->walk(way);
}

void playerRockerStand() {
    Player* player = mainPlayer();
    if (!player) return;
    // Cleared before the check for a flight, so that a stick released in the air doesn't count as
    // held afterwards.
    player->isRockerMove = false;
    if (isInFlight(*player)) return;
    // Sent before the stop, while state and move type are still those of the walk.
    player->synchronizePlayerPosition();
    player->stopAutoFindPath();  // he may still walk by himself, if the stick was only touched
    // In other states, such as a jump or an attack, just the points still to come are dropped.
    if (player->getState() == ROLE_STATE_MOVE) player->resetToStand();
    else player->resetMovePointList();
    player->setMoveOverHandleData({});
    // The server may still expect him at the end of the last reported way. If that was 300 away
    // and he stopped after 100, then 200 remain; if this is at least ROLE_CHECK_STEP_LENGTH, his
    // own place is reported as the new end.
    std::optional<Vec2> sent = player->getLastSynchronizePoint();
    if (sent && Math::distance(*sent, player->getPosition()) >= ROLE_CHECK_STEP_LENGTH)
        player->synchronizePlayerMove(std::array{MovePoint{.at = player->getPosition()}});
}

}

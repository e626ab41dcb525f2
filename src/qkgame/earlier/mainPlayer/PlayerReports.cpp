/*
 * Tells the server where the player is and where he is going. Position reports leave out repeats
 * of the same map point and move type. Way reports are sent each time, and their last point is
 * kept for the joystick to compare with the place where he stops.
 */
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/mainPlayer/Player.h"

namespace earlier {

void Player::synchronizePlayerPosition() {
    using namespace BattleDefine;
    synDistance_ = 0;
    // Rounded up: (12.2, 7) is sent as (13, 7).
    Vec2 at{std::ceil(getPosition().x), std::ceil(getPosition().y)};
    RoleMoveType type = getMoveType();
    FlyState flight = type == ROLE_MOVE_TYPE_FAST ? ROLE_FLY_STATE_FAST : ROLE_FLY_STATE_NORMAL;
    if (isFlyMap_) {
        type = ROLE_MOVE_TYPE_FLY;
        flight = getMovePointList().empty() ? ROLE_FLY_STATE_FLY_FALL : ROLE_FLY_STATE_FLY;
    }
    std::pair report{MapPoint::of(at), type};
    if (reportedPosition_ == report) return;
    reportedPosition_ = report;
    SceneMessageSender::sendPlayerMoveStep(at, type, flight);
    // The position alone wouldn't show where a jump ends.
    if (getState() == ROLE_STATE_JUMP) SceneMessageSender::sendPlayerMove(type, flight, getTargetPoint().at);
}

static bool isLeap(const MovePoint& point) {
    return point.type == BattleDefine::ROLE_MOVE_TYPE_JUMP || point.type == BattleDefine::ROLE_MOVE_TYPE_DOUBLE_JUMP;
}

// Reports the first point of the way; if the first two are both steps or both jumps, reports both.
void Player::synchronizePlayerMove(std::span<const MovePoint> way) {
    using namespace BattleDefine;
    if (way.empty()) return;
    auto isStep = [](const MovePoint& point) { return point.type == ROLE_MOVE_TYPE_NORMAL; };
    // A message carries a single type, so a step followed by a jump is reported as the step alone.
    bool both = way.size() > 1 && ((isStep(way[0]) && isStep(way[1])) || (isLeap(way[0]) && isLeap(way[1])));
    std::vector<Vec2> points{way[0].at};
    if (both) points.push_back(way[1].at);

    RoleMoveType type = way[0].type;
    FlyState flight = type == ROLE_MOVE_TYPE_FAST ? ROLE_FLY_STATE_FAST : ROLE_FLY_STATE_NORMAL;
    if (isFlyMap_) {
        type = ROLE_MOVE_TYPE_FLY;
        // The way still holds the point about to begin, so a single one already means the descent.
        flight = way.size() <= 1 ? ROLE_FLY_STATE_FLY_FALL : ROLE_FLY_STATE_FLY;
    }
    SceneMessageSender::sendPlayerMove(type, flight, points);
    reportedWayEnd_ = points.back();
}

}

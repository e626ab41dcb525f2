/*
 * Starts the walks, dashes and jumps of the main player on the current map, and keeps one order
 * for the time when he is free. playerMove() can run the callback at once, store the walk as the
 * waiting order, or find a way and pass it to begin(), which reports it to the server, stores the
 * arrival and sets him going. The order lies in BattleInfo, where a new one replaces it;
 * onPlayerStand() takes it out and runs it. The mount is considered after the walk has begun, as
 * its delayed check needs a moving player.
 */
#include "qkgame/earlier/mainPlayer/PlayerManager.h"

#include "core/Client.h"
#include "core/dialogs/Offline.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "modules/master/Master.h"
#include "qkgame/control/OnHookController.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/fights/Fights.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/AttackRules.h"
#include "qkgame/model/util/FindPathUtil.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/view/scene/MainPlayerEvents.h"

namespace earlier::PlayerManager {

static Call<void()>& waitingOrder() { return kept<BattleInfo>().waitingOrder; }

// ---- the waiting order

void clearCommand() { waitingOrder() = {}; }
bool hasOrder() { return bool(waitingOrder()); }
// clearCommand() leaves isWaitingToAttack as it was, so the flag counts only together with an
// order.
bool hasAttackOrder() { return hasOrder() && kept<BattleInfo>().isWaitingToAttack; }
// The slot is emptied before the order runs. An order may store a new one, such as a walk that
// finds him dizzy; if the slot were emptied afterwards, that one would be lost.
void onPlayerStand() { std::exchange(waitingOrder(), {})(); }

void setWaitingOrder(Call<void()> order, bool isAttack) {
    // In a jump the rest of the way is dropped together with its arrival, or he would walk on
    // after landing instead of following the order. A flight across the map keeps its way.
    if (mainPlayer()->getState() == BattleDefine::ROLE_STATE_JUMP && !mainPlayer()->getIsFlyMap()) {
        mainPlayer()->resetMovePointList();
        mainPlayer()->setMoveOverHandleData({});
    }
    waitingOrder() = std::move(order);
    kept<BattleInfo>().isWaitingToAttack = isAttack;
}

void walkWhenFree(Vec2 to, Walk walk) {
    setWaitingOrder([to, walk = std::move(walk)] {
        // The way is found when the order runs, so it starts from where he is then. With autoFind
        // the event goes out even if the way is empty.
        std::vector<Vec2> way = playerMove(to, walk);
        if (!walk.autoFind) return;
        if (!way.empty()) mainPlayer()->startAutoFindPath();
        eventBus().dispatch(Event::RoleFindPath{way});
    });
}

// ---- a walk

static void begin(const std::vector<MovePoint>& way, Vec2 arrival, Call<void()> callback) {
    mainPlayer()->synchronizePlayerMove(way);
    // Replaces the arrival of the walk before, and its callback with it. It is stored before
    // walk(), so that it is in place whenever the movement ends.
    mainPlayer()->setMoveOverHandleData(
        {.mapId = master().getCurMapId(), .at = arrival, .callback = std::move(callback)});
    mainPlayer()->walk(way);
}

static std::vector<MovePoint> wayTo(Vec2 to, float range) {
    Vec2 here = mainPlayer()->getPosition();
    std::vector<MovePoint> way;
    for (const PathPoint& point : findWay(here, to, range, !mainPlayer()->getIsChangingFigure()).points) {
        // If the start were kept, it would be reported to the server as the first point, and a way
        // that leads nowhere would not look empty.
        if (point.point == here) continue;
        way.push_back({.at = point.point,
                       .type = point.isJump ? BattleDefine::ROLE_MOVE_TYPE_JUMP : BattleDefine::ROLE_MOVE_TYPE_NORMAL});
    }
    return way;
}

static void endInADash(std::vector<MovePoint>& way) {
    using namespace BattleDefine;
    // Needs a way that isn't empty. A way that ends in a jump stays as it is.
    MovePoint last = way.back();
    if (last.type != ROLE_MOVE_TYPE_NORMAL) return;
    Vec2 stretch = last.at - (way.size() > 1 ? way[way.size() - 2].at : mainPlayer()->getPosition());
    way.pop_back();
    // With a dash length of 200 and a last stretch of 500, he walks 300 and dashes 200. A stretch
    // of 200 or less becomes a dash as a whole.
    if (stretch.length() > ROLE_FAST_MOVE_LENGTH)
        way.push_back({.at = last.at - stretch * (ROLE_FAST_MOVE_LENGTH / stretch.length())});
    way.push_back({.at = last.at, .type = ROLE_MOVE_TYPE_FAST});
}

std::vector<Vec2> playerMove(Vec2 to, Walk walk) {
    using namespace BattleDefine;
    Player& he = *mainPlayer();
    bool attacks = he.getState() == ROLE_STATE_SKILL, isDizzy = he.getState() == ROLE_STATE_DIZZY;
    bool leaps = he.getState() == ROLE_STATE_JUMP;
    // Dizziness queues the walk even without queueWhenBusy. The stored walk leaves that flag out,
    // so when it runs it isn't queued again because of an attack or a jump; it doesn't end in a
    // dash either.
    if (isDizzy || ((attacks || leaps) && walk.queueWhenBusy)) {
        walkWhenFree(to, {.range = walk.range, .callback = std::move(walk.callback), .autoFind = walk.autoFind});
        return {};
    }
    float distance = Math::distance(he.getPosition(), to);
    bool isBusy = attacks || leaps, isThere = distance <= 0.01f;
    if (he.isDiedState() || (isBusy && !isThere)) return {};
    // isThere is asked separately, because a range of 0 would miss a distance of 0.005. A walk
    // under way is ended first, which clears its arrival; then the new callback runs.
    if (isThere || distance <= walk.range) {
        if (he.isMoveState()) playerRockerStand();
        if (isThere) he.checkPlayerChangeScene();  // the player may stand in an exit that wasn't triggered
        walk.callback();
        return {};
    }

    he.updateDirection(to);
    std::vector<MovePoint> way = wayTo(to, walk.range);
    if (way.empty()) return {};
    if (walk.isCanFastMove) endInADash(way);
    auto leap = std::ranges::find(way, ROLE_MOVE_TYPE_JUMP, &MovePoint::type);
    // Without a jump, leap is the end and nothing is cut. If the first point is a jump, the way
    // becomes empty and he stays.
    if (he.getVo().getConvoyLevel() > 0) way.erase(leap, way.end());  // an escorted lady can't jump over chasms
    if (way.empty()) return {};

    // With a range the walk ends short of the point, so the last point of the way counts as the
    // arrival.
    Vec2 arrival = walk.range > 0 ? way.back().at : to;
    std::vector<Vec2> points;
    for (const MovePoint& point : way) points.push_back(point.at);
    begin(way, arrival, std::move(walk.callback));
    // Only the walk up to the first jump or dash counts for the mount: with steps to A and B and a
    // jump to C, it is B. If the way begins with a jump, his own place is passed and the distance
    // is 0.
    auto next = std::ranges::find_if(way, [](const MovePoint& point) { return point.type != ROLE_MOVE_TYPE_NORMAL; });
    checkRoleRide(next == way.begin() ? he.getPosition() : std::prev(next)->at);
    return points;
}

void playerFastMove(Vec2 to, Call<void()> callback) {
    Player& he = *mainPlayer();
    // At the goal the callback runs even if he is busy. A dash refused below drops it.
    if (he.getPosition() == to) return callback();
    bool isBusy = he.isDiedState() || he.getState() == BattleDefine::ROLE_STATE_SKILL ||
                  he.getState() == BattleDefine::ROLE_STATE_JUMP;
    if (isBusy || !he.isCanFastMove()) return;
    he.updateDirection(to);
    begin({{.at = to, .type = BattleDefine::ROLE_MOVE_TYPE_FAST}}, to, std::move(callback));
}

void checkRoleRide(Vec2 to) {
    constexpr float afterHeSetsOut = 0.2f;
    Player& he = *mainPlayer();
    const Map& map = battleScene()->getMap();
    Vec2 at = he.getPosition();
    bool isOnLand = !he.getIsSwimState() && !map.isSkyGrid(at) && !map.isHighSkyGrid(at) && !map.isSwimGrid(to);
    bool mayRide = he.getVo().getRide() > 0 && !he.getIsChangingFigure() && !MapTypeUtil::isInCityBattle() &&
                   !MapTypeUtil::isInMaze();
    if (!isOnLand || !mayRide || he.getIsRideUp() || Math::distance(at, to) < BattleDefine::ROLE_RIDE_DISTANCE) return;
    // Asked again after the delay: if the walk has ended by then, he stays on foot.
    he.delayCall([&he] {
        if (he.getIsRideUp() || !he.isMoveState()) return;
        SceneMessageSender::sendPlayerUpAndDownHorse(BattleDefine::ROLE_RIDE_STATE_UP);
        he.getVo().setIsRide(BattleDefine::ROLE_RIDE_STATE_UP);
    }, afterHeSetsOut);
}

// ---- jumps

void playerDoJump() {
    constexpr int textOnlyBySigns = 6351;
    if (!mainPlayer() || !mainPlayer()->isCanJump() || sayIfOffline()) return;
    Player& he = *mainPlayer();
    // Both are read before resetMovePointList() drops the way they describe.
    bool isWalking = he.isMoveState() && !he.getTargetPoint().reached;
    Vec2 goal = he.getTargetPoint().at;
    he.resetMovePointList();
    he.useRockerCacheDirection();
    Vec2 landing = isWalking ? he.getJumpPoint(goal) : he.getJumpTargetPoint();
    // A landing in an exit is mirrored through his place: at (100, 50) with a landing at (160,
    // 50), the new aim is (40, 50).
    if (OnHookController::wouldJumpIntoExit(landing)) landing = he.getJumpPoint(he.getPosition() * 2 - landing);
    if (!findPathUtil().mayJump(he.getPosition(), landing)) return refuse(textOnlyBySigns);
    const Role* target = he.getTarget();
    bool leavesTarget = target && AttackRules::noteJump(landing, target->getVo());
    // A repeated attack lasts until the target is dead: the hero would return to an enemy player at once.
    if (leavesTarget && target->getObjType() == BattleDefine::OBJ_TYPE_HERO) Fights::stopAutoAttTarget();
    constexpr bool fixedLength = true;
    he.leapTo(landing, fixedLength);
}

void mazeJump(Vec2 to) {
    if (mainPlayer()) mainPlayer()->mazeJump(to);
}

}

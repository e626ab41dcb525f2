/*
 * Shows a hero's change of direction as a quick run through the directions in between.
 * turnDirection_ holds the one being shown and overrides getDirection() only in shownDirection(),
 * and there only for standing and moving pictures. Entering a state other than waiting or moving
 * ends the turn.
 */
#include "core/utils/Math.h"
#include "platform/base/Change.h"
#include "qkgame/earlier/actors/Hero.h"

using namespace BattleDefine;

namespace earlier {

static constexpr float HERO_TURN_AROUND_TIME = 0.2f;

// The directions between `from` and `to` on the shorter way, and then `to`.
static std::vector<Direction> directionsOnTheWay(Direction from, Direction to) {
    constexpr int all = 8, opposite = all / 2;
    if (from == DIRECTION_NIL) return {to};
    int clockwise = (to - from + all) % all;
    bool prefersBack = from == DIRECTION_DOWN || from == DIRECTION_LEFT;
    // For exact opposites both ways are equally long; from down and left the hero turns backwards,
    // otherwise forwards.
    bool goesBack = clockwise > opposite || (clockwise == opposite && prefersBack);
    std::vector<Direction> way;
    // Directions run from 1 to 8 in a circle. From 1 to 7 is 6 steps forwards, more than 4, so it
    // goes back and yields 8, 7.
    for (int now = from; now != to;) way.push_back(Direction(now = (now - 1 + (goesBack ? all - 1 : 1)) % all + 1));
    return way;
}

void Hero::updateDirection(Vec2 towards) {
    // A new turn during another starts from the direction on show, so the picture doesn't jump.
    Direction from = turnDirection_ != DIRECTION_NIL ? turnDirection_ : getDirection();
    Direction to = towards == getPosition() ? DIRECTION_NIL : Math::getDirectionByPoint(getPosition(), towards);
    bool turns = to != DIRECTION_NIL && to != getDirection() && (isIdleState() || isMoveState());
    if (turns) doTurnAround(directionsOnTheWay(from, to));
    Role::updateDirection(towards);
}

void Hero::setState(RoleState state) {
    if (state != ROLE_STATE_WAIT && state != ROLE_STATE_MOVE) stopTurnAround();
    Role::setState(state);
}

void Hero::doTurnAround(std::vector<Direction> way) {
    stopTurnAround();
    // A neighbouring direction is a way of one entry and needs no steps between.
    if (way.size() < 2) return;
    turnDirection_ = way.front();
    auto count = float(way.size());
    auto turn = [this, way = std::move(way)](float passed) {
        // `passed` ends at the count itself, hence the limit. For 8, 7 each is shown for 0.1
        // seconds.
        if (changeTo(turnDirection_, way[std::min(std::size_t(passed), way.size() - 1)])) showDirection();
    };
    using namespace engine;
    auto end = [this] {
        turnDirection_ = DIRECTION_NIL;
        showDirection();  // it may have changed during the turn, such as at a change of map
    };
    turnAct_ = runAction(sequence(progress(HERO_TURN_AROUND_TIME, 0, count, turn), call(end)));
}

void Hero::stopTurnAround() {
    stopAction(turnAct_);
    turnDirection_ = DIRECTION_NIL;
}

Direction Hero::shownDirection(ModelAction action) const {
    constexpr ModelAction turning[] = {MODEL_RES_ACTION_STAND, MODEL_RES_ACTION_MOVE, MODEL_RES_ACTION_RIDE_STAND,
                                       MODEL_RES_ACTION_RIDE_MOVE};
    bool turns = turnDirection_ != DIRECTION_NIL && contains(turning, action);
    return turns ? turnDirection_ : getDirection();
}

}

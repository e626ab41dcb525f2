/*
 * Carries out the player's jumps and dashes, fits his mount to water and sky cells, and plays the
 * sounds and water effects of his moves. leapTo() has jumpTo() start a jump and then reports the
 * landing point; landed() ends the row of jumps. Jumps that the map or the server asks for also go
 * through leapTo(), but they set isConfigJump_, which makes isCanJump() refuse another one. Mount
 * changes for water, sky or a dash pass through changeRideState(), which tells the server and
 * renews the sound of steps.
 */
#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/earlier/mainPlayer/Player.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/util/MapTypeUtil.h"

using namespace BattleDefine;

namespace earlier {

std::optional<RoleMoveType> Player::jumpTo(Vec2 to, bool fixedLength, JumpTimes extra) {
    std::optional<RoleMoveType> type = Hero::jumpTo(to, fixedLength, extra);
    if (!type) return {};
    // The first jump of a row starts the pause that isCanJump() checks before it allows the
    // second.
    jumps_ = *type == ROLE_MOVE_TYPE_DOUBLE_JUMP ? 2 : 1;
    if (jumps_ == 1) doubleJumpFrom_ = timers().now() + ROLE_DOUBLE_JUMP_CD;
    synchronizePlayerPosition();
    if (jumps_ == 2 && !getIsSwimState() && figure().ride == ROLE_RIDE_STATE_DOWN && battleScene())
        battleScene()->playEffect(ROLE_JUMP2_EFFECT_ID, EffectLayer::front, getPosition() + Vec2{0, figure().height()});
    if (isFlyMap_) audioEngineManager().playEffect(Sound::QINGGONG_JUMP);
    return type;
}

bool Player::isCanJump() const {
    constexpr int textNotWhileEscorting = 12975;
    // Death and dizziness refuse silently; the escort is the one refusal here that shows a text.
    if (isDiedState() || getState() == ROLE_STATE_DIZZY) return false;
    if (getVo().getConvoyLevel() > 0) {
        ::refuse(textNotWhileEscorting);
        return false;
    }
    // On the ground he may jump at once. In the air the pause must be over: with a first jump at
    // time 10 and a pause of 0.5, a second one is possible from 10.5. With jumps_ at 2 there is no
    // further one until he lands.
    bool mayJumpOn = !isJumping() || (jumps_ == 1 && timers().now() >= doubleJumpFrom_);
    return mayJumpOn && !getIsChangingFigure() && !isConfigJump_;
}

void Player::leapTo(Vec2 to, bool fixedLength) {
    std::optional<RoleMoveType> type = jumpTo(to, fixedLength);
    // A refused jump has no type and reports nothing. Otherwise jumpTo() has already sent the
    // position, and this adds the way to the landing point.
    if (type) synchronizePlayerMove(std::array{MovePoint{.at = to, .type = *type}});
}

void Player::landed() {
    Hero::landed();
    updateRomo();
    updateNeikung();
    jumps_ = 0;
    // The call stands after Hero::landed(), since it does nothing while isJumping() holds. A
    // flight across the map leaves the mount as it is.
    if (!isFlyMap_) adaptMountToSkyArea();
    audioEngineManager().playEffect(isFlyMap_          ? Sound::QINGGONG_LAND
                                    : getIsSwimState() ? Sound::JUMP_IN_WATER
                                                       : Sound::JUMP_ON_FLOOR);
}

// Some places of the map make the player jump to another one. If the place has a jumpIndex, the server chooses it.
bool Player::checkConfigJump() {
    const Map::JumpArea* area = battleScene()->getMap().getConfigJumpPoint(getPosition());
    if (!area) return false;
    if (MapTypeUtil::isInMaze() && area->jumpIndex) worldNeeds().requestMazeJump(*area->jumpIndex);
    if (!area->to) {
        isConfigJump_ = true;  // the server's answer is still to come: no other jump until then
        return true;
    }
    Vec2 to = *area->to;
    updateDirection(to);
    leapTo(to);
    // The leap can be refused. The flag then stays false, so that a jump that never began doesn't
    // block others. The result is still true, because a jump place was found.
    isConfigJump_ = getState() == ROLE_STATE_JUMP;
    return true;
}

void Player::mazeJump(Vec2 to) {
    Size map = battleScene()->getMap().getMapSize();
    // A request during a change of map, or to a point outside this map, is dropped before his
    // present walk is touched.
    if (isChangeMapIng_ || !Rect{0, 0, map.width, map.height}.contains(to)) return;
    // An ordinary stand could set off a waiting order, an exit or auto-fight, which would compete
    // with this jump.
    standWithoutOrders();
    updateDirection(to);
    leapTo(to);
    isConfigJump_ = true;
}

void Player::startMove() {
    if (getTargetPoint().type == ROLE_MOVE_TYPE_FAST) {
        // The pause depends on the fight state and counts from the start of the dash, not from its
        // end. isCanFastMove() compares it with the same server clock.
        float pause = getVo().getIsInPkState() ? ROLE_FAST_MOVE_FIGHT_STATUS_CD : ROLE_FAST_MOVE_NORMAL_CD;
        fastMoveNextTime_ = gameClock().getServerTime() + std::int64_t(pause);
    }
    Hero::startMove();
}

bool Player::isCanFastMove() const {
    return !getIsChangingFigure() && gameClock().getServerTime() >= fastMoveNextTime_;
}

// A rider stands up on his mount before he dashes.
void Player::onDash() {
    if (getIsRideUp() || getScene()->isOn(groundHighSky, getPosition())) changeRideState(ROLE_RIDE_STATE_STAND);
}

void Player::onLeap(float rising, float falling) {
    Hero::onLeap(rising, falling);
    battleScene()->showCloud(getTargetPoint().at - getPosition(), rising + falling);
}

void Player::splash() {
    bool isOnMount = figure().ride == ROLE_RIDE_STATE_STAND;
    if (isOnMount || !getScene()->isInScreen(getPosition())) return;
    if (getScene()->isOn(groundSwim, getPosition()) || getScene()->isOn(groundShoal, getPosition()))
        getScene()->playEffect(ROLE_JUMP_EFFECT_ID, EffectLayer::back, getPosition());
}

// In deep water the player dismounts.
void Player::swimmingChanged() {
    updateRomo();
    updateNeikung();
    // A dash across water keeps the mount as long as its point isn't reached.
    bool isDashing = !getTargetPoint().reached && getTargetPoint().type == ROLE_MOVE_TYPE_FAST;
    if (getIsSwimState() && !isDashing) changeRideState(ROLE_RIDE_STATE_DOWN);
}

// A player who walks or lands on sky cells dismounts. On high sky cells he stands on his mount.
void Player::adaptMountToSkyArea() {
    if (isJumping()) return;
    const Map& map = battleScene()->getMap();
    // exchange() stores the new cell and hands back the old one, so the mount changes on entering
    // an area, not at each step inside it. On a cell that is both sky and high sky, high sky wins
    // and he stands on the mount.
    bool wasInSky = std::exchange(isInSky_, map.isSkyGrid(getPosition()));
    bool wasInHighSky = std::exchange(isInHighSky_, map.isHighSkyGrid(getPosition()));
    if (isInHighSky_ && !wasInHighSky) changeRideState(ROLE_RIDE_STATE_STAND);
    else if (isInSky_ && !wasInSky && getIsRideUp()) changeRideState(ROLE_RIDE_STATE_DOWN);
}

void Player::updateRideState() {
    // If the player mounts just before an attack, the server's answer comes during it. Attackers stand on their mounts.
    bool isStriking = getState() == ROLE_STATE_SKILL && getVo().getRide() > 0;
    // Hero's version handles the other cases. Here the data is set back to standing and the server
    // is told, so that both hold the same state during the attack.
    if (!isStriking || getVo().getIsRide() != ROLE_RIDE_STATE_UP) return Hero::updateRideState();
    SceneMessageSender::sendPlayerUpAndDownHorse(ROLE_RIDE_STATE_STAND);
    getVo().setIsRide(ROLE_RIDE_STATE_STAND);
}

void Player::changeRideState(RideState state) {
    // Compared before Hero's version gets the new state; afterwards the two could be equal and the
    // server would not hear of the change.
    if (getVo().getRide() > 0 && figure().ride != state) SceneMessageSender::sendPlayerUpAndDownHorse(state);
    Hero::changeRideState(state);
    playMoveAudioEffect();
}

void Player::showSprayEffect() {
    bool isFast = getState() == ROLE_STATE_JUMP || (isMoveState() && getMoveType() == ROLE_MOVE_TYPE_FAST);
    Vec2 at = getPosition();
    if (!isFast || worldNeeds().taskChapter() == 1 || !battleScene()->getMap().isSwimGrid(at)) return;
    // The first spray needs no distance. Later ones keep a gap from the last one and stop near the
    // end of the move.
    if (lastSpray_ &&
        ((at - *lastSpray_).length() < SPRAY_EFFECT_LEN || (at - getTargetPoint().at).length() < SPRAY_EFFECT_END_LEN))
        return;
    lastSpray_ = at;
    battleScene()->playEffect(SPRAY_EFFECT_ID, EffectLayer::roles, at);
}

void Player::moveAcross(Vec2 step, bool arrives) {
    Hero::moveAcross(step, arrives);
    showShoalEffect();
}

// Shows splashes at regular distances while the player walks in shallow water or stands on a swimming mount.
void Player::showShoalEffect() {
    StageScene& scene = *getScene();
    Vec2 at = getPosition();
    if (!isMoveState() || !scene.isInScreen(at)) return;
    bool isCarried = getIsSwimState() && figure().ride == ROLE_RIDE_STATE_STAND;
    if (!isCarried && !scene.isOn(groundShoal, at)) return;
    // The gap is measured in a straight line from the last splash, not along the way, so walking
    // to and fro close to it shows no new one.
    if (lastShoal_ && (at - *lastShoal_).length() < SHOAL_EFFECT_LEN) return;
    lastShoal_ = at;
    if (getMoveType() == ROLE_MOVE_TYPE_FAST) scene.playEffect(SHOAL_FAST_EFFECT_ID, EffectLayer::roles, at);
    else scene.playEffect(SHOAL_MOVE_EFFECT_ID, EffectLayer::back, at);
}

void Player::playMoveAudioEffect() {
    bool isSilent = getState() != ROLE_STATE_MOVE || figure().ride == ROLE_RIDE_STATE_STAND;
    // Swimming is asked before riding, so a mounted swimmer is heard swimming. A mount that he
    // stands on makes no sound of steps.
    steps_.play(isSilent ? "" : getIsSwimState() ? Sound::SWIM_MOVE : getIsRideUp() ? Sound::HORE_MOVE : Sound::MOVE);
}

void Player::stopMoveAudioEffect() { steps_.play(""); }

}

#include "core/base/Stage.h"
#include "core/base/UserAction.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/utils/Math.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/model/util/MapTypeUtil.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"

static constexpr int textStandsInSky = 6038;

void MainPlayerSo::changeMountAndReport(StateConsts::RideState to, Completion onComplete, Motion how) {
    if (changeMountState(to, std::move(onComplete), how)) SceneMessageSender::sendPlayerUpAndDownHorse(to);
}

// The figure on the next map is made from the record, perhaps before the server has answered.
void MainPlayerSo::recordMountState() {
    if (!getVo().isDead()) getVo().setIsRide(getMountStatesConsts());
}

// Up: from the ground into the saddle, and then in turns between standing and sitting. Down: to the ground. But in
// water or air, a player on foot always comes to stand on his mount.
void MainPlayerSo::doPlayerRideChange(bool wantUp, Completion onComplete, Motion how) {
    using namespace StateConsts::MountStates;
    if (!getHasRide() || !(isIdleState() || isMoveState())) return;
    StateConsts::RideState to = Down;
    if (wantUp) to = getIsRideUp() ? Stand : Up;
    if (getIsRideDown() && (getIsInSwimArea() || getIsInSkyArea())) to = Stand;
    if (to == getMountStatesConsts()) return;
    // A transformed player can't ride anywhere, so the place isn't the reason.
    bool isRefused = !getIsChangingFigure() && !getRegionState().canChangeMountState(to);
    if (isRefused && getIsInSwimArea()) return;
    if (isRefused) return refuse(textStandsInSky);
    changeMountAndReport(to, std::move(onComplete), how);
}

void MainPlayerSo::doPlayerRideStand(Completion onComplete, Motion how) {
    if (getIsRideUp() || getIsInSwimArea() || getIsInHightSkyArea()) doForcePlayerRideStand(std::move(onComplete), how);
}

void MainPlayerSo::doForcePlayerRideStand(Completion onComplete, Motion how) {
    if (!getIsRideStand()) changeMountAndReport(StateConsts::MountStates::Stand, std::move(onComplete), how);
}

// Mounts automatically before a long walk. It isn't the player's order, so no message appears if the connection is
// lost.
void MainPlayerSo::checkShowHorse() {
    UserAction::ByItself byHimself;
    if (getIsRideUp() || getIsInSkyArea() || getIsInHightSkyArea() || getIsInSwimArea()) return;
    float rideUpDistance = MapTypeUtil::isInDup() ? stage().width() : stage().width() / 2;
    if (getNextMoveDis(rideUpDistance) > rideUpDistance) doPlayerRideChange(true);
}

// How far the path goes until the next jump or dash. The measuring stops beyond `enough`.
float MainPlayerSo::getNextMoveDis(float enough) const {
    const MovePath& path = getPath();
    float length = 0;
    Vec2 from = getPosition();
    for (std::size_t i = std::max<std::size_t>(getPathIndex(), 1) - 1; i < path.size() && length <= enough; ++i) {
        if (path[i].moveType != StateConsts::MoveType::Move) break;
        length += Math::distance(from, path[i].point);
        from = path[i].point;
    }
    return length;
}

// A player who stands on his mount flies, and makes no sound.
std::string MainPlayerSo::soundOfSteps() const {
    if (!isMoveState() || getIsRideStand()) return "";
    if (getIsInSwimArea()) return Sound::SWIM_MOVE;
    if (!getIsRideUp()) return Sound::MOVE;
    std::optional<int> step = worldNeeds().mountFigureStep();
    return step ? "ride_" + std::to_string(*step) : "";
}

void MainPlayerSo::playMovementSounds() {
    steps_.play(soundOfSteps());
    shallows_.play(isMoveState() && getRegionState().isInShoal() ? Sound::SHALLOW_WATER_MOVE : "");
}

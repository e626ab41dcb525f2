/*
 * Runs the machine that holds whether a player is on foot, standing on his mount or riding it. The
 * record gives the wanted state, and changeMountState() checks it against the figure, the region
 * and the machine before entering it. Death puts the player on foot and keeps the former state in
 * preDiedMountState_, from which doRelive() restores it. While the machine has no current state,
 * the queries answer on foot with height 0.
 */
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

using namespace StateConsts;

void PlayerSo::initMountStates() {
    mountStates_.addState(MountStates::Down, make<MountDownState>(*this));
    mountStates_.addState(MountStates::Stand, make<MountStandState>(*this));
    mountStates_.addState(MountStates::Up, make<MountUpState>(*this));
    // A player who is already dead starts on foot, and his recorded state is kept for doRelive().
    mountStates_.changeState(isDiedState() ? MountStates::Down : getRecordedMountState());
    if (isDiedState()) preDiedMountState_ = getRecordedMountState();
}

// Without a mount the player is on foot, whatever the server says.
RideState PlayerSo::getRecordedMountState() const {
    int recorded = getVo().getIsRide();
    bool isMounted = recorded == MountStates::Up || recorded == MountStates::Stand;
    return isMounted && getHasRide() ? RideState(recorded) : MountStates::Down;
}

RideState PlayerSo::getMountStatesConsts() const {
    return getCurMountState() ? RideState(mountStates_.getCurStateID()) : MountStates::Down;
}

bool PlayerSo::getHasRide() const { return getVo().getRide() > 0; }

bool PlayerSo::getRideIsChanging() const { return getCurMountState() && getCurMountState()->getIsChanging(); }

float PlayerSo::getMountStandHeight() const { return getCurMountState() ? getCurMountState()->getStandHeight() : 0; }

// A refusal returns false before the machine is touched, and onComplete isn't called, so the
// caller has to go on by itself as onRideChange() does.
bool PlayerSo::changeMountState(RideState to, Completion onComplete, Motion how) {
    if (!getCurMountState() || !getHasRide()) return false;
    if (getIsChangingFigure() && to != MountStates::Down) return false;  // a changed figure can't ride
    if (!getRegionState().canChangeMountState(to) || !mountStates_.canChangeTo(to)) return false;
    mountStates_.changeState(to, {onComplete, how == Motion::none});
    return true;
}

void PlayerSo::onIsRideChange() {
    // If a change is still running, update() calls this again when it has ended. The record is
    // read anew then, so of several quick changes the last one counts.
    rideChangeWaits_ = getRideIsChanging();
    changeMountState(getRecordedMountState(), {},
                     isDiedState() || isJumpClassfyState() ? Motion::none : Motion::animated);
}

// Enters the current state again: this puts newly loaded pictures at their positions.
void PlayerSo::refreshMountState() { mountStates_.changeState(getMountStatesConsts()); }

void PlayerSo::doDied(Completion onComplete) {
    // A change still under way counts as mounted, even one that leads to the ground. The mount is
    // left at once, before ActorSo::doDied() starts the death.
    bool isMounted = getCurMountState() && (!getIsRideDown() || getRideIsChanging());
    if (isMounted) preDiedMountState_ = getMountStatesConsts();
    if (isMounted && getRegionState().canChangeMountState(MountStates::Down))
        mountStates_.changeStateForce(MountStates::Down, {.immediate = true});
    ActorSo::doDied(onComplete);
    refreshDiedPartsVisible();
}

void PlayerSo::doRelive() {
    if (dead()) return;  // removed from the map, not killed
    ActorSo::doRelive();
    if (ro_ && !isShieldPlayer_) {
        triggerStateCreateRo();
        createPetRenderObject();  // a player who came into view dead has no companions yet
        createExtKungRenderObject();
        refreshCompanionsVisible();
    }
    // The remembered state is emptied before it is used, so it is restored at most once per death.
    if (std::optional<RideState> before = std::exchange(preDiedMountState_, {}))
        changeMountState(*before, {}, Motion::none);
}

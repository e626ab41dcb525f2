/*
 * Reads the marks of the map cell under an actor and turns changes into events, a swimming body or
 * a change of mount. update() does so as the actor moves, and onCreateRo() brings a new render
 * object to the same condition. Jumps are handled ahead, by the cell where they will land. init()
 * comes first, since it finds out whether the owner is a player or a swimming monster.
 */
#include "qkgame/view/scene/states/common/MapRegionState.h"

#include "core/ui/Helpers.h"
#include "qkgame/control/SceneMessageSender.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"

static constexpr float MaskDirtyRange = 3;  // pixels; after this distance the cell is read again

void MapRegionState::init() {
    // Lies 4 pixels off on both axes, so the first update() reads the cell even if the actor
    // hasn't moved.
    lastReadAt_ = owner_.getPosition() - Vec2{MaskDirtyRange + 1, MaskDirtyRange + 1};
    auto* monster = dynamic_cast<MonsterVo*>(&owner_.getVo());
    swimsAsMonster_ = owner_.isMonsterType() && monster && !monster->isFlyMonster();
    player_ = dynamic_cast<PlayerSo*>(&owner_);
}

MapRegionState::Cell MapRegionState::cellAt(Vec2 point) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map) return {};
    int marks = map->getGridMaskData(point);
    return {
        .walkable = !(marks & groundBlocked),
        .translucent = bool(marks & groundHidden),
        .safe = bool(marks & groundSafe),
        .swim = bool(marks & groundSwim),
        .sky = bool(marks & groundSky),
        .highSky = bool(marks & groundHighSky),
        .shoal = bool(marks & groundShoal),
    };
}

void MapRegionState::update() {
    Vec2 at = owner_.getPosition();
    // The axes are compared separately: a move of (3, 3) isn't enough, but (4, 0) is.
    if (std::abs(at.x - lastReadAt_.x) <= MaskDirtyRange && std::abs(at.y - lastReadAt_.y) <= MaskDirtyRange) return;
    lastReadAt_ = at;
    cell_ = cellAt(at);
    // a jumping player isn't turned into a swimmer or back
    bool isWalkingOrIdle = owner_.isMoveState() || owner_.isIdleState();
    if (swimsAsMonster_ || isWalkingOrIdle) updateSwimming(false);
    reportTranslucence();
    if (owner_.isPlayerType()) reportSafety();
}

void MapRegionState::onCreateRo() {
    // Makes updateSwimming() see a change, so that it sets up the parts of the new render object.
    inShowSwim_.reset();
    cell_ = cellAt(owner_.getPosition());
    if (inTranslucence_) dispatch(EnterTransparent{});  // a new render object must become transparent, too
    updateSwimming(true);
    if (player_) mountFor(cell_, Motion::none);
}

void MapRegionState::reportTranslucence() {
    if (inTranslucence_ == cell_.translucent) return;
    inTranslucence_ = cell_.translucent;
    if (cell_.translucent) dispatch(EnterTransparent{});
    else dispatch(LeaveTransparent{});
}

void MapRegionState::reportSafety() {
    // Unknown counts as safe, so the first reading sends an event only outside of a safe area.
    bool wasSafe = inSafe_.value_or(true);
    inSafe_ = cell_.safe;
    if (wasSafe != cell_.safe) dispatch(SafeRegion{});
}

// Up is refused in deep water and in the sky, and the high sky allows only Stand. Other ground
// allows any change.
bool MapRegionState::canChangeMountState(StateConsts::RideState to) const {
    if (cell_.swim) return to != StateConsts::MountStates::Up;
    if (cell_.highSky) return to == StateConsts::MountStates::Stand;
    return !cell_.sky || to != StateConsts::MountStates::Up;
}

// Takes the player off his mount for deep water, and lets him stand on it for the sky. Returns whether a change began.
bool MapRegionState::mountFor(const Cell& cell, Motion how) {
    if (!cell.swim && !cell.highSky && !cell.sky) return false;
    // Water takes precedence if a cell is marked as both water and sky.
    StateConsts::RideState wanted = cell.swim ? StateConsts::MountStates::Down : StateConsts::MountStates::Stand;
    if (wanted == player_->getMountStatesConsts()) return false;
    bool changed = player_->changeMountState(wanted, {}, how);
    if (player_->isMainPlayerType()) SceneMessageSender::sendPlayerUpAndDownHorse(wanted);
    return changed;
}

void MapRegionState::onJumpStartHandler(const StateEvent::JumpStart& jump) {
    Cell landing = cellAt(jump.targetPoint);
    if (landing.swim == cell_.swim && landing.sky == cell_.sky && landing.highSky == cell_.highSky) return;
    // mountFor() must run first, as it may start the hop that getRideIsChanging() then reports.
    // While the flag is set, onChangeState() leaves the body alone, so the body doesn't switch in
    // the middle of the hop.
    changesMountInJump_ =
        mountFor(landing, owner_.isFlyState() ? Motion::none : Motion::animated) && player_->getRideIsChanging();
}

bool MapRegionState::isPlayerJumpUseShowSwim(std::optional<Vec2> landing) const {
    return cell_.swim || (landing && cellAt(*landing).swim);
}

// In deep water a swimming body replaces the walking one.

#include "platform/base/Change.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"
#include "qkgame/view/scene/states/common/MapRegionState.h"

using RenderObjectConsts::Parts;

void MapRegionState::onChangeState() {
    using StateConsts::States::Jump;
    // A second jump in a row keeps the body that the first one showed.
    bool isSecondJump = owner_.isJumpState() && owner_.getStates().getPreStateID() == Jump;
    if (!changesMountInJump_ && !isSecondJump) updateSwimming(false);
}

void MapRegionState::onJumpCompleteHandler() { updateSwimming(true); }

void MapRegionState::onChangeMountState(const StateEvent::StateChanged& mount) {
    // On the way down from the mount, the body waits for onChangeMountStateComp(), when the player
    // has landed.
    if (mount.id != StateConsts::MountStates::Down) updateSwimming(true);
}

void MapRegionState::onChangeMountStateComp(const StateEvent::StateChangeComplete& mount) {
    if (mount.id != StateConsts::MountStates::Down) return;
    changesMountInJump_ = false;
    updateSwimming(true);
}

// While a player hops on or off his mount, his body changes only with `force`.
void MapRegionState::updateSwimming(bool force) {
    // Other actors, such as flying monsters, keep their walking body even over deep water.
    if (!player_ && !swimsAsMonster_) return;
    if (owner_.getRideIsChanging() && !force) return;
    bool swims = shouldSwim();
    // The new value is stored even if there is no render object. That loses nothing, because
    // onCreateRo() resets it and calls this again.
    if (!changeTo(inShowSwim_, swims) || !owner_.getRo()) return;

    if (swims) createSwimBody();
    owner_.getRo()->setPartVisible(Parts::SwimBody, swims);
    owner_.getRo()->setPartVisible(Parts::Body, !swims);
    if (player_) showPlayerSwimming(swims);
}

bool MapRegionState::shouldSwim() const {
    if (!cell_.swim) return false;
    // Monsters swim in all but these three states. Players swim only in the calm states below, and
    // only on foot.
    if (!player_) return !owner_.isJumpState() && !owner_.isBeatFlyState() && !owner_.isDiedState();
    bool isCalm = owner_.isIdleState() || owner_.isMoveState() || owner_.isJumpClassfyState() || owner_.isGatherState();
    return isCalm && owner_.getIsRideDown();
}

void MapRegionState::createSwimBody() {
    SceneRenderObject& ro = *owner_.getRo();
    // If the walking body isn't there, a swimming one must not appear in its place.
    bool isHiddenBySettings = !ro.getParts(Parts::Body);
    if (isHiddenBySettings || ro.getParts(Parts::SwimBody)) return;
    // The cast holds because only players and swimming monsters get here, and init() has checked
    // the type of the latter.
    int model =
        player_ ? player_->getVo().getSwinBodyModelID() : static_cast<MonsterVo&>(owner_.getVo()).getSwinBodyModelID();
    ro.createParts<BodyRo>(Parts::SwimBody, model).setOffset(ModelResManager::getOffset(model));
    // The new part has to join the action that the actor is already playing.
    owner_.replayAnimation();
}

// Hides wings, weapon and auras while the player swims. If he dies there, they stay hidden.
void MapRegionState::showPlayerSwimming(bool swims) {
    // Death ends shouldSwim(), so without this line the worn parts would reappear on the body.
    // LeaveSwim isn't sent either.
    if (!swims && owner_.isDiedState()) return;
    SceneRenderObject& ro = *owner_.getRo();
    for (Parts worn : {Parts::Wing, Parts::Weapon, Parts::KnifeLight, Parts::Neikung, Parts::Romo})
        ro.setPartVisible(worn, !swims);
    // A mounted player has no use for this shadow, so leaving the water isn't enough to show it.
    ro.setPartVisible(Parts::ShadowBody, !swims && owner_.getIsRideDown());
    if (swims) dispatch(EnterSwim{});
    else dispatch(LeaveSwim{});
}

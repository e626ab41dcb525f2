/*
 * Turns the action and direction meant for a whole figure into what its body, wings, mount and
 * shadow play. The constructors choose the model half and the drawing order. The playAnimation()
 * methods then change the action, the repetition or the visibility, and hand over to ModelRo. They
 * ask the owner for his state at that moment, so his flags have to be up to date before the call.
 */
#include "qkgame/view/render/parts/ModelParts.h"

#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/define/StateConsts.h"
#include "qkgame/view/render/ModelResManager.h"

namespace ZOrders = RenderObjectConsts::ZOrders;
namespace Actions = StateConsts::Actions;

static constexpr int commonBodyModel = 5001;
static constexpr int highWingFigure = 10008;  // these wings are drawn higher while the player runs
static constexpr float wingShift = 10, seatedWingShift = 2, highWingLift = 20, roundShadowScale = 0.8f;

// Runs before the base class is built, so the base gets the common model in place of an id without
// a frame configuration. The other parts pass their ids on as they are.
static int knownBody(int modelId) {
    if (ModelResManager::getResFrameConfig(modelId)) return modelId;
    warnOnce("resFrameConfig is nil!" + std::to_string(modelId));
    return commonBodyModel;
}

// Wings and mounts have no actions of their own for riding.
static int actionOnFoot(int action) {
    // Other actions come back unchanged, and getActionName() uses this to tell whether the rider
    // is riding.
    if (action == Actions::RideStand) return Actions::Stand;
    return action == Actions::RideMove ? Actions::Move : action;
}

BodyRo::BodyRo(int modelId, Call<void()> onDownload)
    : SplitModelAnimationRo(knownBody(modelId), ModelHalf::back, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::Body);
}

WeaponRo::WeaponRo(int modelId, Call<void()> onDownload)
    : SplitModelAnimationRo(modelId, ModelHalf::back, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::Weapon);
}

WingRo::WingRo(int modelId, Call<void()> onDownload)
    : SplitModelAnimationRo(modelId, ModelHalf::back, std::move(onDownload)) {
    // Behind the body until the first playAnimation() brings a direction.
    updateOrder(false);
}

void WingRo::playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd, bool force) {
    action = actionOnFoot(action);
    // Comes before playing, as a hidden part loads no pictures.
    setVisible(getShowWing(action));
    ModelRo::playAnimation(action, dir, repeat, std::move(onEnd), force);
    updateOrder(contains(StateConsts::WingFrongDir, dir));
    // Kept in a member, because place() also has to work when only the height changes and no
    // direction is at hand.
    shift_ = shiftFor(dir);
    place();
}

void WingRo::updateOrder(bool inFront) {
    int z = inFront ? ZOrders::WingFront : ZOrders::WingBack;
    if (z != getNode()->getZOrder()) getNode()->setZOrder(z);
}

bool WingRo::getShowWing(int action) const {
    const ActorOwner& owner = getOwner();
    if (owner.isOtherType()) return true;
    if (action == Actions::Jump2 || action == Actions::Jump3 || action == Actions::Atk4) return false;
    return !owner.isDiedState() && !owner.getIsSwimState() && !owner.getRideIsChanging();
}

// A moving player with wing figure 10008 who looks right gets {-10, 20}; mirrored to the left, he
// gets {10, 20}. Idle on a mount, the 10 becomes 2. The flip is read from the node's scale, so a
// later flip counts only with the next playAnimation().
Vec2 WingRo::shiftFor(int dir) const {
    const ActorOwner& owner = getOwner();
    if (!owner.isPlayerType() || dir != StateConsts::Directions::Right) return {};
    float back = owner.getIsRideUp() && owner.isIdleState() ? seatedWingShift : wingShift;
    float up = owner.isMoveState() && owner.getWingFigure() == highWingFigure ? highWingLift : 0;
    bool looksLeft = getNode()->getScaleX() < 0;
    return {looksLeft ? back : -back, up};
}

void WingRo::place() { getNode()->setPosition(getPosition() + getOffset() + shift_ + Vec2{0, getHeight()}); }

void HorseHalfRo::playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd, bool force) {
    int own = getActionName(action);
    // An action that differs from the rider's is looped: while he does Jump2 once, the mount keeps
    // repeating Move.
    ModelRo::playAnimation(own, dir, own != action ? Loop::yes : repeat, std::move(onEnd), force);
}

int HorseHalfRo::getActionName(int action) const {
    const ActorOwner& owner = getOwner();
    // Comes before the owner's state, so RideStand gives Stand even in a jump.
    if (actionOnFoot(action) != action) return actionOnFoot(action);
    if (owner.isOtherType()) return Actions::Stand;
    if (owner.isJumpClassfyState() || owner.getRideIsChanging()) return Actions::Move;
    return owner.isChangeMapFlyState() ? Actions::Stand : action;
}

HorseBackRo::HorseBackRo(int modelId, Call<void()> onDownload)
    : HorseHalfRo(modelId, ModelHalf::back, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::HorseBack);
}

HorseFrontRo::HorseFrontRo(int modelId, Call<void()> onDownload)
    : HorseHalfRo(modelId, ModelHalf::front, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::HorseFront);
}

HorseStandRo::HorseStandRo(int modelId, Call<void()> onDownload)
    : ModelAnimationRo(modelId, ModelHalf::back, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::HorseBack);
}

bool HorseStandRo::notFlip() const { return getOwner().getRideStandModelId() != 0; }

void HorseStandRo::playAnimation(int action, int dir, Loop repeat, Call<void()> onEnd, bool force) {
    if (getOwner().isChangeMapFlyState()) action = Actions::Stand;
    // The exchange notes the start in any case. A separate standing model then ignores further
    // calls, and drops their `onEnd`, until setPlayDirty(); other mounts follow each call.
    if (std::exchange(isPlayed_, true) && notFlip()) return;
    ModelRo::playAnimation(action, dir, repeat, std::move(onEnd), force);
}

ShadowBodyRo::ShadowBodyRo(int modelId, Call<void()> onDownload)
    : SplitModelAnimationRo(modelId, ModelHalf::back, std::move(onDownload)) {
    getNode()->setZOrder(ZOrders::Shadow);
}

ShadowRo::ShadowRo() : SpriteRo("ui/battle/shadow.png") {
    getNode()->setZOrder(ZOrders::Shadow);
    getNode()->setScale(roundShadowScale);
}

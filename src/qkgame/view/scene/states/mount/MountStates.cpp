/*
 * Answers, for a mount that is down, standing or up, what the shared base state asks of each: the
 * hop that follows a change from the previous state, the look at a given point of the fade, and
 * the places of the rendered parts. Heights are read from the player's record. A change between
 * standing and up therefore hops by the difference of the two heights, while one from or to the
 * ground uses the full height.
 */
#include "qkgame/model/vo/PlayerVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/scene/scene_objects/PlayerSo.h"
#include "qkgame/view/scene/states/mount/MountState.h"

using namespace StateConsts;
using RenderObjectConsts::Parts;

std::optional<BaseMountState::Hop> MountDownState::getHop(int previous, bool immediate) const {
    if (immediate) return {};
    if (previous == MountStates::Up) return Hop{160, -so.getVo().getRideUpHeight()};
    if (previous == MountStates::Stand) return Hop{140, -so.getVo().getRideStandHeight()};
    return {};
}

void MountDownState::fadeStep(double progress) {
    // At progress 0 the opacity is 1, at 0.3 it is (0.6 - 0.3) / 0.6 = 0.5, and from 0.6 on both
    // mount figures are switched off.
    constexpr double goneAt = 0.6;
    if (progress < goneAt) setMountOpacity((goneAt - progress) / goneAt);
    else showMount(false, false);
}

void MountDownState::onLanded() { so.updateStatePositionHandler(States::JumpPoint); }

void MountDownState::placeParts() { so.updateRenderPartPositionByMount(0, {.buff = BuffOffsetY_Down}); }

float MountStandState::getStandHeight() const { return so.getVo().getRideStandHeight(); }

std::optional<BaseMountState::Hop> MountStandState::getHop(int previous, bool immediate) const {
    if (immediate) return {};
    // A hop that begins during a jump takes that jump's time; without a jump, or with a time of 0,
    // JumpRideTime is used.
    double time = so.isJumpState() && so.getCurJumpTime() > 0 ? so.getCurJumpTime() : JumpRideTime;
    if (previous == MountStates::Up) return Hop{120, getStandHeight() - so.getVo().getRideUpHeight(), time};
    if (previous == MountStates::Down) return Hop{getStandHeight() + 100, getStandHeight(), time};
    return {};
}

void MountStandState::fadeStep(double progress) {
    crossFade(progress);
    if (progress < 0.5) return;
    if (auto* mount = so.getRo()->getParts<HorseStandRo>(Parts::HorseStand)) mount->setPlayDirty();
    showMount(false, true);
}

void MountStandState::placeParts() {
    so.updateRenderPartPositionByMount(getStandHeight(), {.buff = BuffOffsetY_StandUp});
}

float MountUpState::getStandHeight() const { return so.getVo().getRideUpHeight(); }

// Depends on the previous state alone: the immediate flag, which suppresses the hop in the other
// two states, isn't looked at here.
std::optional<BaseMountState::Hop> MountUpState::getHop(int previous, bool) const {
    if (previous == MountStates::Down) return Hop{180, getStandHeight()};
    if (previous == MountStates::Stand) return Hop{180, getStandHeight() - so.getVo().getRideStandHeight()};
    return {};
}

void MountUpState::fadeStep(double progress) {
    crossFade(progress);
    if (progress >= 0.5) showMount(true, false);
}

void MountUpState::placeParts() {
    so.updateRenderPartPositionByMount(
        getStandHeight(), {.wing = WingOffsetY_RideUp, .title = TitleOffsetY_RideUp, .buff = BuffOffsetY_RideUp});
}

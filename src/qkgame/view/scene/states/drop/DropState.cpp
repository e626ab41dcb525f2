/*
 * Moves only the picture of a drop for 0.3 seconds, then adds the distance covered to the drop's
 * own position and shows a light there. The completion waits for the end of the light.
 */
#include "qkgame/view/scene/states/drop/DropState.h"

#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/drops/DropSo.h"

static constexpr double flyTime = 0.3;
static constexpr float flySpeed = 780, lightHeight = 165;

void DropState::onEnter(const Completion& onComplete) {
    completeCallback_ = onComplete;
    isComplete_ = false;
    currentTime_ = 0;
    offset_ = {};
}

void DropState::onUpdate(double seconds) {
    if (isComplete_) return;
    currentTime_ += seconds;
    if (currentTime_ >= flyTime) return land();
    offset_.x += flySpeed * float(seconds);
    // The top is near x = 96 with y = 120. At x = 234, the full 0.3 seconds, y would be about
    // -127.
    offset_.y = -0.013f * offset_.x * offset_.x + 2.5f * offset_.x;
    so_.getRo()->getParts(RenderObjectConsts::Parts::EffectBody)->setPosition(offset_);
}

void DropState::land() {
    isComplete_ = true;
    Vec2 landing = so_.getVo().getRoPosition() + offset_;
    so_.getVo().setRoPosition(landing);
    // The drop may be gone before the light ends.
    Completion afterLight = [state = WeakRef(this)] {
        if (state) state->completeCallback_();
    };
    sceneView()->showSceneEffectAnimation(BattleConsts::DROP_BOX_EFFID, landing + Vec2{0, lightHeight}, afterLight);
}

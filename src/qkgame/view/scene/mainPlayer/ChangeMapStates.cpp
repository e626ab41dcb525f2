/*
 * Moves the main player's figure up or down by a height that is counted apart from his place on
 * the map. Both directions start in beginFlight, change height_ and scale_ in each update, and
 * show them through placeFigure. Up ends by announcing that the map may change, down by landing
 * and completing the state.
 */
#include "qkgame/view/scene/mainPlayer/ChangeMapStates.h"

#include "core/Client.h"
#include "platform/engine/Director.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/SceneModel.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/MainPlayerEvents.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/mainPlayer/MainPlayerSo.h"
#include "qkgame/view/scene/util/CommandQueueUtill.h"
#include "qkgame/view/scene/util/SceneUtil.h"

static constexpr float jumpingSpeed = 500, gourdSpeed = 400;
static constexpr float jumpTop = 150, gourdTop = -25;  // pixels above half the window's height
static constexpr double pauseAtTheTop = 0.01;

// Near the map's lower edge the player stands lower on the screen than usual. He flies higher there, in the same time:
// then the screen darkens.
static float wayLeftBelow(const ActorSo& player) {
    const SceneInfoVo* map = sceneModel().getSceneInfo();
    if (!map) return 0;
    Vec2 at = player.getPosition(), onScreen = at + SceneUtil::changeRolePositionToMapPostiton(*map, at);
    return std::max(0.0f, stage().winSize().height / 2 + BattleDefine::MAP_CAMER_OFFSETY - onScreen.y);
}

void ChangeMapState::beginFlight(const ActorEnter& enter) {
    begin(enter.onComplete);
    byGourd_ = enter.flyType == StateConsts::ChangeMapFlyType::CucurbitSuck;
    // Stretches the drawn height, not the count, so the time stays the same. In a window 600 high
    // a jump's top is 300 + 150 = 450; with 90 left below, the stretch is 1.2 and he is drawn up
    // to 540. byGourd_ must be set before, as top() depends on it.
    stretch_ = byGourd_ ? 1 : 1 + wayLeftBelow(so) / top();
    onCreateRo();
    mainPlayer->setOwnPartsVisible(false);
}

void ChangeMapState::onCreateRo() { so.playStateAnimation(StateConsts::Actions::Jump3, Loop::yes); }

float ChangeMapState::top() const { return stage().winSize().height / 2 + (byGourd_ ? gourdTop : jumpTop); }
float ChangeMapState::speed() const { return byGourd_ ? gourdSpeed : jumpingSpeed; }

void ChangeMapState::showGourd(int effectId, bool remove) {
    Vec2 above = so.getPosition() + Vec2{0, BattleConsts::MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_HIGHT};
    sceneView()->showChangeMapCucurbitEffect(effectId, above, {}, remove);
}

void ChangeMapState::placeFigure() {
    setHeight(height_ * stretch_);
    // Only the gourd changes his size, so scale_ has no effect on a jump.
    if (byGourd_ && so.getRo()) so.getRo()->getNode()->setScale(scale_);
}

void ChangeMapState::onLeave(int) {
    height_ = 0;
    scale_ = 1;
    placeFigure();
    so.setVisible(true);
    mainPlayer->setOwnPartsVisible(true);
}

void ChangeMapUpState::onEnter(const ActorEnter& enter) {
    beginFlight(enter);
    height_ = 0;
    scale_ = BattleConsts::MAP_CHANGE_EFFECT_ORI_SCALE;
    if (byGourd_) showGourd(BattleConsts::MAP_CHANGE_EFFECT_FLY_IN_GUIDE_EFFECT_ID, false);
    mainPlayer->hideKnifelight();
}

void ChangeMapUpState::onUpdate(double dt) {
    // Past the top he waits there for the new map, and the event below is sent only once.
    if (isComplete) return;
    height_ += speed() * float(dt);
    scale_ -= BattleConsts::MAP_CHANGE_EFFECT_SCALE_TIME * float(dt);
    placeFigure();
    if (height_ <= top()) return;
    if (byGourd_) so.setVisible(false);
    isComplete = true;
    // Tied to the player's scope, so nothing is announced if he is gone before the pause ends.
    timers().after(so.scope(), pauseAtTheTop, [] { eventBus().dispatch(Event::FlyMapUpComp{}); });
}

void ChangeMapDownState::onEnter(const ActorEnter& enter) {
    beginFlight(enter);
    height_ = top();
    scale_ = BattleConsts::MAP_CHANGE_EFFECT_DOWN_SCALE;
    // Puts him at the top at once, or he would be seen on the ground until the first update.
    placeFigure();
    if (byGourd_) showGourd(BattleConsts::MAP_CHANGE_EFFECT_FLY_OUT_GUIDE_EFFECT_ID, true);
}

// The first frames of a new map may take long. The player falls by frames, not by time, so the whole fall is seen.
void ChangeMapDownState::onUpdate(double) {
    if (isComplete) return;
    // At 60 frames a second a jump falls about 8.3 pixels per frame, so 450 pixels take some 54
    // frames, however long each one lasts.
    float frame = float(director().getAnimationInterval());
    height_ -= speed() * frame;
    scale_ += BattleConsts::MAP_CHANGE_EFFECT_SCALE_TIME * frame;
    if (height_ > 0) placeFigure();
    else land();
}

// Sets height and scale exactly, since the last step may pass the ground.
void ChangeMapDownState::land() {
    height_ = 0;
    scale_ = 1;
    placeFigure();
    // Done before complete(), so a command given on landing isn't cleared with the old ones.
    if (byGourd_) CommandQueueUtill::clearCommand();
    mainPlayer->setOwnPartsVisible(true);
    complete();
}

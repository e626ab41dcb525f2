#include "qkgame/view/scene/scene_objects/drops/DropSo.h"

#include "core/Client.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/SceneView.h"

using RenderObjectConsts::Parts;

static constexpr double dropLyingTime = 1.5, dropFlyTime = 0.3;
static constexpr float dropFlySpeed = 780;  // to the right

DropSo::DropSo(Ref<DropVo> vo) : BaseSo(vo) {}

DropVo& DropSo::getVo() const { return static_cast<DropVo&>(*vo_); }

void DropSo::onClear() {
    getVo().destroy();
    BaseSo::onClear();
}

void DropSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    BaseSo::createRenderObject(layer);
    ro_->createParts<EffectBodyRo>(Parts::EffectBody, getVo().getConfigId());
}

void DropSo::startAnimation() {
    if (getVo().getIsDropFromMonster()) {
        fallTime_ = 0;
        return;
    }
    addButtomEffect();
    client().timers.after(scope(), dropLyingTime, [this] { finish(); });
}

void DropSo::addButtomEffect() {
    auto& light = ro_->createParts<EffectBodyRo>(Parts::Shadow, BattleConsts::DROP_BOX_EFFID);
    light.getNode()->setZOrder(-1);
    light.setPosition({0, BattleConsts::DROP_GOLD_OFFSET_Y});
}

void DropSo::update(double seconds) {
    BaseSo::update(seconds);
    if (fallTime_) fall(seconds);
}

// In an arc some 120 pixels high, which ends below where it began.
void DropSo::fall(double seconds) {
    *fallTime_ += seconds;
    if (*fallTime_ >= dropFlyTime) return land();
    fallOffset_.x += dropFlySpeed * float(seconds);
    fallOffset_.y = -0.013f * fallOffset_.x * fallOffset_.x + 2.5f * fallOffset_.x;
    ro_->getParts(Parts::EffectBody)->setPosition(fallOffset_);
}

void DropSo::land() {
    constexpr float lightHeight = 165;
    fallTime_.reset();
    Vec2 landing = getVo().getRoPosition() + fallOffset_;
    getVo().setRoPosition(landing);
    sceneView()->showSceneEffectAnimation(BattleConsts::DROP_BOX_EFFID, landing + Vec2{0, lightHeight}, false, 1, false,
                                          [drop = WeakRef(this)] {
        if (drop) drop->finish();
    });
}

void DropSo::finish() {
    const DropVo& drop = getVo();
    eventBus().dispatch(Event::RemoveSceneDrop{.aoiId = drop.getAoiObjID(),
                                               .position = drop.getRoPosition(),
                                               .dropType = drop.getDropType(),
                                               .configId = drop.getConfigId(),
                                               .index = drop.getIndex(),
                                               .isEnd = drop.getIsEnd(),
                                               .realTid = drop.getRealTId()});
}

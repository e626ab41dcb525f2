/*
 * Plays the short appearance of a gained item and then hands it over to an event. init() registers
 * the state that throws it out of a monster, and createRenderObject() builds the picture, so both
 * have to run before startAnimation(). That method takes one of two paths, the throw or a timed
 * rest in a light, and both end in finish(). There the object leaves the scene before the event
 * goes out.
 */
#include "qkgame/view/scene/scene_objects/drops/DropSo.h"

#include "core/Client.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/scene/SceneView.h"

using RenderObjectConsts::Parts;

static constexpr double dropLyingTime = 1.5;

DropSo::DropSo(Ref<DropVo> vo) : BaseSo(vo) {}

DropVo& DropSo::getVo() const { return static_cast<DropVo&>(*vo_); }

void DropSo::init() { dropStates_.addState(int(StateConsts::DropStates::Drop), make<DropState>(*this)); }

void DropSo::onClear() {
    // The state was made with a reference to this drop, so it goes before the record and the base
    // are cleared.
    dropStates_.destroy();
    getVo().destroy();
    BaseSo::onClear();
}

void DropSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    BaseSo::createRenderObject(layer);
    ro_->createParts<EffectBodyRo>(Parts::EffectBody, getVo().getConfigId());
    ro_->getNode()->setScale(getVo().getSize());
}

void DropSo::startAnimation() {
    if (getVo().getIsDropFromMonster())
        return dropStates_.changeState(int(StateConsts::DropStates::Drop), [this] { finish(); });
    addButtomEffect();
    // The timer is registered under the drop's scope(), since its callback uses this object.
    client().timers.after(scope(), dropLyingTime, [this] { finish(); });
}

void DropSo::addButtomEffect() {
    // The light takes the shadow's slot, and its order of -1 draws it behind the item.
    auto& light = ro_->createParts<EffectBodyRo>(Parts::Shadow, BattleConsts::DROP_BOX_EFFID);
    light.getNode()->setZOrder(-1);
    light.setPosition({0, BattleConsts::DROP_GOLD_OFFSET_Y});
}

void DropSo::update(double seconds) {
    BaseSo::update(seconds);
    dropStates_.update(seconds);
}

void DropSo::finish() {
    const DropVo& drop = getVo();
    // The event gathers all it needs first. The removal below destroys this object and its record,
    // so after it neither `drop` nor a member may be read, just the local event. Listeners then
    // meet a scene in which the drop is already gone.
    Event::RemoveSceneDrop lifted{.position = drop.getRoPosition(),
                                  .dropType = drop.getDropType(),
                                  .configId = drop.getConfigId(),
                                  .index = drop.getIndex(),
                                  .isEnd = drop.getIsEnd(),
                                  .realTid = drop.getRealTId()};
    sceneView()->removeSceneDrop(drop.getAoiObjID());  // destroys this drop
    eventBus().dispatch(lifted);
}

/*
 * Keeps an object's picture in step with its record. Position, type and ids are read from the
 * record, while the render object exists only between createRenderObject() and
 * destroyRenderObject(), so the methods for showing and moving do nothing without one. With one,
 * update() moves the picture, refreshes its z-order at intervals and carries on a fade-in.
 */
#include "qkgame/view/scene/scene_objects/BaseSo.h"

#include "platform/engine/DrawNode.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/NamePlates.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/scene/SceneView.h"

static constexpr double UpdateZOrderTime = 0.2;
static constexpr int fadeInOpacityStep = 10;
static constexpr int debugDrawingZ = 9999;

BaseSo::BaseSo(Ref<ObjectVo> vo) : vo_(std::move(vo)) {}
BaseSo::~BaseSo() = default;

// The scope closes first, so its listeners and timers have ended before the render object goes.
void BaseSo::onClear() {
    scope_.close();
    destroyRenderObject();
}

void BaseSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    if (ro_) destroyRenderObject();
    ro_ = make<SceneRenderObject>(*this);
    ro_->setParent(&layer);
    if (SceneView* view = sceneView()) ro_->setPlateLayer(view->namePlates());
    ro_->setCheckIDAndMask(getAoiID(), getObjType());
    updatePos();
    ro_->updateZOrder();
    updateZOrderTime_ = 0;
}

void BaseSo::destroyRenderObject() {
    // ro_ is emptied before destroy() runs, so code called from there already finds no render
    // object, and a second call does nothing.
    if (Ref<SceneRenderObject> ro = std::exchange(ro_, nullptr)) ro->destroy();
}

void BaseSo::setNeedFadeIn(bool fades) {
    if (!fades) return;
    needFadeIn_ = true;
    if (ro_) ro_->getNode()->setOpacity(0);
}

void BaseSo::setVisible(bool visible) {
    if (ro_) ro_->getNode()->setVisible(visible);
}

void BaseSo::setChoosed(bool chosen) {
    if (ro_) ro_->setChoosed(chosen);
}

void BaseSo::update(double dt) {
    if (!ro_) return;
    updatePos();
    updateZOrderTime_ += dt;
    if (updateZOrderTime_ > UpdateZOrderTime) {
        // Subtracting keeps the remainder: 0.15 s plus a frame of 0.1 s refreshes the z-order and
        // leaves 0.05 s towards the next time.
        updateZOrderTime_ -= UpdateZOrderTime;
        ro_->updateZOrder();
    }
    if (needFadeIn_) fadeInStep();
}

void BaseSo::updatePos() {
    if (ro_) ro_->setPosition(vo_->getPosition());
}

// The step is per update, not per second: from 0 to 255 takes 26 updates, the last one cut to the
// limit. A subclass can set another limit through figureOpacity().
void BaseSo::fadeInStep() {
    int opacity = std::min(ro_->getNode()->getOpacity() + fadeInOpacityStep, figureOpacity());
    ro_->getNode()->setOpacity(opacity);
    needFadeIn_ = opacity < figureOpacity();
}

ObjectType BaseSo::getObjType() const { return vo_->getAoiType(); }
ActorId BaseSo::getObjId() const { return vo_->getObjId(); }
int BaseSo::getAoiID() const { return vo_->getAoiObjID(); }
float BaseSo::getVolume() const { return vo_->getVolume(); }
Vec2 BaseSo::getPosition() const { return vo_->getPosition(); }

void BaseSo::showBoundingBox() {
    auto outline = make<engine::DrawNode>();
    outline->drawRect(ro_->getCheckRect(), 2, Color{255, 0, 0});
    ro_->getNode()->addNode(outline, debugDrawingZ);
}

void BaseSo::showVolume(float radius) {
    auto disc = make<engine::DrawNode>();
    disc->drawDot({}, radius, Color{255, 255, 0, 125});
    ro_->getNode()->addNode(disc, debugDrawingZ);
}

/*
 * Builds the picture of a thing to gather and turns touches on it into a gather order for the main
 * player. The effect that serves as its body also decides the touch area. The name may arrive
 * later than the picture, so showName() can be called again until it has made a title. The touch
 * light is switched on when a touch begins and off when the next phase arrives.
 */
#include "qkgame/view/scene/scene_objects/drops/CollectDropSo.h"

#include "config/EffectRow.h"
#include "qkgame/WorldNeeds.h"
#include "qkgame/model/vo/MonsterVo.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/EffectParts.h"
#include "qkgame/view/render/parts/TitleRo.h"
#include "qkgame/view/scene/SceneView.h"
#include "qkgame/view/scene/scene_objects/FigureParts.h"

using RenderObjectConsts::Parts;

static Rect checkRectOfCollectable(int effectId) {
    constexpr float width = BattleConsts::DEFAULT_COLLECTTHINGS_BOUNDINGBOX_WIDTH;
    constexpr float height = BattleConsts::DEFAULT_COLLECTTHINGS_BOUNDINGBOX_HEIGHT;
    const EffectRow* effect = conf::effect().find(effectId);
    // A box from the effect's configuration takes precedence. Otherwise, or if the effect is
    // unknown, the default size is centred on the origin: 100 by 80 would give {-50, -40, 100,
    // 80}.
    if (effect && effect->boundingbox) return FigureParts::centred(*effect->boundingbox);
    return {-width / 2, -height / 2, width, height};
}

CollectDropSo::CollectDropSo(Ref<CollectDropVo> vo) : BaseSo(vo) {}

CollectDropVo& CollectDropSo::getVo() const { return static_cast<CollectDropVo&>(*vo_); }

void CollectDropSo::createRenderObject(engine::Node& layer, engine::Node*, engine::Node*) {
    BaseSo::createRenderObject(layer);
    const CollectDropVo& record = getVo();
    ro_->createParts<EffectBodyRo>(Parts::EffectBody, record.getModelId());
    ro_->setCheckRect(checkRectOfCollectable(record.getModelId()));
    showName();
    FigureParts::showDebugShapes(*this);
}

void CollectDropSo::showName() {
    // An existing title ends the call, so repeated calls do not stack titles, but neither do they
    // change a name already shown.
    if (!ro_ || ro_->getParts(Parts::Title)) return;
    const CollectDropVo& record = getVo();
    // The name from worldNeeds() is used even if the record's isShowName() is false; that flag
    // governs just the record's own name. If both are empty no title is made, which leaves the way
    // open for a later call.
    std::string name = worldNeeds().thingName(record.getConfigID());
    if (name.empty() && record.isShowName()) name = record.getName();
    if (name.empty()) return;
    TitlePlaces places{.name = {0, record.getNameY()}};
    TitleRo& title = ro_->createParts<TitleRo>(Parts::Title, BattleConsts::OBJ_TYPE_MONSTER, places);
    title.updateName(name);
    title.updateNameBgImg();
}

Rect CollectDropSo::getLocalBoundingBox() const { return ro_ ? ro_->getCheckRect() : FigureParts::defaultBox(); }

void CollectDropSo::onTouch(const TouchRecord& touch) {
    // The start of a touch just lights the thing. Each other phase that arrives here puts the
    // light out and sends the player.
    if (touch.etype == TouchPhase::began) return touchLight_.turnOn(StateConsts::TouchEffectTime);
    touchLight_.turnOff();
    sceneView()->playerGather(getObjId());
}

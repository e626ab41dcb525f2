/*
 * Fills a render object with the parts of a figure and works out the box in which it can be
 * touched. putBody() comes first, since its offset, read back with getBodyOffset(), is what
 * callers hand on for wings and weapon. Mounts look up an offset of their own. Boxes come from the
 * drawn animation where there is one, and otherwise from default sizes around the body's offset.
 */
#include "qkgame/view/scene/scene_objects/FigureParts.h"

#include "core/Client.h"
#include "qkgame/DebugConfig.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/render/ModelResManager.h"
#include "qkgame/view/render/SceneRenderObject.h"
#include "qkgame/view/render/parts/ModelParts.h"
#include "qkgame/view/scene/scene_objects/BaseSo.h"

using RenderObjectConsts::Parts;

namespace FigureParts {

BodyRo& putBody(SceneRenderObject& ro, int model) {
    BodyRo& body = ro.replaceParts<BodyRo>(Parts::Body, model);
    // The offset is looked up by the id that the body reports, not by the argument.
    body.setOffset(ModelResManager::getOffset(body.getModelId()));
    return body;
}

// The body must have been put before: the part is used here without a test for null.
Vec2 getBodyOffset(const SceneRenderObject& ro) { return ro.getParts(Parts::Body)->getOffset(); }

void putWing(SceneRenderObject& ro, int model, Vec2 offset, Call<void()> onDownload) {
    if (model) ro.replaceParts<WingRo>(Parts::Wing, model, onDownload).setOffset(offset);
}

void putWeapon(SceneRenderObject& ro, int model, Vec2 offset, Call<void()> onDownload) {
    if (model) ro.replaceParts<WeaponRo>(Parts::Weapon, model, onDownload).setOffset(offset);
}

void putSaddledMount(SceneRenderObject& ro, int model, Call<void()> onDownload) {
    if (!model) return;
    Vec2 offset = ModelResManager::getOffset(model);
    ro.replaceParts<HorseBackRo>(Parts::HorseBack, model, onDownload).setOffset(offset);
    ro.replaceParts<HorseFrontRo>(Parts::HorseFront, model, onDownload).setOffset(offset);
}

void putStandingMount(SceneRenderObject& ro, const StandingMount& mount, Call<void()> onDownload) {
    // The first model that isn't 0 wins: {0, 7, 9} gives 7, and {0, 0, 9} falls back to 9.
    int model = mount.standingModel() ? mount.standingModel() : mount.rideModel;
    if (!model) return;
    Vec2 offset = ModelResManager::getOffset(model);
    ro.replaceParts<HorseStandRo>(Parts::HorseStand, model, onDownload).setOffset(offset);
    // A standing model is a single part. A front half left over from an earlier rideModel must go,
    // or it would be drawn together with the new mount.
    if (mount.standingModel()) ro.removeParts(Parts::HorseStandFront);
    else ro.replaceParts<HorseFrontRo>(Parts::HorseStandFront, model, onDownload).setOffset(offset);
}

Rect defaultBox(Vec2 centre) {
    constexpr float halfWidth = BattleConsts::DEFAULT_MODEL_BOUNDINGBOX_WIDTH;  // on purpose: the box is twice as wide
    constexpr float halfHeight = BattleConsts::DEFAULT_MODEL_BOUNDINGBOX_HEIGHT;
    return {centre.x - halfWidth, centre.y - halfHeight, 2 * halfWidth, 2 * halfHeight};
}

Rect boxAround(const Rect& drawn, Vec2 centre) {
    constexpr float rim = 3;
    // With a rim of 3, a drawn box {-20, 0, 40, 90} around {0, 10} becomes {-23, 7, 46, 96}.
    return {centre.x + drawn.x - rim, centre.y + drawn.y - rim, drawn.width + 2 * rim, drawn.height + 2 * rim};
}

Rect boxOfAction(const BodyRo& body, int action, float scale) {
    const zr::FrameAnimationData* animation = body.getAnimationByActionAndDir(action, BattleConsts::DIRECTION_DOWN);
    if (!animation || animation->getBoundingBox().empty()) return defaultBox(body.getOffset());
    Rect drawn = animation->getBoundingBox();
    // Only the drawn box is scaled. The rim is added afterwards, so it stays 3 wide at any scale.
    return boxAround({drawn.x * scale, drawn.y * scale, drawn.width * scale, drawn.height * scale}, body.getOffset());
}

// Only x is converted: a box with x 100 and width 40 starts at 80, and y remains as it was.
Rect centred(const Rect& box) { return {box.x - box.width / 2, box.y, box.width, box.height}; }

void showDebugShapes(BaseSo& so) {
    if (!client().config.Debug) return;
    if (debugConfig().debugMonBoundingBox) so.showBoundingBox();
    if (debugConfig().debugVolume) so.showVolume(so.getVolume());
}

void lift(SceneRenderObject& ro, Parts part, float height) {
    // The height is set, not added: lifting twice by 20 leaves the part at 20. Its x becomes 0.
    if (BaseRo* lifted = ro.getParts(part)) lifted->setPosition({0, height});
}

}

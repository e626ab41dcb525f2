/*
 * Looks up the ground under a point, plays one-time effects in a layer and moves the ring to the
 * chosen object; without a ground there are no marks, and without a layer no effect.
 */
#include "qkgame/earlier/actors/StageScene.h"

#include "core/game/MapUtil.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/define/RenderObjectConsts.h"
#include "qkgame/earlier/actors/Obj.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/render/PictureNode.h"

namespace earlier {

int StageScene::getMarks(Vec2 point) const {
    MapGround* ground = getGround();
    return ground ? ground->getGridMaskData(MapUtil::getGridByPixel(point)) : 0;
}

void StageScene::playEffect(int effectId, EffectLayer layer, Vec2 at) {
    // Tenths of a pixel count: y = 12.34 gives MAP_ZORDER_MAX - 123, so a larger y gets a lower z.
    int z = layer == EffectLayer::roles ? BattleDefine::MAP_ZORDER_MAX - int(std::floor(at.y * 10)) : 0;
    if (engine::Node* node = getEffectLayer(layer)) EffectAnimationRo::playOnce(effectId, *node, at, z);
}

void StageScene::choose(Obj* chosen) {
    // The old ring goes first, even if nothing new is chosen.
    if (ring_) std::exchange(ring_, nullptr)->clear();
    chosen_ = chosen;
    if (!chosen) return;
    ring_ = make<PictureNode>(BattleDefine::CHOOSE_TYPE[BattleDefine::CHOOSE_TYPE_MONSTER]);
    chosen->addNode(ring_, RenderObjectConsts::ZOrders::Shadow + 1);
}

}

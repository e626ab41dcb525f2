// What the player gains in the earlier world lies on the ground for a moment; then it flies to its button.

#include "core/Client.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

void BattleScene::addSceneDrop(const DropData& drop) {
    constexpr double lyingTime = 1.5;
    int effectId = make<DropVo>(drop)->getConfigId();
    auto picture = make<EffectAnimationRo>(effectId);
    picture->setParent(&map_->getBackEffectLayer());
    picture->setPosition(drop.position);
    picture->playAnimation(BattleDefine::DIRECTION_UP, true);
    timers().after(lifetime(), lyingTime, [picture, drop, effectId] {
        picture->destroy();
        eventBus().dispatch(Event::RemoveSceneDrop{.position = drop.position,
                                                   .dropType = drop.dropType,
                                                   .configId = effectId,
                                                   .index = drop.index,
                                                   .isEnd = drop.isEnd,
                                                   .realTid = drop.realTid});
    });
}

}

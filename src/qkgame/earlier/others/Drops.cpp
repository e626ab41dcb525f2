// What the player gains in the earlier world falls to the ground and lies there in a light for a moment;
// then it flies to its button.

#include "core/Client.h"
#include "platform/engine/Action.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

void BattleScene::addSceneDrop(const DropData& drop) {
    constexpr double lyingTime = 1.5;
    constexpr float fallTime = 0.1f;
    constexpr Vec2 fallsFrom{0, 50};
    int effectId = make<DropVo>(drop)->getConfigId();
    auto fallen = make<engine::Node>();
    map_->getBackEffectLayer().addNode(fallen);
    fallen->setPosition(drop.position + fallsFrom);
    fallen->runAction(engine::moveTo(fallTime, drop.position));
    auto show = [&](int effect) {
        auto shown = make<EffectAnimationRo>(effect);
        shown->setParent(fallen.get());
        shown->playAnimation(BattleDefine::DIRECTION_UP, true);
        return shown;
    };
    auto light = show(BattleDefine::DROP_BOX_EFFID), picture = show(effectId);
    light->setPosition({0, BattleDefine::DROP_GOLD_OFFSET_Y});
    timers().after(lifetime(), lyingTime, [fallen, light, picture, drop, effectId] {
        light->destroy();
        picture->destroy();
        fallen->clear();
        eventBus().dispatch(Event::RemoveSceneDrop{.position = drop.position,
                                                   .dropType = drop.dropType,
                                                   .configId = effectId,
                                                   .index = drop.index,
                                                   .isEnd = drop.isEnd,
                                                   .realTid = drop.realTid});
    });
}

}

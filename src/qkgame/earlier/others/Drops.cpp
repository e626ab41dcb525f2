// Items that the player gains fall to the ground, lie there in a light for a moment, and then fly to their button.

#include "core/Client.h"
#include "platform/engine/Action.h"
#include "qkgame/SceneEvents.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/earlier/map/BattleScene.h"
#include "qkgame/model/vo/DropVo.h"
#include "qkgame/view/render/EffectAnimationRo.h"

namespace earlier {

namespace {

// Groups the light and the picture under one node, so that scaling, moving and clearing it affects
// both. It also keeps the data that the removal event needs later.
struct FallenDrop : engine::Node {
    Ref<EffectAnimationRo> light, picture;
    DropData data;
    int effectId = 0;

protected:
    void onClear() override {
        light->destroy();
        picture->destroy();
        Node::onClear();
    }
};

}

static Ref<EffectAnimationRo> playLoop(engine::Node& parent, int effectId) {
    auto shown = make<EffectAnimationRo>(effectId);
    shown->setParent(&parent);
    shown->playAnimation(BattleDefine::DIRECTION_UP, Loop::yes);
    return shown;
}

// Puts the drop on the ground layer, starts its short fall and schedules its removal. Each drop
// lies for the same time, so timers expire in the order of drops_ and each may simply take the
// front entry.
void BattleScene::addSceneDrop(const DropData& drop) {
    constexpr double lyingTime = 1.5;
    constexpr float fallTime = 0.1f;
    constexpr Vec2 fallsFrom{0, 50};
    auto fallen = make<FallenDrop>();
    fallen->data = drop;
    // The record is made only to work out the config id and is dropped at once.
    fallen->effectId = make<DropVo>(drop)->getConfigId();
    fallen->light = playLoop(*fallen, BattleDefine::DROP_BOX_EFFID);
    fallen->light->setPosition({0, BattleDefine::DROP_GOLD_OFFSET_Y});
    fallen->picture = playLoop(*fallen, fallen->effectId);
    map_->getBackEffectLayer().addNode(fallen);
    fallen->setScale(drop.size);
    // It starts 50 above its place: a drop for (200, 300) begins at (200, 350) and lands after 0.1
    // seconds.
    fallen->setPosition(drop.position + fallsFrom);
    fallen->runAction(engine::moveTo(fallTime, drop.position));
    drops_.push_back(fallen);
    timers().after(dropTimers_, lyingTime, [this] { removeOldestDrop(); });
}

// Needs a non-empty list. Takes the front drop off the ground and announces it with the data it
// was created from.
void BattleScene::removeOldestDrop() {
    // This reference keeps the node alive after it has left the list and been cleared; the event
    // below still reads its data.
    Ref<engine::Node> oldest = std::move(drops_.front());
    drops_.pop_front();
    auto& fallen = static_cast<FallenDrop&>(*oldest);
    const DropData& drop = fallen.data;
    fallen.clear();
    eventBus().dispatch(Event::RemoveSceneDrop{.position = drop.position,
                                               .dropType = drop.dropType,
                                               .configId = fallen.effectId,
                                               .index = drop.index,
                                               .isEnd = drop.isEnd,
                                               .realTid = drop.realTid});
}

// When the map is left, drops on the ground fly off at once. Otherwise they would lie on the next map.
void BattleScene::removeDrops() {
    // The timers must end before the list is emptied, or a late one would take the front of an
    // empty list.
    dropTimers_.end();
    while (!drops_.empty()) removeOldestDrop();
}

}

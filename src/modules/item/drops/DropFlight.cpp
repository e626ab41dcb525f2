/*
 * Flies the picture of a removed drop to its counter or button on the main screen. flyToTarget
 * chooses the target, puts the picture on the effect layer and runs a sequence of actions on it.
 * The sequence calls arrive, which lights the target up, and a timer then calls afterArrival,
 * which sends the events. The target may vanish in the meantime, so the later steps hold it by
 * WeakRef and test it before use.
 */
#include "core/Client.h"
#include "core/scene/MainScene.h"
#include "core/ui/Bounce.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Flights.h"
#include "core/ui/InSight.h"
#include "core/ui/Motions.h"
#include "modules/item/drops/DropController.h"
#include "modules/master/Bag.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/engine/Action.h"
#include "qkgame/model/vo/ActorVo.h"

namespace DropController {

using RenderObjectConsts::DropType;

static constexpr float flightSeconds = 1, arrivalScale = 0.7f, glowSeconds = 0.2f;
static constexpr float lineUpSeconds = 0.5f, lineUpPause = 0.3f, lineUpGap = 50;

static DisplayObject* targetOf(DropType type) {
    switch (type) {
    case DropType::Gold: return flightLooks().counterOf("gold");
    case DropType::DupDropGold: return flightLooks().counterOf("dupGold");
    case DropType::Atlas: return flightLooks().counterOf("atlas");
    default: return mainScene()._bagIcon.get();
    }
}

// The bag is searched on arrival, not at the start, so an item that has left it during the flight
// isn't offered.
static void offerFromBag(std::int64_t itemTId) {
    if (const BagUnit* unit = Bag::getItemByItemTId(int(itemTId))) eventBus().dispatch(Event::ItemFastUse{{*unit}});
}

// A dungeon's gold sends one refresh for the whole group, at the coin with isEnd, and no
// DropActionEnd. The other types send DropActionEnd for each picture.
static void afterArrival(const Event::RemoveSceneDrop& drop) {
    if (drop.dropType == DropType::DupDropGold) {
        if (drop.isEnd) eventBus().dispatch(Event::RefreshStressDupTraceGoldNum{});
        return;
    }
    if (drop.dropType == DropType::BindGold) offerFromBag(BINDGOLD_CARD_TID);
    if (drop.dropType == DropType::JunGong) offerFromBag(drop.realTid);
    eventBus().dispatch(Event::DropActionEnd{});
}

// The target lights up for a moment. A button also bounces.
static void arrive(const Event::RemoveSceneDrop& drop, WeakRef<DisplayObject> target) {
    bool isButton = drop.dropType != DropType::Gold && drop.dropType != DropType::DupDropGold;
    if (target) target->setEffect(Shader::SHADER_EFFECT_TYPE_HIGHLIGHT);
    if (target && isButton) bubbleClick(*target.get());
    // drop is copied into the timer's function, because the reference belongs to the flight's
    // action, which may be gone when the timer fires.
    client().timers.after(mainScene().lifetime(), glowSeconds, [drop, target] {
        if (target) target->setEffect();
        afterArrival(drop);
    });
}

static bool isTargetLive() {  // the monster or player that the hero attacks
    const ActorVo* target = sceneProxy().getPlayerTarget();
    return target && !target->isDead();
}

void flyToTarget(const Event::RemoveSceneDrop& drop) {
    using namespace engine;
    DisplayObject* target = targetOf(drop.dropType);
    // Without a target nothing is drawn, and none of the events of afterArrival follow.
    if (!target) return;
    Control& layer = mainScene().uiEffectLayer();
    auto picture = EffectManager::createEffectById("dropNode", drop.configId);
    picture->playAnimation(Loop::yes);
    showWhileInSight(*picture, *target);
    addTemporary(layer, picture, sceneProxy().toWindow(drop.position));

    std::vector<Ref<Action>> way;
    if (drop.dropType == DropType::DupDropGold && isTargetLive()) {  // the coins form a line first
        // Index 2 lies in the middle of the window, index 1 is 50 to its left and index 3 is 50 to
        // its right.
        Vec2 inLine{stage().width() / 2 + float(drop.index - 2) * lineUpGap, stage().height() / 4};
        way = {moveTo(lineUpSeconds, inLine), delay(lineUpPause)};
    }
    // moveTo works in the coordinates of the picture's parent. The target can have another parent,
    // so its centre is converted by way of world space.
    Vec2 end = layer.convertToNodeSpace(target->convertToWorldSpace(target->innerPoint(0.5f, 0.5f)));
    way.push_back(together(eased(Ease::sineOut, moveTo(flightSeconds, end)), scaleTo(flightSeconds, arrivalScale)));
    // If the target is gone by now, arrive skips the glow but still sends the events.
    way.push_back(call([drop, target = WeakRef(target)] { arrive(drop, target); }));
    way.push_back(removeSelf());
    picture->runAction(sequence(std::move(way)));
}

}

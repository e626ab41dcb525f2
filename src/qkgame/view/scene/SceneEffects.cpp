/*
 * Plays short effects on the map's back and front layers. Plain scene effects are made anew for
 * each call, while the gourds, one per effect id, and the single tap marker can be hidden and used
 * again.
 */
#include "core/ui/EffectManager.h"
#include "qkgame/define/SceneConsts.h"
#include "qkgame/view/render/EffectAnimationRo.h"
#include "qkgame/view/scene/SceneView.h"

static constexpr Vec2 targetPointOffset{2, 10};

void SceneView::showSceneEffectAnimation(int effectId, Vec2 at, Call<void()> onEnd) {
    auto effect = make<EffectAnimationRo>(effectId);
    effect->setParent(backEffectLayer_.get());
    effect->setPosition(at);
    effect->playOnceAndGo(BattleDefine::DIRECTION_UP, std::move(onEnd));
}

// Plays the gourd that sucks the main player up or pours him out. Without `remove` it stays on the map, hidden.
void SceneView::showChangeMapCucurbitEffect(int effectId, Vec2 at, Call<void()> onEnd, bool remove) {
    // A new id gets an empty entry here, which is filled just below.
    Ref<EffectAnimationRo>& gourd = changeMapEffect_[effectId];
    if (!gourd) {
        gourd = make<EffectAnimationRo>(effectId);
        gourd->setParent(backEffectLayer_.get());
    }
    gourd->setVisible(true);
    gourd->setPosition(at);
    gourd->playAnimation(1, Loop::no, [=, this] {
        if (remove) changeMapEffect_.erase(effectId);
        else changeMapEffect_[effectId]->setVisible(false);
        // Called last: if it shows the same gourd again, the gourd isn't hidden afterwards.
        onEnd();
    });
}

void SceneView::showTargetPointEffect(Vec2 at) {
    if (!sceneClickEffect_) {
        sceneClickEffect_ = EffectManager::createEffectById("sceneClickEffect", SceneConsts::MAP_CLICK_EFFECT_ID);
        frontEffectLayer_->addNode(sceneClickEffect_);
    }
    sceneClickEffect_->setVisible(true);
    // A tap at (100, 50) puts the marker at (102, 60).
    sceneClickEffect_->setPosition(at + targetPointOffset);
    sceneClickEffect_->playAnimation(Loop::no, [this] { sceneClickEffect_->setVisible(false); });
}

#include "qkgame/view/FigurePortrait.h"

#include "config/FigureRow.h"
#include "core/managers/EffectManager.h"

static constexpr Size portraitSize{260, 340};

Ref<FigurePortrait> createFigurePortrait(int priority) { return create<FigurePortrait>(priority); }

void FigurePortrait::init() {
    Control::init();
    setName("figureShow");
    setContentSize(portraitSize);
    setAnchorPoint(0.5f, 0.5f);
    touchEnabled = false;
}

void FigurePortrait::updateFigure(std::int64_t dressId, std::int64_t armsFigure, std::int64_t wingFigure) {
    std::array wanted{dressId, armsFigure, wingFigure};
    if (std::exchange(worn_, wanted) == wanted) return;
    removeAllChildren();
    const FigureRow* dress = conf::figure("dress").find(dressId);
    if (!dress) return warnOnce("no dress " + std::to_string(dressId));
    if (const FigureRow* wing = conf::figure("wing_model").find(wingFigure)) wear("wing", wing->show_id);
    wear("dress", dress->show_id);
    if (const FigureRow* arms = conf::figure("arms_model").find(armsFigure)) wear("arms", arms->held_id.value_or(0));
    play();
}

// Whenever a layer has come in, all begin anew: the weapon has to move with the hand.
void FigurePortrait::wear(const char* name, int effectId) {
    if (effectId <= 0) return;
    EffectNews news{.onLoaded = [this](EffectAnimation&) { play(); }};
    add(EffectManager::createEffectById(name, effectId, priority_, news))->setPosition(innerPoint(0.5f, 0));
}

void FigurePortrait::play() {
    eachChild([](DisplayObject& child) {
        if (auto* layer = dynamic_cast<EffectAnimation*>(&child)) layer->playAnimation(true);
    });
}

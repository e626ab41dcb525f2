#include "qkgame/view/FigurePortrait.h"

#include "config/FigureRow.h"
#include "core/Platform.h"
#include "core/managers/EffectManager.h"
#include "core/ui/Sprite.h"
#include "platform/engine/Files.h"

#include <fmt/format.h>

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

// A drawing moves by its bones; weapons have those of the hand, so they go with it. Wings are films, which all begin anew
// whenever one has come in.
void FigurePortrait::wear(const char* name, int id) {
    if (id <= 0) return;
    const std::string drawn = fmt::format("ui/figure/{}", id);
    Ref<Control> layer;
    if (files().exists(drawn + ".json")) {
        Ref<Spine> figure = create<Spine>(name, drawn + ".json", drawn + ".atlas");
        figure->setAnimation(0, "animation", true);
        layer = figure;
    } else {
        layer = EffectManager::createEffectById(name, id, priority_, {.onLoaded = [this](auto&) { play(); }});
    }
    add(layer)->setPosition(innerPoint(0.5f, 0));
}

void FigurePortrait::play() {
    eachChild([](DisplayObject& child) {
        if (auto* layer = dynamic_cast<EffectAnimation*>(&child)) layer->playAnimation(true);
    });
}

void showDuelists(Control& own, const DuelistLooks& ownLooks, Control& rival, const DuelistLooks& rivalLooks, bool isWon) {
    constexpr int faint = 110;
    auto show = [](Control& place, const DuelistLooks& looks, bool isMirrored, bool isBeaten) {
        place.removeAllChildren();
        if (!looks.dressId) return;  // nobody has told how he looks
        auto figure = place.add(createFigurePortrait());
        figure->moveToCenter();
        figure->setScaleX(isMirrored ? -1 : 1);
        figure->updateFigure(looks.dressId, looks.armsFigure, looks.wingFigure);
        figure->setOpacity(isBeaten ? faint : 255);
    };
    show(own, ownLooks, true, !isWon);
    show(rival, rivalLooks, false, isWon);
}

/*
 * Builds a large figure out of at most three looping Spine layers, one for each part.
 * updateFigure() turns ids into table rows and rebuilds the layers if an id has changed, and
 * wear() adds one layer. showDuelists() puts such a figure into each of two controls and mirrors
 * one of them.
 */
#include "qkgame/view/FigurePortrait.h"

#include "config/FigureRow.h"
#include "core/Platform.h"
#include "core/ui/Sprite.h"
#include "platform/engine/Files.h"

#include <fmt/format.h>

static constexpr Size portraitSize{260, 340};

Ref<FigurePortrait> createFigurePortrait() { return create<FigurePortrait>(); }

void FigurePortrait::init() {
    Control::init();
    setName("figureShow");
    setContentSize(portraitSize);
    setAnchorPoint(0.5f, 0.5f);
    touchEnabled = false;
    // The figure and its layers both pass their colour on, so one setColor() on the figure darkens
    // every part.
    setCascadeColorEnabled(true);
}

void FigurePortrait::updateFigure(std::int64_t dressId, std::int64_t armsFigure, std::int64_t wingFigure) {
    std::array wanted{dressId, armsFigure, wingFigure};
    // A new figure holds three zeros, so a first call with only zeros ends here. An unknown dress
    // is remembered too.
    if (worn_ == wanted) return;
    worn_ = wanted;
    removeAllChildren();
    const FigureRow* dress = conf::figure("dress").find(dressId);
    if (!dress) return warnOnce("no dress " + std::to_string(dressId));
    // Wings, dress and weapon are added in this order, from the back to the front.
    if (const FigureRow* wing = conf::figure("wing_model").find(wingFigure)) wear("wing", wing->show_id);
    wear("dress", dress->show_id);
    // A weapon without a held_id gives 0, which wear() skips.
    if (const FigureRow* arms = conf::figure("arms_model").find(armsFigure)) wear("arms", arms->held_id.value_or(0));
}

// All parts start to move at the same time, so that the weapon goes with the hand.
void FigurePortrait::wear(const char* name, int drawing) {
    if (drawing <= 0) return;
    const std::string path = fmt::format("ui/figure/{}", drawing);
    if (!files().exists(path + ".json")) return warnOnce("no drawing " + path);
    Ref<Spine> layer = create<Spine>(name, path + ".json", path + ".atlas");
    layer->setAnimation(0, "animation", Loop::yes);
    layer->setCascadeColorEnabled(true);
    add(layer)->setPosition(innerPoint(0.5f, 0));
}

void showDuelists(Control& own, const DuelistLooks& ownLooks, Control& rival, const DuelistLooks& rivalLooks,
                  bool isWon) {
    static constexpr Color shadow{110, 104, 128};
    auto show = [](Control& place, const DuelistLooks& looks, int direction, bool isBeaten) {
        place.removeAllChildren();
        if (!looks.dressId) return;  // the player's looks are unknown
        auto figure = place.add(createFigurePortrait());
        figure->moveToCenter();
        figure->setScaleX(float(direction));
        figure->updateFigure(looks.dressId, looks.armsFigure, looks.wingFigure);
        if (isBeaten) figure->setColor(shadow);
    };
    // isWon speaks of the own fighter, so exactly one of the two calls gets a beaten figure.
    show(own, ownLooks, -1, !isWon);
    show(rival, rivalLooks, 1, isWon);
}

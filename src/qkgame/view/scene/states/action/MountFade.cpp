/*
 * Remembers in begin which mount parts are visible, and applies each opacity to those alone until
 * end restores them.
 */
#include "qkgame/view/scene/states/action/MountFade.h"

#include "qkgame/view/render/SceneRenderObject.h"

// showed_ holds one entry for each of these, in the same order.
static constexpr std::array mountParts{RenderObjectConsts::Parts::HorseBack, RenderObjectConsts::Parts::HorseFront,
                                       RenderObjectConsts::Parts::HorseStand,
                                       RenderObjectConsts::Parts::HorseStandFront};

void MountFade::begin(const SceneRenderObject& figure) {
    if (hasBegun_) return;
    hasBegun_ = true;
    for (std::size_t i = 0; i < mountParts.size(); ++i) showed_[i] = figure.isPartVisible(mountParts[i]);
}

void MountFade::setOpacity(SceneRenderObject* figure, int opacity) const {
    if (!figure || !hasBegun_) return;
    for (std::size_t i = 0; i < mountParts.size(); ++i) {
        if (showed_[i]) figure->setPartOpacity(mountParts[i], opacity);
    }
}

void MountFade::end(SceneRenderObject* figure) {
    // Must come first, since setOpacity does nothing once hasBegun_ is false.
    setOpacity(figure, 255);
    hasBegun_ = false;
}

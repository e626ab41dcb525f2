/*
 * Works between begin and end: the parts noted as visible at the start take each opacity, and the
 * others are left alone.
 */
#include "qkgame/view/scene/states/action/MountVeil.h"

#include "qkgame/view/render/SceneRenderObject.h"

// The position of a part here is also its index in showed_.
static constexpr std::array veiledParts{RenderObjectConsts::Parts::HorseBack, RenderObjectConsts::Parts::HorseFront,
                                        RenderObjectConsts::Parts::HorseStand,
                                        RenderObjectConsts::Parts::HorseStandFront};

void MountVeil::begin(const SceneRenderObject& figure) {
    if (hasBegun_) return;
    hasBegun_ = true;
    for (std::size_t i = 0; i < veiledParts.size(); ++i) showed_[i] = figure.isPartVisible(veiledParts[i]);
}

void MountVeil::setOpacity(SceneRenderObject* figure, int opacity) const {
    if (!figure || !hasBegun_) return;
    for (std::size_t i = 0; i < veiledParts.size(); ++i) {
        if (showed_[i]) figure->setPartOpacity(veiledParts[i], opacity);
    }
}

void MountVeil::end(SceneRenderObject* figure) {
    // Resetting hasBegun_ before this call would leave the mount faded.
    setOpacity(figure, 255);
    hasBegun_ = false;
}

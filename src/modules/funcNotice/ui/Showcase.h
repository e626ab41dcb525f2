#pragma once
// A picture in the middle of a holder, or a model that stands on its lower edge; neither is larger than it is.

#include "core/base/Control.h"

class EffectAnimation;

namespace Showcase {

Ref<DisplayObject> addPicture(Control& holder, int featureIcon);
// It doesn't play yet. A second effect may stand in front of it.
Ref<EffectAnimation> addModel(Control& holder, const std::string& name, int effectId, int addedEffectId = 0,
                              Vec2 addedOffset = {});

}

#pragma once
// A picture in the centre of a holder, or a model that stands on its lower edge.

#include "core/base/Control.h"

class EffectAnimation;

namespace Showcase {

Ref<DisplayObject> addPicture(Control& holder, int featureIcon);
// Added without playing. A second effect may be in front of it.
Ref<EffectAnimation> addModel(Control& holder, const std::string& name, int effectId, int addedEffectId = 0,
                              Vec2 addedOffset = {});

}

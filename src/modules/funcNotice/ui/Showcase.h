#pragma once
// A picture in the centre of a holder, or a model that stands on the holder's lower edge.

#include "core/base/Control.h"

class EffectAnimation;

namespace Showcase {

Ref<DisplayObject> addPicture(Control& holder, int featureIcon);
// Adds a model without playing it. addedEffectId: a second effect in front of the model; 0: none.
Ref<EffectAnimation> addModel(Control& holder, const std::string& name, int effectId, int addedEffectId = 0,
                              Vec2 addedOffset = {});

}

#pragma once
// The measures and animations of models. While a model's extension pack is missing, another model replaces it.

#include "config/FrameRow.h"
#include "platform/zr/FrameAnimations.h"
#include "qkgame/define/ModelHalf.h"

namespace ModelResManager {

const FrameRow* getResFrameConfig(int modelId);  // the table row of the model that is drawn now; null if there is none
Vec2 getOffset(int modelId);                     // from its feet to the middle of its pictures
float getScale(const FrameRow& model);
const FrameAction* findAction(const FrameRow& model, int action);

// The cache's keys for a model, and for one of its actions.
constexpr int modelSetKey(int modelId, ModelHalf half) { return modelId * 10 + (half == ModelHalf::front ? 1 : 0); }
constexpr int actionKey(int modelSetKey, int action) { return -(modelSetKey * 100 + action); }
inline constexpr int lastAction = 17;

// The animations are shared by all who show the model. The first call starts to load them.
Ref<zr::FrameAnimationSet> getModelSet(const FrameRow& model, ModelHalf half, int priority);
Ref<zr::FrameAnimationSet> getActionSet(const FrameRow& model, ModelHalf half,
                                        int action);  // null: it has no such action

}

// Five of the eight directions are drawn; those to the left are the right ones mirrored.
constexpr bool isMirrored(int direction) { return direction > 5; }
constexpr int drawnDirection(int direction) { return isMirrored(direction) ? 10 - direction : direction; }

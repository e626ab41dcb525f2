#pragma once
// Where a model's measures and animations come from. While its extension pack is missing, another model stands in.

#include "config/FrameRow.h"
#include "platform/zr/FrameAnimations.h"

namespace ModelResManager {

const FrameRow* getResFrameConfig(int modelId);  // of the one that is drawn now; null where there is none
Vec2 getOffset(int modelId);                     // from its feet to the middle of its pictures
float getScale(const FrameRow& model);
const FrameAction* findAction(const FrameRow& model, int action);

// The numbers under which the cache knows a model, and one action of it. `front`:
// what of a mount lies before its rider.
constexpr int setKey(int modelId, bool front) { return modelId * 10 + (front ? 1 : 0); }
constexpr int actionKey(int setKey, int action) { return -(setKey * 100 + action); }
inline constexpr int lastAction = 17;

// Shared by all who show them; they begin to load with the first call.
Ref<zr::FrameAnimationSet> getModelSet(const FrameRow& model, bool front, int priority);
Ref<zr::FrameAnimationSet> getActionSet(const FrameRow& model, bool front, int action);  // null: it doesn't do that

}

// Five of the eight directions are drawn; those to the left are the right ones mirrored.
constexpr bool isMirrored(int direction) { return direction > 5; }
constexpr int drawnDirection(int direction) { return isMirrored(direction) ? 10 - direction : direction; }

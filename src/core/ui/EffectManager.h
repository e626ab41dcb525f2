#pragma once
// Animated effects of the table "effect", for screens and for the world:
//     auto light = EffectManager::createEffectById("light", 34067);
//     light->playAnimation(Loop::yes);
//     button.addChild(light);
//     light->moveToCenter();
// An effect appears when its pictures are loaded. Until its pack is downloaded, the table's placeholder is shown.

#include "core/ui/EffectAnimation.h"

namespace EffectManager {

Ref<EffectAnimation> createEffectById(std::string name, int effectId, int priority = ResourceLoader::PRIORITY_EFFECT,
                                      EffectCallbacks callbacks = {});
// Two effects, unmirrored, the second in front. `addOffset` counts from the first's middle. No placeholders are used.
Ref<EffectAnimation> createEffectMirrorById(std::string name, int effectId, int addEffectId, Vec2 addOffset = {},
                                            int priority = ResourceLoader::PRIORITY_EFFECT,
                                            EffectCallbacks callbacks = {});

int getReplaceId(int effectId);          // the same id, or the placeholder's while that is shown
double getEffectDuration(int effectId);  // seconds until the last picture appears

// Loads an effect's picture in advance. The texture cache may drop it again.
void loadEffectRes(int effectId, Call<void()> onLoaded = {}, bool sync = false);
bool isEffectResHasLoad(int effectId);

}

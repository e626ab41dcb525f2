#pragma once
// Animated effects of the table "effect", for screens and for the world:
//     auto light = EffectManager::createEffectById("light", 34067);
//     light->playAnimation(true);
//     button.addChild(light);
//     light->moveToCenter();
// They are shown when their pictures are loaded. While their pack isn't downloaded, the table's placeholder effect is
// shown.

#include "core/ui/EffectAnimation.h"

namespace EffectManager {

Ref<EffectAnimation> createEffectById(std::string name, int effectId, int priority = ResourceLoader::PRIORITY_EFFECT,
                                      EffectCallbacks callbacks = {});
// With a second effect in front of it, at an offset from its middle. Placeholders aren't used.
Ref<EffectAnimation> createEffectMirrorById(std::string name, int effectId, int addEffectId, Vec2 addOffset = {},
                                            int priority = ResourceLoader::PRIORITY_EFFECT,
                                            EffectCallbacks callbacks = {});

int getReplaceId(int effectId);          // itself, or its placeholder while that is shown
double getEffectDuration(int effectId);  // seconds

// Loads its file in advance, for effects that must not appear late. The texture cache may drop it.
void loadEffectRes(int effectId, Call<void()> onLoaded = {}, bool sync = false);
bool isEffectResHasLoad(int effectId);

}

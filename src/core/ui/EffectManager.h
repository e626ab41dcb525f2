#pragma once
// Animated effects of the table "effect", for screens and for the world:
//     auto light = EffectManager::createEffectById("light", 34067);
//     light->playAnimation(true);
//     button.addChild(light);
//     light->moveToCenter();
// They show when their pictures have come in. While the pack that holds them is missing, another effect stands in.

#include "core/ui/EffectAnimation.h"

namespace EffectManager {

Ref<EffectAnimation> createEffectById(std::string name, int effectId, int priority = ResourceLoader::PRIORITY_EFFECT,
                                      EffectNews news = {});
// With a second effect in front of it, shifted from its middle. Neither is replaced.
Ref<EffectAnimation> createEffectMirrorById(std::string name, int effectId, int addEffectId, Vec2 addOffset = {},
                                            int priority = ResourceLoader::PRIORITY_EFFECT, EffectNews news = {});

int getReplaceId(int effectId);          // what is shown at present for this one
double getEffectDuration(int effectId);  // seconds

// Its file is held until the texture cache drops it: for effects that must not come late.
void loadEffectRes(int effectId, Call<void()> onLoaded = {}, bool sync = false);
bool isEffectResHasLoad(int effectId);

}

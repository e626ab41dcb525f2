#pragma once
// Animated effects on widgets, in a line:
//     createEffect(*btnGet, 34024, "light", true);
//     createAutoreleaseEffect(*model, 34004);
// They stand in the node's middle. One of a name takes the place of an earlier one. Effects that the caller places
// himself come from EffectManager.

#include "core/ui/EffectManager.h"

Ref<EffectAnimation> createEffect(Control& node, int effectId, std::string name = {}, bool loop = false,
                                  Call<void()> onEnd = {}, int priority = ResourceLoader::PRIORITY_EFFECT);
Ref<EffectAnimation> createAutoreleaseEffect(Control& node, int effectId, std::string name = {}, bool loop = false,
                                             Call<void()> onEnd = {});
Ref<EffectAnimation> addBtnEffect(Control& node, int effectId);  // as large as the button; its name is "effect34024"
void showBtnEffect(Control& node, int effectId, bool on);        // the same, made when it is first wanted
Ref<EffectAnimation> createFlowerEffect(int effectId = 34060);   // once, over the whole screen

// Leaves or petals that hit over a map, for those that the table scene_flower names.
void playFlowerEffect(int sceneId);
void stopFlowerEffect(int sceneId);

// What marks a node: made with the first call, gone with `show` off.
void refreshLightEffectInMainIcon(Control& icon, bool show, float scale = 1);  // the child "effectLight_"
void refreshLevelUpIconAct(Control& node, bool show, Vec2 offset = {});        // a green arrow that bobs
Ref<DisplayObject> addMatchIcon(Control& node);  // "looking for players"; the caller shows and hides it

// The light around an equipment's model, by the thing's quality; 0: none. The child "effect1_".
void refreshModelEffect(Control& model, int effectId);

bool checkEffectExt(int effectId);  // its pack is here
bool checkModelExt(int model);

void showEnterDupDoor();                        // two wings of a door close over the screen and open again
void showMapChangeEffect(bool finish = false);  // darkness comes; `finish`: it goes

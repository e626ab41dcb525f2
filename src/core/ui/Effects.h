#pragma once
// Animated effects on widgets, in one line:
//     createEffect(*btnGet, effects::claimLight, "light", Loop::yes);
//     createAutoreleaseEffect(*model, effects::success);
// They are placed in the node's middle, and replace an earlier effect with the same name. To place an effect elsewhere,
// use EffectManager.

#include "core/ui/EffectManager.h"
#include "platform/base/Loop.h"

Ref<EffectAnimation> createEffect(Control& node, int effectId, std::string name = {}, Loop loop = Loop::no,
                                  Call<void()> onEnd = {}, int priority = ResourceLoader::PRIORITY_EFFECT);
// Removes itself when it has ended.
Ref<EffectAnimation> createAutoreleaseEffect(Control& node, int effectId, std::string name = {}, Loop loop = Loop::no,
                                             Call<void()> onEnd = {});
// As large as the button, and named "effect" + id
Ref<EffectAnimation> addBtnEffect(Control& node, int effectId);
void showBtnEffect(Control& node, int effectId, bool on);  // the effect of addBtnEffect(), which is added if needed
Ref<EffectAnimation> createFlowerEffect(int effectId = 34060);  // plays once, over the whole screen

// Leaves or petals that blow over a map, if the table scene_flower has a row for it.
void playFlowerEffect(int sceneId);
void stopFlowerEffect(int sceneId);

// Marks on a node. The first call creates the mark, `show` = false removes it.
void refreshLightEffectInMainIcon(Control& icon, bool show, float scale = 1);  // the child "effectLight_"
void refreshLevelUpIconAct(Control& node, bool show, Vec2 offset = {});        // a green arrow that moves up and down
Ref<DisplayObject> addMatchIcon(Control& node);  // "looking for players"; the caller shows and hides it

// The light around an equipment's model, as the child "effect1_"; 0 removes it.
void refreshModelEffect(Control& model, int effectId);

// Whether the pack with the effect or model is downloaded.
bool checkEffectExt(int effectId);
bool checkModelExt(int model);

void showEnterDupDoor();  // the two wings of a door close over the screen
bool isDupDoorShown();
bool isMapHidden();                             // behind the door or in the dark
void showMapChangeEffect(bool finish = false);  // false: the screen turns dark; true: it fades in, or the door opens

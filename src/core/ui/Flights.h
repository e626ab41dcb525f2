#pragma once
// Icons of gains that fly to the bag, or to the counter that shows the amount. Without a target nothing flies, and
// only onEnd is called. FlightLooks.h has their looks and targets.

#include "core/ui/FlightLooks.h"

// Returns the flying icon. If the target is destroyed on the way, onEnd isn't called.
Ref<DisplayObject> flyItemToTarget(DisplayObject& target, int itemTId, std::int64_t count, Vec2 from,
                                   Call<void()> onEnd = {});
// The bag's button; if a window hides it, a copy of it that is shown for a moment. Null without a main screen.
DisplayObject* bagInSight();
void flyItemToBag(int itemTId, std::int64_t count, Vec2 from, Call<void()> onEnd = {});
void flyEffect(Vec2 from, Vec2 to, Call<void()> onArrive = {});  // a flying spark
void flyEffectToMainPlayer(Ref<DisplayObject> node, Call<void()> onEnd = {});

// Several coins or sparks fly to the counter, from the middle of the window unless a place is given.
void goldEffect(std::string_view kind, std::int64_t gain);  // `kind`: any currency in Purse.h
void expEffect(int levelUps, std::int64_t gain, std::optional<Vec2> from = {});
inline void playExpEffectOnUI(Vec2 from, std::int64_t amount) { expEffect(0, amount, from); }
void showStaminaEffect(Vec2 from, int oldStamina, int maxStamina, int gain);

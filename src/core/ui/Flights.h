#pragma once
// Gains that fly to where they go. Without a main screen there is nowhere to fly to: then only the end is told.
// What things look like, and where they go, is in FlightLooks.h.

#include "core/ui/FlightLooks.h"

// Gives the icon that flies. The end is told only if the target is still there.
Ref<DisplayObject> flyItemToTarget(DisplayObject& target, int itemTId, std::int64_t count, Vec2 from,
                                   Call<void()> onEnd = {});
// The bag's button; over a window that hides it, a copy that stands there for a moment. None without a main screen.
DisplayObject* bagInSight();
void flyItemToBag(int itemTId, std::int64_t count, Vec2 from, Call<void()> onEnd = {});
void flyEffect(Vec2 from, Vec2 to, Call<void()> onArrive = {});  // a spark
void flyEffectToMainPlayer(Ref<DisplayObject> node, Call<void()> onEnd = {});

// A handful of coins or sparks, from the middle of the window where no place is given.
void goldEffect(std::string_view kind, std::int64_t gain);
void expEffect(int levelUps, std::int64_t gain, std::optional<Vec2> from = {});
inline void playExpEffectOnUI(Vec2 from, std::int64_t amount) { expEffect(0, amount, from); }
void showStaminaEffect(Vec2 from, int oldStamina, int maxStamina, int gain);

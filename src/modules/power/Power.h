#pragma once
// The pop-up that shows a gain of the player's power.
// A screen that shows the gain itself pauses the pop-up:
//   Power::setIsPowerPause(true);
// At its end it clears the pause. An empty Event::PlayerDataUpdate then shows the gain that has waited.

#include <cstdint>
#include <optional>

namespace Power {

bool checkPowerUIAutoOpen();                                      // false: a change is kept until somebody asks for it
void showFightUpdate(std::optional<std::int64_t> oldValue = {});  // without a value: shows the change that was kept
void setIsPowerPause(bool paused);                                // a new connection clears the pause
bool IsPause();

void setShownByPage(bool isOpen);  // while a page shows each gain itself, the pop-up doesn't open
bool isShownByPage();

}

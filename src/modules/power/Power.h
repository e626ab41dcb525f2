#pragma once
// The pop-up that shows a gain of the player's power.
// A screen that celebrates a success pauses it with setIsPowerPause(true), and clears the pause when it closes. Then
// showFightUpdate() shows the gain at once; otherwise the next PlayerDataUpdate does.

#include <cstdint>
#include <optional>

namespace Power {

bool checkPowerUIAutoOpen();  // false: a change is kept until showFightUpdate() is called
void showFightUpdate(std::optional<std::int64_t> oldValue = {});  // without a value: shows the change that was kept
void setIsPowerPause(bool paused);                                // a new connection clears the pause
bool IsPause();

void setShownByPage(bool isOpen);  // while a page shows each gain itself, the pop-up doesn't open
bool isShownByPage();

}

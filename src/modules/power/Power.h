#pragma once
// The pop-up in which a rise of the player's fight power rolls up.
// A screen that shows such a rise itself holds it back:
//     Power::setIsPowerPause(true);
// and at its end lets it go, and has what was held shown by an empty Event::PlayerDataUpdate.

#include <cstdint>
#include <optional>

namespace Power {

bool checkPowerUIAutoOpen();                                      // false: a change is kept until somebody asks for it
void showFightUpdate(std::optional<std::int64_t> oldValue = {});  // without one: the change that was held
void setIsPowerPause(bool paused);                                // a new connection ends it, too
bool IsPause();

void setToldByPage(bool isOpen);  // a page that tells of every rise itself: none rolls up meanwhile
bool isToldByPage();

}

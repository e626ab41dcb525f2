#pragma once
// The pop-up in which the player's fight power rolls up.

#include <cstdint>
#include <optional>

namespace Power {

// Least answer: there is no pop-up yet, so none is held back and none is shown.
inline bool checkPowerUIAutoOpen() { return true; }  // false: a change is kept until somebody asks for it
inline void showFightUpdate(std::optional<std::int64_t> /*oldValue*/ = {}) {}
inline void setIsPowerPause(bool /*paused*/) {}  // while a screen shows its own change of power

}

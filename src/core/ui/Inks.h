#pragma once
// The game's text colours. Servers, tables and code use pure colours: (0, 255, 0) for enough, (255, 0, 0) for too
// little. These would be too bright on the game's backgrounds. So each text is drawn in the tone that the layouts use
// for the same meaning. A label's getColor() still returns the original colour.

#include "platform/base/Geometry.h"

namespace ink {
inline constexpr Color gold{241, 207, 134}, jade{143, 227, 181}, red{255, 132, 112}, azure{127, 208, 245},
    purple{165, 102, 255};
inline constexpr Color jadeOnPaper{20, 110, 74}, redOnPaper{190, 36, 26};  // on parchment

// For tab captions whose colour is set by code.
constexpr Color ofTab(bool isChosen) { return isChosen ? Color{255, 238, 196} : Color{176, 138, 128}; }
}

Color inkOf(Color);

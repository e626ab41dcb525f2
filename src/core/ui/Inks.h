#pragma once
// The game's inks. Servers, tables and code mark things with the pure colours of a screen: (0, 255, 0) for enough,
// (255, 0, 0) for too little. These would glare on lacquer, so each text draws them in the tone that the layouts use
// for the same meaning. What a label answers when asked for its colour stays as it was set.

#include "platform/base/Geometry.h"

namespace ink {
inline constexpr Color gold{241, 207, 134}, jade{143, 227, 181}, red{255, 132, 112}, azure{127, 208, 245},
    purple{197, 131, 255};
inline constexpr Color jadeOnPaper{20, 110, 74}, redOnPaper{190, 36, 26};  // on parchment

// A tab's caption, where code colours it.
constexpr Color ofTab(bool isChosen) { return isChosen ? Color{255, 238, 196} : Color{176, 138, 128}; }
}

Color inkOf(Color);

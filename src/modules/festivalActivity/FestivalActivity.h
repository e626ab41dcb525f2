#pragma once
// The festival and its games, for the main screen. FestivalTabs.h has their pages.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // a fight with the new-year beast has begun, or ended
}

namespace FestivalActivity {

std::optional<int> checkNianShouFighting();  // seconds left to fight the beast; none: it isn't there
void showNainshouNoticeUI();                 // a card that leads to the beast
void openNianShouUI();
void checkHongbaoOpen();  // each second, while there is a main screen

}

#pragma once
// The festival and its games, as the main screen needs them. FestivalTabs.h has their pages.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // a fight with the new-year beast has begun, or ended
}

namespace FestivalActivity {

std::optional<int> checkNianShouFighting();  // seconds left to fight the beast; none: no beast is there now
void showNainshouNoticeUI();                 // shows a card that leads to the beast
void openNianShouUI();
void checkHongbaoOpen();  // called each second while the main screen is open

}

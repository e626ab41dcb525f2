#pragma once
// The festival and its games, for the main screen. Their pages are in FestivalTabs.h.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // a fight with the new-year beast has begun, or ended
}

namespace FestivalActivity {

std::optional<int> checkNianShouFighting();  // seconds for which the beast is still fought; none: it isn't there
void showNainshouNoticeUI();                 // a card that calls him to it
void openNianShouUI();
void checkHongbaoOpen();  // each second, while there is a main screen

}

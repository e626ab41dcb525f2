#pragma once
// The festival on the main screen. FestivalTabs.h has the pages.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // a fight with the new-year beast has begun, or ended
}

namespace FestivalActivity {

std::optional<int> checkNianShouFighting();  // seconds left to fight the beast; none: no beast is there now
void showNainshouNoticeUI();                 // opens a card that leads to the beast
void openNianShouUI();
void checkHongbaoOpen();  // starts and ends the red packets by the date

}

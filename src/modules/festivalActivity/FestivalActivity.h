#pragma once
// The festival on the main screen. FestivalTabs.h has the pages.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // the new-year beast's hours have begun or ended
}

namespace FestivalActivity {

std::optional<int> checkNianShouFighting();  // seconds until the beast's hours end; none: outside them
void showNainshouNoticeUI();                 // opens a card that leads to the beast
void openNianShouUI();
void checkHongbaoOpen();  // starts and ends the red packets by the date

}

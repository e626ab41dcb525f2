#pragma once
// The festival and its games.

#include <optional>

namespace Event {
struct NianshouAcitivityOpen {};  // a fight with the new-year beast has begun, or ended
}

namespace FestivalActivity {

// Least answer: no festival is on.
inline std::optional<int> checkNianShouFighting() { return {}; }  // seconds for which the beast is still fought
inline void showNainshouNoticeUI() {}
inline void openNianShouUI() {}
inline void checkHongbaoOpen() {}  // the main screen calls it each second

}

#pragma once
// The hours in which monsters give multiple experience: a panel beside the quests counts it, and leads to monsters of
// the player's level. Its page in the hall is GuajiHallWindowUI.

#include <cstdint>

namespace MultiExpOnHookDefine {
inline constexpr int EXP_ITEMID[] = {5040001, 5040002};  // each multiplies it once more
inline constexpr const char* FIVE_EXP_UI_NAME = "MultiExpOnHookUI";
}

struct MultiExpOnHookInfo {
    std::int64_t expValue = 0;  // gained in these hours, from the server
};

namespace MultiExpOnHookInterface {
void gotoMonsterOnHook();
}

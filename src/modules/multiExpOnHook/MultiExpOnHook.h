#pragma once
// The hours in which monsters give multiple experience. GuajiHallWindowUI shows them.

#include "core/Kept.h"
#include <cstdint>

namespace MultiExpOnHookDefine {
inline constexpr int EXP_ITEMID[] = {5040001, 5040002};  // items that multiply the experience further
inline constexpr const char* FIVE_EXP_UI_NAME = "MultiExpOnHookUI";
}

struct MultiExpOnHookInfo : NewAtLogin {
    std::int64_t expValue = 0;  // gained in these hours
};

namespace MultiExpOnHookInterface {
void gotoMonsterOnHook();
}

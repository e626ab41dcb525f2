#pragma once
// The show that presents a new function, or a piece of equipment, over all else.

#include "core/managers/UIDefine.h"
#include "platform/base/Call.h"

#include <cstdint>

struct FunctionShow {
    int showId = 0;               // a row of funcopen_show
    bool isNewEquip = false;      // it shows a piece of equipment,
    std::int64_t gainItemId = 0;  // which is used from the bag when the show closes
    Call<void()> callback = {};   // when it closes
};

SCREEN(FunctionNoticeFinishUI, FunctionShow);
